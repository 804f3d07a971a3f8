package android.opengl;

import android.content.Context;
import android.view.SurfaceHolder;
import android.view.View;

import com.kt73.vor.Phone;

import java.util.ArrayDeque;
import java.util.Queue;

import javax.microedition.khronos.egl.EGLConfig;
import javax.microedition.khronos.opengles.GL10;

/**
 * The game's view. As on a phone, the UI thread waits for the render thread: onPause() returns when that thread has
 * paused, layOut() when it has drawn the first frame, and end() when it has ended.
 */
public class GLSurfaceView extends View implements SurfaceHolder {
    public interface Renderer {
        void onSurfaceCreated(GL10 gl, EGLConfig config);

        void onSurfaceChanged(GL10 gl, int width, int height);

        void onDrawFrame(GL10 gl);
    }

    private final Queue<Runnable> events = new ArrayDeque<>();
    private boolean isPausing, isPaused, hasSurface, hasContext, hasNewSize, isOver, hasEnded;
    private int width, height; // the surface's size in pixels

    public GLSurfaceView(Context context) {
        super(context);
    }

    public SurfaceHolder getHolder() {
        return this;
    }

    @Override public synchronized void setFixedSize(int fixedWidth, int fixedHeight) {
        hasNewSize |= width != fixedWidth || height != fixedHeight;
        width = fixedWidth;
        height = fixedHeight;
    }

    public void setEGLContextClientVersion(int version) {
    }

    public void setEGLConfigChooser(int red, int green, int blue, int alpha, int depth, int stencil) {
    }

    public void setPreserveEGLContextOnPause(boolean preserve) {
    }

    public void setRenderer(Renderer renderer) {
        new Thread(() -> render(renderer), "render").start();
    }

    public synchronized void queueEvent(Runnable event) {
        events.add(event);
        notifyAll();
    }

    public void onPause() {
        setPausing(true);
        waitUntil(() -> isPaused);
    }

    public void onResume() {
        setPausing(false);
    }

    private synchronized void setPausing(boolean pausing) {
        isPausing = pausing;
        notifyAll();
    }

    @Override public void layOut(int viewWidth, int viewHeight) {
        super.layOut(viewWidth, viewHeight);
        synchronized (this) {
            hasNewSize |= !hasSurface;
            hasSurface = true;
            notifyAll();
        }
        waitUntil(() -> !hasNewSize || isPausing);
    }

    /** The phone takes the surface away, and sometimes the context, too, to free its memory. */
    public synchronized void loseSurface(boolean alsoContext) {
        hasSurface = false;
        hasContext &= !alsoContext;
    }

    /** Called when the view has left its window. */
    public synchronized void end() {
        isOver = true;
        notifyAll();
        waitUntil(() -> hasEnded);
    }

    private interface Condition {
        boolean holds();
    }

    private synchronized void waitUntil(Condition condition) {
        try {
            while (!condition.holds())
                wait();
        } catch (InterruptedException unexpected) {
            throw new IllegalStateException(unexpected);
        }
    }

    // Returns the next event, or null when a frame must be drawn.
    private synchronized Runnable next() {
        waitUntil(() -> {
            if (events.isEmpty() && isPaused != isPausing) {
                isPaused = isPausing;
                notifyAll();
            }
            return isOver || !events.isEmpty() || (hasSurface && !isPaused);
        });
        return events.poll();
    }

    private void render(Renderer renderer) {
        while (true) {
            Runnable event = next();
            if (isOver)
                break;
            if (event != null)
                event.run();
            else
                frame(renderer);
        }
        if (hasContext)
            Phone.closeContext();
        synchronized (this) {
            hasEnded = true;
            notifyAll();
        }
    }

    private void frame(Renderer renderer) {
        if (!hasContext) {
            Phone.openContext(width, height);
            hasContext = true;
            renderer.onSurfaceCreated(null, null);
        }
        boolean isFirst = hasNewSize;
        if (isFirst) {
            Phone.resize(width, height);
            renderer.onSurfaceChanged(null, width, height);
        }
        renderer.onDrawFrame(null);
        Phone.present();
        if (isFirst)
            synchronized (this) {
                hasNewSize = false;
                notifyAll();
            }
    }
}
