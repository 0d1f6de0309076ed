import android.Manifest;
import android.os.Bundle;
import android.os.Environment;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.annotation.Permission;
import java.io.File;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        registerPlugin(Container.class);
        super.onCreate(savedInstanceState);
    }

    /** What src/platform/container.ts asks for. `checkPermissions` comes from the base class. */
    @CapacitorPlugin(
        name = "Container",
        permissions = @Permission(strings = Manifest.permission.CAMERA, alias = "camera")
    )
    public static class Container extends Plugin {

        @Override
        public void load() {
            deletePhotos();
        }

        @PluginMethod
        public void runApart(PluginCall call) {
            new Thread(() -> {
                try {
                    getBridge().getPlugin(call.getString("plugin")).invoke(call.getString("method"), call);
                } catch (Exception error) {
                    call.reject("The plugin failed", error);
                }
            }).start();
        }

        @PluginMethod
        public void forgetPhotos(PluginCall call) {
            deletePhotos();
            call.resolve();
        }

        private void deletePhotos() {
            // The web view has the camera app leave each photo in this folder, and never clears it.
            deleteFiles(getContext().getExternalFilesDir(Environment.DIRECTORY_PICTURES), "");
            // Nor does the album plugin delete its copies of what it has saved.
            deleteFiles(getContext().getCacheDir(), "tmp");
        }

        private void deleteFiles(File folder, String prefix) {
            File[] files = folder == null ? null : folder.listFiles((parent, name) -> name.startsWith(prefix));
            if (files == null) return;
            for (File file : files) file.delete();
        }
    }
}
