package android.app;

import android.content.Context;
import android.os.Bundle;
import android.view.View;
import android.view.ViewGroup.LayoutParams;
import android.view.Window;

import com.kt73.vor.Phone;

import java.util.ArrayList;
import java.util.List;

public class Activity extends Context {
    private final Window window = new Window();
    public List<View> views = new ArrayList<>(); // public for the class Phone

    protected void onCreate(Bundle saved) {
    }

    protected void onResume() {
    }

    protected void onPause() {
    }

    protected void onDestroy() {
    }

    public void onWindowFocusChanged(boolean hasFocus) {
    }

    public void onBackPressed() {
    }

    public void setContentView(View view) {
        views.clear();
        addContentView(view, null);
    }

    public void addContentView(View view, LayoutParams size) {
        views.add(view);
        Phone.layOut(this);
    }

    public final void runOnUiThread(Runnable action) {
        Phone.post(action);
    }

    public void finish() {
    }

    public Window getWindow() {
        return window;
    }

    // For the class Phone, which can't call the protected methods.
    public final void create() {
        onCreate(null);
    }

    public final void resume() {
        onResume();
        onWindowFocusChanged(true);
    }

    public final void pause() {
        onWindowFocusChanged(false);
        onPause();
    }

    public final void destroy() {
        onDestroy();
    }
}
