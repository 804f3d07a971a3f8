package org.libsdl.app;

import android.content.Context;

/** The desktop's SDL plays without Java. */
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
