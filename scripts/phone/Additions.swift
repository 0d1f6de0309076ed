import AVFoundation
import WebKit

/// The container takes plugin calls from every frame. A web page shown inside the app must not make any.
final class AppViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        // Replies are kept nowhere: on the disk, orders and phone numbers would outlast the logout.
        URLCache.shared.memoryCapacity = 0
        URLCache.shared.diskCapacity = 0
        self.bridge?.registerPluginInstance(ContainerPlugin())

        guard let webView = webView, let bridge = webView.navigationDelegate as? WKScriptMessageHandler else { return }
        let content = webView.configuration.userContentController
        content.removeScriptMessageHandler(forName: "bridge")
        content.add(MainFrameOnly(bridge), name: "bridge")
    }
}

private final class MainFrameOnly: NSObject, WKScriptMessageHandler {
    private weak var bridge: WKScriptMessageHandler?

    init(_ bridge: WKScriptMessageHandler) {
        self.bridge = bridge
        super.init()
    }

    func userContentController(_ content: WKUserContentController, didReceive message: WKScriptMessage) {
        if message.frameInfo.isMainFrame { bridge?.userContentController(content, didReceive: message) }
    }
}

/// What src/platform/container.ts asks for.
@objc(ContainerPlugin)
final class ContainerPlugin: CAPPlugin, CAPBridgedPlugin {
    let identifier = "ContainerPlugin"
    let jsName = "Container"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "runApart", returnType: CAPPluginReturnPromise),
        CAPPluginMethod(name: "checkPermissions", returnType: CAPPluginReturnPromise)
    ]

    @objc func runApart(_ call: CAPPluginCall) {
        guard let plugin = bridge?.plugin(withName: call.getString("plugin", "")) else {
            call.reject("There is no such plugin")
            return
        }
        let method = NSSelectorFromString(call.getString("method", "") + ":")
        DispatchQueue.global().async { plugin.perform(method, with: call) }
    }

    @objc override func checkPermissions(_ call: CAPPluginCall) {
        let isGranted = AVCaptureDevice.authorizationStatus(for: .video) == .authorized
        call.resolve(["camera": isGranted ? "granted" : "denied"])
    }
}

/// A push provider's plugin learns the device's token from these.
extension AppDelegate {
    func application(_ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    func application(_ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
}
