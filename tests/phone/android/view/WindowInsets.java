package android.view;

public abstract class WindowInsets {
    public abstract int getSystemWindowInsetTop();
}
