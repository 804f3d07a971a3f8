package android.view;

/** A touch with one or two fingers. Only ACTION_POINTER_DOWN and ACTION_POINTER_UP are about the second finger. */
public final class MotionEvent {
    public static final int ACTION_DOWN = 0, ACTION_UP = 1, ACTION_MOVE = 2, ACTION_CANCEL = 3, ACTION_POINTER_DOWN = 5,
            ACTION_POINTER_UP = 6, FLAG_CANCELED = 32;
    private final int action;
    private final float[] places;

    public MotionEvent(int action, float... places) {
        this.action = action;
        this.places = places;
    }

    public int getActionMasked() {
        return action;
    }

    public int getActionIndex() {
        return action < ACTION_POINTER_DOWN ? 0 : 1;
    }

    public int getFlags() {
        return 0;
    }

    public int getPointerCount() {
        return places.length / 2;
    }

    public int getPointerId(int index) {
        return index;
    }

    public float getX(int index) {
        return places[2 * index];
    }

    public float getY(int index) {
        return places[2 * index + 1];
    }
}
