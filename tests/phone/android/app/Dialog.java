package android.app;

import android.content.Context;
import android.content.DialogInterface;
import android.view.View;
import android.view.Window;

import com.kt73.vor.Phone;

/** A window above the activity. The activity continues to run. */
public class Dialog implements DialogInterface {
    private final Window window = new Window();
    private OnDismissListener listener;

    public Dialog(Context context, int theme) {
    }

    public void setContentView(View view) {
    }

    public Window getWindow() {
        return window;
    }

    public void setOnDismissListener(OnDismissListener told) {
        listener = told;
    }

    public void show() {
        Phone.dialog = this;
    }

    @Override public void dismiss() {
        if (Phone.dialog != this)
            return;
        Phone.dialog = null;
        Phone.post(() -> listener.onDismiss(this));
    }

    public void onBackPressed() {
        dismiss();
    }
}
