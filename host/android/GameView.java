package com.kt73.vor;

import android.content.Context;
import android.opengl.GLSurfaceView;
import android.view.MotionEvent;

import java.io.File;

/** The game's surface, and the touches on it. */
final class GameView extends GLSurfaceView {
    // The art is made for 640 x 960; an eighth more keeps letters crisp. A battle with joint skills draws each pixel up
    // to 6.4 times, and a cheap phone with a sharp display only has time for four times at full size. At 720 x 1280
    // instead of 1080 x 1920, 6.4 times cost as much as 2.8 did.
    private static final float WIDTH = 720, HEIGHT = 1080;

    private final GameThread game;
    private float scale = 1; // from the view to its surface

    GameView(Context context) {
        super(context);
        game = new GameThread(this);
        setEGLContextClientVersion(2);
        setEGLConfigChooser(8, 8, 8, 0, 0, 8); // without a stencil nothing is clipped to a shape
        setPreserveEGLContextOnPause(true); // else each return to the game reads all pictures again
        setRenderer(game);
        setKeepScreenOn(true); // many displays go dark after 30 s, and a long battle needs no touch
    }

    /** To be called before the view is shown. `kept` is for the game's own files, `bundle` has those it comes with. */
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

    // Gives the surface the shape of the view, also in a split screen.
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
        queueEvent(() -> com.kt73.vor.Renderer.touch(finger, phase, x, y)); // GLSurfaceView has a Renderer, too
    }

    // As `touch` numbers them.
    private static int phaseOf(MotionEvent event) {
        switch (event.getActionMasked()) {
        case MotionEvent.ACTION_DOWN:
        case MotionEvent.ACTION_POINTER_DOWN: return 0;
        case MotionEvent.ACTION_MOVE: return 1;
        case MotionEvent.ACTION_UP: // Android cancels a palm's touch
        case MotionEvent.ACTION_POINTER_UP: return (event.getFlags() & MotionEvent.FLAG_CANCELED) == 0 ? 2 : 3;
        default: return 3;
        }
    }
}
