package android.app;

public final class ActivityManager {
    public boolean isLowRamDevice() {
        return false;
    }
}
