package com.kt73.vor;

import android.content.Context;
import android.opengl.GLSurfaceView;
import android.view.MotionEvent;

import java.io.File;

/** The game's surface, and the touches on it. */
final class GameView extends GLSurfaceView {
    // The surface is scaled down to this width or height in pixels, and Android enlarges it to the display. At full
    // size, a cheap phone can draw each pixel only about 4 times per frame, but a battle needs up to 6.4 times. The art
    // is made for 640 x 960. A slightly larger surface keeps letters crisp.
    private static final float WIDTH = 720, HEIGHT = 1080;

    private final GameThread game;
    private float scale = 1; // factor for converting positions in the view to positions on its surface

    GameView(Context context) {
        super(context);
        game = new GameThread(this);
        setEGLContextClientVersion(2);
        setEGLConfigChooser(8, 8, 8, 0, 0, 8); // 8 bits of stencil, which the game needs for clipping
        // Otherwise all pictures are loaded again whenever the player returns to the game.
        setPreserveEGLContextOnPause(true);
        setRenderer(game);
        setKeepScreenOn(true); // many displays go dark after 30 s, and a long battle needs no touch
    }

    /**
     * To be called before the view is shown. `kept` is where the game saves its files. `bundle` contains the files that
     * came with the game.
     */
    void setFolders(File kept, File bundle) {
        queueEvent(() -> game.setFolders(kept, bundle));
    }

    @Override public void onPause() {
        game.isShown = false;
        queueEvent(game::leave);
        super.onPause();
    }

    @Override public void onResume() {
        game.isShown = true;
        super.onResume();
    }

    // Keeps the surface in the proportions of the view, which change when the player splits the screen.
    @Override protected void onSizeChanged(int width, int height, int widthBefore, int heightBefore) {
        super.onSizeChanged(width, height, widthBefore, heightBefore);
        scale = Math.min(1, Math.max(WIDTH / width, HEIGHT / height));
        getHolder().setFixedSize(Math.round(width * scale), Math.round(height * scale));
    }

    @Override public boolean onTouchEvent(MotionEvent event) {
        int action = event.getActionMasked();
        boolean isOfAll = action == MotionEvent.ACTION_MOVE || action == MotionEvent.ACTION_CANCEL;
        for (int i = 0; i < event.getPointerCount(); ++i)
            if (isOfAll || i == event.getActionIndex())
                touch(event.getPointerId(i), phaseOf(event), event.getX(i) * scale, event.getY(i) * scale);
        return true;
    }

    private void touch(int finger, int phase, float x, float y) {
        // The package is named because GLSurfaceView has a Renderer, too.
        queueEvent(() -> com.kt73.vor.Renderer.touch(finger, phase, x, y));
    }

    // Returns the phase as Renderer.touch expects it.
    private static int phaseOf(MotionEvent event) {
        switch (event.getActionMasked()) {
        case MotionEvent.ACTION_DOWN:
        case MotionEvent.ACTION_POINTER_DOWN: return 0;
        case MotionEvent.ACTION_MOVE: return 1;
        // Android also reports a touch by the palm of the hand here, but flags it as cancelled.
        case MotionEvent.ACTION_UP:
        case MotionEvent.ACTION_POINTER_UP: return (event.getFlags() & MotionEvent.FLAG_CANCELED) == 0 ? 2 : 3;
        default: return 3;
        }
    }
}
