package android.content.res;

import com.kt73.vor.Phone;

import java.io.File;
import java.io.FileInputStream;
import java.io.IOException;
import java.io.InputStream;

public final class AssetManager {
    public InputStream open(String name) throws IOException {
        return new FileInputStream(new File(Phone.folder(), name));
    }
}
