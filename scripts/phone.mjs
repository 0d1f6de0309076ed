// Builds the release app and makes the Android and iOS projects anew. Whatever they need is written here, not in them.
import { spawnSync } from 'node:child_process'
import { appendFileSync, cpSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { build, loadEnv } from 'vite'

const read = (file) => readFileSync(file, 'utf8')
const remove = (path) => rmSync(path, { recursive: true, force: true })

const { version, dependencies } = JSON.parse(read('package.json'))
const [major, minor, patch] = version.split('.').map((piece) => Number.parseInt(piece, 10))
/** The stores want a whole number that grows with each version. */
const buildNumber = major * 1_000_000 + minor * 1000 + patch

const SCAN_REASON = '为了识别二维码信息, 我们需要申请您设备的摄像头权限'
const LOCATION_REASON = '为了在理货凭证上记录货柜所在地点, 我们需要申请您设备的位置权限'
const UPLOAD_REASON = '为了上传商品图片和发布信息图片视频等, 我们需要申请您设备的相机和存储权限'

/**
 * All that the app may do on Android, with the attributes of each entry. The template brings INTERNET, and the badge
 * plugin the rights of the makers' launchers. Choosing a file, filming with the camera app, saving to the app's own
 * album and opening another app need none.
 */
const ANDROID_PERMISSIONS = {
  CAMERA: '', // scanning; taking photos and videos
  ACCESS_FINE_LOCATION: '', // the place on a voucher; finding a printer up to Android 11
  ACCESS_COARSE_LOCATION: '', // Android grants the fine one only beside it
  ACCESS_NETWORK_STATE: '', // the geocoder, and `navigator.onLine`
  BLUETOOTH: 'android:maxSdkVersion="30"', // printing up to Android 11
  BLUETOOTH_ADMIN: 'android:maxSdkVersion="30"', // finding a printer up to Android 11
  BLUETOOTH_CONNECT: '', // printing from Android 12 on
  BLUETOOTH_SCAN: 'android:usesPermissionFlags="neverForLocation"', // finding a printer from then on, without the location
  POST_NOTIFICATIONS: '', // a cabinet's alarms, from Android 13 on
}

/**
 * The notifications plugin brings these for notifications at a later time; ours are shown at once. They are taken from
 * every library, so whoever adds a push provider's SDK strikes here what that needs.
 */
const UNUSED_PERMISSIONS = ['SCHEDULE_EXACT_ALARM', 'RECEIVE_BOOT_COMPLETED', 'WAKE_LOCK']
const UNUSED_RECEIVER = 'com.capacitorjs.plugins.localnotifications.LocalNotificationRestoreReceiver'

/** The permissions imply these, and a store would hide the app from a phone that lacks one. */
const OPTIONAL_HARDWARE = ['camera', 'camera.autofocus', 'location', 'bluetooth']

/** What iOS says when it asks. Notifications and the badge need no text, and opening another app no list of schemes. */
const IOS_USAGE_TEXTS = {
  NSCameraUsageDescription: `${SCAN_REASON}；${UPLOAD_REASON}`, // scanning; taking photos and videos
  NSMicrophoneUsageDescription: '为了拍摄带声音的视频, 我们需要申请您设备的麦克风权限', // a work order's video
  NSPhotoLibraryAddUsageDescription: '为了将图片和视频保存到相册, 我们需要申请您设备的相册权限', // saving to the album
  NSLocationWhenInUseUsageDescription: LOCATION_REASON, // the place on a voucher
  NSBluetoothAlwaysUsageDescription: '为了连接小票打印机打印备货单, 我们需要申请您设备的蓝牙权限', // printing
  // Never asked for, but the album and the location plugin hold code that could, and the App Store then wants a text.
  NSPhotoLibraryUsageDescription: '为了上传商品图片和发布信息图片视频等, 我们需要申请您设备的相册权限',
  NSLocationAlwaysAndWhenInUseUsageDescription: LOCATION_REASON,
}

/** Any ids that the Xcode project doesn't use yet. */
const MANIFEST_ID = 'A11CE0000000000000000001'
const BUNDLED_MANIFEST_ID = 'A11CE0000000000000000002'

/** The Capacitor tool needs a newer Node than the project does, so both are fetched for this run. */
function cap(...args) {
  const packages = ['-p', 'node@24', '-p', `@capacitor/cli@${dependencies['@capacitor/core']}`]
  const options = { stdio: 'inherit', shell: process.platform === 'win32' }
  const { status } = spawnSync('npx', ['-y', '--loglevel=error', ...packages, 'cap', ...args], options)
  if (status !== 0) throw new Error(`"cap ${args.join(' ')}" failed`)
}

/** Fails where a text is missing, so that a new template can't lose a setting unseen. "$&" is the text found. */
function edit(file, replacements) {
  let text = read(file)
  for (const [found, replacement] of Object.entries(replacements)) {
    if (!text.includes(found)) throw new Error(`${file} no longer holds ${found}`)
    text = text.replaceAll(found, replacement)
  }
  writeFileSync(file, text)
}

function makeAndroid() {
  cap('add', 'android')
  const main = 'android/app/src/main'
  const permission = (name, attributes) => `<uses-permission android:name="android.permission.${name}" ${attributes}/>`
  const needs = [
    ...Object.entries(ANDROID_PERMISSIONS).map(([name, attributes]) => permission(name, attributes)),
    ...UNUSED_PERMISSIONS.map((name) => permission(name, 'tools:node="remove"')),
    ...OPTIONAL_HARDWARE.map(
      (name) => `<uses-feature android:name="android.hardware.${name}" android:required="false"/>`,
    ),
    // The container looks for the camera app before it opens it.
    '<queries>',
    '    <intent><action android:name="android.media.action.IMAGE_CAPTURE"/></intent>',
    '    <intent><action android:name="android.media.action.VIDEO_CAPTURE"/></intent>',
    '</queries>',
  ]
  edit(`${main}/AndroidManifest.xml`, {
    'android:allowBackup="true"': 'android:allowBackup="false" android:dataExtractionRules="@xml/no_transfer"',
    'android:roundIcon="@mipmap/ic_launcher_round"': '',
    'android:name=".MainActivity"': '$& android:screenOrientation="fullUser"',
    '<manifest ': '$&xmlns:tools="http://schemas.android.com/tools" ',
    '</application>': `    <receiver android:name="${UNUSED_RECEIVER}" tools:node="remove" />\n    $&`,
    '</manifest>': `${needs.map((line) => `    ${line}\n`).join('')}$&`,
  })
  const activity = readdirSync(`${main}/java`, { recursive: true }).find((path) => path.endsWith('MainActivity.java'))
  edit(`${main}/java/${activity}`, {
    'import com.getcapacitor.BridgeActivity;\n\npublic class MainActivity extends BridgeActivity {}\n': read(
      'scripts/phone/MainActivity.java',
    ),
  })
  edit('android/app/build.gradle', {
    'versionCode 1': `versionCode ${buildNumber}`,
    'versionName "1.0"': `versionName "${version}"`,
  })

  // Our icon, start screen and light theme take the place of the template's.
  for (const folder of readdirSync(`${main}/res`))
    if (/^(drawable|mipmap)/.test(folder)) remove(`${main}/res/${folder}`)
  remove(`${main}/res/values/ic_launcher_background.xml`)
  cpSync('scripts/phone/res', `${main}/res`, { recursive: true })
}

function makeIos() {
  cap('add', 'ios')
  const app = 'ios/App/App'
  const entries = Object.entries({ ...IOS_USAGE_TEXTS, UIUserInterfaceStyle: 'Light' }).map(
    ([key, text]) => `<key>${key}</key>\n\t<string>${text}</string>\n\t`,
  )
  edit(`${app}/Info.plist`, {
    '<key>LSRequiresIPhoneOS</key>': `${entries.join('')}$&`,
    '<string>en</string>': '<string>zh_CN</string>',
    // The first is the one in which the app starts.
    '<key>UISupportedInterfaceOrientations</key>\n\t<array>\n\t\t<string>UIInterfaceOrientationPortrait</string>':
      '$&\n\t\t<string>UIInterfaceOrientationPortraitUpsideDown</string>',
  })
  edit('ios/App/App.xcodeproj/project.pbxproj', {
    'MARKETING_VERSION = 1.0;': `MARKETING_VERSION = ${version};`,
    'CURRENT_PROJECT_VERSION = 1;': `CURRENT_PROJECT_VERSION = ${buildNumber};`,
    // The privacy manifest: as a file, as a member of the app's folder, and among what is bundled.
    '/* End PBXFileReference section */': `\t\t${MANIFEST_ID} = {isa = PBXFileReference; lastKnownFileType = text.xml; path = PrivacyInfo.xcprivacy; sourceTree = "<group>"; };\n$&`,
    '/* End PBXBuildFile section */': `\t\t${BUNDLED_MANIFEST_ID} = {isa = PBXBuildFile; fileRef = ${MANIFEST_ID}; };\n$&`,
    '/* Assets.xcassets */,': `$&\n\t\t\t\t${MANIFEST_ID},`,
    '/* Assets.xcassets in Resources */,': `$&\n\t\t\t\t${BUNDLED_MANIFEST_ID},`,
  })
  cpSync('scripts/phone/PrivacyInfo.xcprivacy', `${app}/PrivacyInfo.xcprivacy`)

  // Appended, since a file of its own would have to be entered in the Xcode project.
  appendFileSync(`${app}/AppDelegate.swift`, `\n${read('scripts/phone/Additions.swift')}`)
  edit(`${app}/SceneDelegate.swift`, { 'CAPBridgeViewController()': 'AppViewController()' })
  edit(`${app}/Base.lproj/Main.storyboard`, {
    'customClass="CAPBridgeViewController" customModule="Capacitor"':
      'customClass="AppViewController" customModule="App" customModuleProvider="target"',
  })

  cpSync('scripts/phone/AppIcon.png', `${app}/Assets.xcassets/AppIcon.appiconset/AppIcon-512@2x.png`)
  const splash = `${app}/Assets.xcassets/Splash.imageset`
  remove(splash)
  cpSync('src/static/images/logo.svg', `${splash}/logo.svg`)
  edit(`${splash}/logo.svg`, { '<svg': '$& width="72" height="72"' })
  const images = [{ idiom: 'universal', filename: 'logo.svg' }]
  writeFileSync(`${splash}/Contents.json`, JSON.stringify({ images, info: { version: 1, author: 'xcode' } }))
  edit(`${app}/Base.lproj/LaunchScreen.storyboard`, {
    'contentMode="scaleAspectFill"': 'contentMode="center"',
    'width="1366" height="1366"': 'width="72" height="72"',
    'systemColor="systemBackgroundColor"':
      'red="0.961" green="0.961" blue="0.961" alpha="1" colorSpace="custom" customColorSpace="sRGB"',
  })
}

await build({ logLevel: 'warn' })
// The containers serve the app over https and show no http picture. A site may be served over plain http itself.
edit('dist/index.html', {
  '<meta charset="utf-8">': '$&\n    <meta http-equiv="Content-Security-Policy" content="upgrade-insecure-requests">',
})
remove('android')
remove('ios')
makeAndroid()
makeIos()

console.log(`\nQuellmark ${version}: open android/ in Android Studio and ios/App/App.xcodeproj in Xcode.`)
if (!loadEnv('production', '.').VITE_BASE_URL?.startsWith('https://')) {
  console.warn('Warning: VITE_BASE_URL is no https address, so this app reaches no back end. See .env.example.')
}
