package com.kt73.vor;

import android.app.Activity;
import android.hardware.Sensor;
import android.hardware.SensorEvent;
import android.hardware.SensorEventListener;
import android.hardware.SensorManager;
import android.os.Bundle;
import android.view.Gravity;
import android.view.View;
import android.view.ViewGroup.LayoutParams;
import android.widget.TextView;

import java.io.File;
import java.io.IOException;
import java.util.function.Consumer;

import org.libsdl.app.SDL;

/** The game's window. Android may replace it with a new one at any time while the game keeps running. */
public final class GameActivity extends Activity implements SensorEventListener {
    static {
        SDL.loadLibrary("SDL2"); // plays the sound
    }

    private static volatile GameActivity current;

    private GameView view;
    TypingLine typing;
    PublisherPage page; // the latest one, or null

    /** Runs the action on the UI thread, without waiting for it. Does nothing while there's no window. */
    static void withCurrent(Consumer<GameActivity> action) {
        GameActivity activity = current;
        if (activity != null)
            activity.runOnUiThread(() -> {
                if (activity == current)
                    action.accept(activity);
            });
    }

    @Override protected void onCreate(Bundle saved) {
        super.onCreate(saved);
        current = this;
        zqcard.phone = getApplicationContext();
        hideBars();
        SDL.setupJNI(); // SDL needs these three calls in this order, and before the game starts
        SDL.initialize();
        SDL.setContext(zqcard.phone);
        view = new GameView(this);
        typing = new TypingLine(this, view);

        TextView notice = new TextView(this);
        notice.setGravity(Gravity.CENTER);
        notice.setText("Getting ready...");
        setContentView(notice);
        new Thread(() -> unpack(notice)).start(); // unpacking would block the UI thread for too long
    }

    private void unpack(TextView notice) {
        try {
            File bundle = GameFiles.bundle(this);
            runOnUiThread(() -> {
                if (this != current)
                    return; // another window has replaced this one meanwhile
                view.setFolders(getNoBackupFilesDir(), bundle);
                setContentView(view);
                addContentView(typing, new LayoutParams(LayoutParams.MATCH_PARENT, LayoutParams.WRAP_CONTENT));
            });
        } catch (IOException problem) {
            runOnUiThread(() -> notice.setText("The game can't be unpacked. " + problem.getMessage()));
        }
    }

    @Override protected void onPause() {
        getSystemService(SensorManager.class).unregisterListener(this);
        view.onPause();
        super.onPause();
    }

    @Override protected void onResume() {
        super.onResume();
        view.onResume();
        SensorManager sensors = getSystemService(SensorManager.class);
        sensors.registerListener(
                this, sensors.getDefaultSensor(Sensor.TYPE_ACCELEROMETER), SensorManager.SENSOR_DELAY_GAME);
    }

    @Override protected void onDestroy() {
        if (page != null)
            page.dismiss();
        if (current == this)
            current = null;
        super.onDestroy();
    }

    @Override public void onWindowFocusChanged(boolean hasFocus) {
        super.onWindowFocusChanged(hasFocus);
        if (hasFocus)
            hideBars();
    }

    // The system's bars are hidden because the game chooses its layout by the shape of the whole display.
    private void hideBars() {
        getWindow().getDecorView().setSystemUiVisibility(View.SYSTEM_UI_FLAG_FULLSCREEN
                | View.SYSTEM_UI_FLAG_HIDE_NAVIGATION | View.SYSTEM_UI_FLAG_IMMERSIVE_STICKY
                | View.SYSTEM_UI_FLAG_LAYOUT_STABLE | View.SYSTEM_UI_FLAG_LAYOUT_FULLSCREEN
                | View.SYSTEM_UI_FLAG_LAYOUT_HIDE_NAVIGATION);
    }

    @Override public void onBackPressed() {
        if (view.isAttachedToWindow())
            view.queueEvent(() -> Renderer.key(0));
        else
            finish(); // the game is still being unpacked, so it can't handle the key
    }

    // The game needs the accelerometer for an event in which the player shakes the phone.
    @Override public void onSensorChanged(SensorEvent event) {
        double g = SensorManager.GRAVITY_EARTH;
        double x = event.values[0] / g, y = event.values[1] / g, z = event.values[2] / g;
        view.queueEvent(() -> Renderer.tilt(x, y, z));
    }

    @Override public void onAccuracyChanged(Sensor sensor, int accuracy) {
    }
}
