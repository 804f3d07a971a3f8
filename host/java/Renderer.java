package com.kt73.vor;

/** Drives the game. All calls come from the thread that has the GL context. Sizes and positions are in pixels. */
final class Renderer {
    static {
        System.loadLibrary(System.getProperty("game.library", "zqcard")); // the property is set on a desktop
    }

    static native void setFolders(String writable, String bundle, String settings); // settings may be null
    // To be called for each new GL context. The size in the first call determines the game's layout. Small textures
    // take half the memory, but make skies look grainy.
    static native boolean start(int width, int height, boolean smallTextures);
    static native void resize(int width, int height);
    static native int frame(); // -1, or the exit code once the game has ended
    static native void touch(int finger, int phase, float x, float y); // phase: down, move, up, cancelled
    static native void key(int key); // 0 back, 1 backspace
    static native void text(String typed);
    // Passes on the whole text of the phone's own field. `turn` is explained at zqcard.showKeyboard.
    static native void edit(int turn, String text);
    static native void tilt(double x, double y, double z);
    static native void pause();
    static native void resume();
}
