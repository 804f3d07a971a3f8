package com.kt73.vor;

import android.app.ActivityManager;
import android.opengl.GLSurfaceView;
import android.os.Process;
import android.view.View;

import java.io.File;

import javax.microedition.khronos.egl.EGLConfig;
import javax.microedition.khronos.opengles.GL10;

/**
 * Runs the game on the thread that has the GL context. Android may replace that thread and the context at any time
 * while the game keeps running.
 */
final class GameThread implements GLSurfaceView.Renderer {
    private static boolean started, away;

    private final View view;
    private boolean isNew; // whether the GL context is new
    volatile boolean isShown;

    GameThread(View view) {
        this.view = view;
    }

    void setFolders(File kept, File bundle) {
        if (!started)
            Renderer.setFolders(kept.getPath(), bundle.getPath(), null);
    }

    void leave() {
        if (started && !away)
            Renderer.pause(); // saves the settings, and copies pictures that would be lost with the GL context
        away = started;
    }

    @Override public void onSurfaceCreated(GL10 gl, EGLConfig config) {
        isNew = true;
    }

    @Override public void onSurfaceChanged(GL10 gl, int width, int height) {
        // The first size determines the layout. It's taken from the view, since `width` and `height` are rounded.
        if (isNew)
            Renderer.start(view.getWidth(), view.getHeight(),
                    view.getContext().getSystemService(ActivityManager.class).isLowRamDevice());
        Renderer.resize(width, height);
        started = true;
        isNew = false;
    }

    @Override public void onDrawFrame(GL10 gl) {
        if (away && !isShown)
            return;
        if (away)
            Renderer.resume();
        away = false;
        boolean hasEnded = Renderer.frame() >= 0; // blocks until the next frame is due
        if (hasEnded) { // the game can't start again in this process
            Renderer.pause();
            Process.killProcess(Process.myPid()); // System.exit would make other threads crash
        }
    }
}
