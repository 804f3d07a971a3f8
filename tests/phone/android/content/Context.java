package android.content;

import android.content.res.AssetManager;

import com.kt73.vor.Phone;

import java.io.File;

public class Context {
    public Context getApplicationContext() {
        return new Context();
    }

    public File getNoBackupFilesDir() {
        return new File(Phone.folder(), "no_backup");
    }

    public File getCacheDir() {
        return new File(Phone.folder(), "cache");
    }

    public String getPackageCodePath() {
        return new File(Phone.folder(), "bundle.zip").getPath();
    }

    public String getPackageName() {
        return "com.kt73.vor";
    }

    public AssetManager getAssets() {
        return new AssetManager();
    }

    /** Android has one object for each service. Here, all state is in static members, so a new object works as well. */
    public <T> T getSystemService(Class<T> service) {
        try {
            return service.getDeclaredConstructor().newInstance();
        } catch (ReflectiveOperationException missing) {
            throw new IllegalStateException(missing);
        }
    }

    public void startActivity(Intent intent) {
    }
}
