package android.view;

import android.content.Context;

import com.kt73.vor.Phone;

public class View {
    public static final int VISIBLE = 0, GONE = 8, SYSTEM_UI_FLAG_HIDE_NAVIGATION = 2, SYSTEM_UI_FLAG_FULLSCREEN = 4,
            SYSTEM_UI_FLAG_LAYOUT_STABLE = 256, SYSTEM_UI_FLAG_LAYOUT_HIDE_NAVIGATION = 512,
            SYSTEM_UI_FLAG_LAYOUT_FULLSCREEN = 1024, SYSTEM_UI_FLAG_IMMERSIVE_STICKY = 4096;
    private final Context context;
    private int visibility = VISIBLE;
    private volatile int width, height;

    public View(Context context) {
        Phone.onlyOnUiThread();
        this.context = context;
    }

    public final Context getContext() {
        return context;
    }

    public final int getWidth() {
        return width;
    }

    public final int getHeight() {
        return height;
    }

    /** Called by the class Phone with the window's size, because each view fills the whole window. */
    public void layOut(int newWidth, int newHeight) {
        int widthBefore = width, heightBefore = height;
        width = newWidth;
        height = newHeight;
        if (width != widthBefore || height != heightBefore)
            onSizeChanged(width, height, widthBefore, heightBefore);
    }

    protected void onSizeChanged(int width, int height, int widthBefore, int heightBefore) {
    }

    public boolean onTouchEvent(MotionEvent event) {
        return false;
    }

    public void setVisibility(int now) {
        Phone.onlyOnUiThread();
        visibility = now;
    }

    public int getVisibility() {
        return visibility;
    }

    public final boolean requestFocus() {
        return visibility == VISIBLE;
    }

    public Object getWindowToken() {
        return this;
    }

    public boolean isAttachedToWindow() {
        return width > 0;
    }

    public WindowInsets onApplyWindowInsets(WindowInsets insets) {
        return insets;
    }

    public void setPadding(int left, int top, int right, int bottom) {
    }

    public void setKeepScreenOn(boolean keeps) {
    }

    public void setBackgroundColor(int color) {
    }

    public void setFitsSystemWindows(boolean fits) {
    }

    public void setSystemUiVisibility(int flags) {
    }
}
