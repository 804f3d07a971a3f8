package org.libsdl.app;

import android.content.Context;

/** Does nothing, because SDL needs no Java on a desktop. */
public class SDL {
    public static void loadLibrary(String name) {
    }

    public static void setupJNI() {
    }

    public static void initialize() {
    }

    public static void setContext(Context context) {
    }
}
