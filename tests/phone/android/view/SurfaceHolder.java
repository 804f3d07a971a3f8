package android.view;

public interface SurfaceHolder {
    void setFixedSize(int width, int height);
}
