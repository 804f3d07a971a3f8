package com.kt73.vor;

import android.content.Context;

import java.io.File;
import java.io.IOException;
import java.io.InputStream;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Comparator;
import java.util.stream.Stream;
import java.util.zip.ZipEntry;
import java.util.zip.ZipInputStream;

import org.json.JSONException;
import org.json.JSONObject;

/** Unpacks the game's files, because its library can't read an application's assets. */
final class GameFiles {
    /**
     * Returns the folder with the contents of the asset bundle.zip, which is unpacked after each installation. Backups
     * leave the folder out, since a new phone might restore only a part of it.
     */
    static synchronized File bundle(Context context) throws IOException {
        File kept = context.getNoBackupFilesDir();
        File bundle = new File(kept, "bundle-" + new File(context.getPackageCodePath()).lastModified());
        if (bundle.exists())
            return bundle;
        for (File old : kept.listFiles((folder, name) -> name.startsWith("bundle-")))
            delete(old.toPath());
        File whole = new File(kept, "bundle-unpacked");
        unpack(context.getAssets().open("bundle.zip"), whole.toPath());
        if (!whole.renameTo(bundle))
            throw new IOException("Can't rename " + whole + " to " + bundle);
        return bundle;
    }

    private static void unpack(InputStream packed, Path folder) throws IOException {
        try (ZipInputStream zip = new ZipInputStream(packed)) {
            for (ZipEntry entry; (entry = zip.getNextEntry()) != null;) {
                Path file = folder.resolve(entry.getName()).normalize();
                if (!file.startsWith(folder))
                    throw new IOException("bundle.zip has a file outside its folder: " + entry.getName());
                Files.createDirectories(entry.isDirectory() ? file : file.getParent());
                if (!entry.isDirectory())
                    Files.copy(zip, file);
            }
        }
    }

    /** Returns a value from settings.json, which the game also reads. */
    static String setting(Context context, String name) {
        try {
            byte[] settings = Files.readAllBytes(bundle(context).toPath().resolve("settings.json"));
            return new JSONObject(new String(settings, StandardCharsets.UTF_8)).getString(name);
        } catch (IOException | JSONException problem) {
            throw new IllegalStateException(problem);
        }
    }

    private static void delete(Path folder) throws IOException {
        try (Stream<Path> files = Files.walk(folder)) {
            files.sorted(Comparator.reverseOrder()).forEach(file -> file.toFile().delete());
        }
    }
}
