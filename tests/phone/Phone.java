package com.kt73.vor;

import android.app.Activity;
import android.app.Dialog;
import android.net.Uri;
import android.opengl.GLSurfaceView;
import android.view.MotionEvent;
import android.view.View;
import android.view.inputmethod.InputMethodManager;

import java.io.File;
import java.io.FileOutputStream;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import java.util.concurrent.FutureTask;
import java.util.stream.Stream;
import java.util.zip.ZipEntry;
import java.util.zip.ZipOutputStream;

import javax.xml.parsers.DocumentBuilderFactory;

import org.w3c.dom.Element;

/** Simulates the parts of Android that the application uses, and the player who holds the phone. */
public final class Phone {
    // These methods run on the render thread.
    public static native void openContext(int width, int height); // creates a new context if the last one was lost
    public static native void closeContext();
    public static native void resize(int width, int height);
    public static native void present();
    private static native void walk(String steps);

    public static native void kill(); // ends the process at once, as Android may do

    private static Thread uiThread;
    private static final ExecutorService ui =
            Executors.newSingleThreadExecutor(work -> uiThread = new Thread(work, "ui"));
    private static Activity activity;
    private static int width, height;
    private static boolean isInFront;
    public static Dialog dialog; // the dialog above the activity, or null

    public static File folder() {
        return new File(System.getProperty("phone.folder"));
    }

    public static void post(Runnable action) {
        ui.execute(action);
    }

    public static void onlyOnUiThread() {
        if (Thread.currentThread() != uiThread)
            throw new IllegalStateException("This is no thread for views");
    }

    /** Sets the size of the activity's views a moment later, as Android does. */
    public static void layOut(Activity changed) {
        post(() -> {
            if (isInFront && changed == activity)
                for (View view : activity.views)
                    view.layOut(width, height);
        });
    }

    /** Opens one of the publisher's pages. Returns the address to which the page redirects, or null. */
    public static String visit(String address) {
        Uri page = Uri.parse(address);
        if (address.contains("login")) // on this page, the player is already logged in
            return "zqcard://login?account=J%C3%B6rg&sign=of%20his&time=1700000000";
        if (address.contains("pay"))
            StandIn.pay(page.getQueryParameter("order"), page.getQueryParameter("product"));
        return null;
    }

    // The test calls these methods. They return when all of their work is done.

    /** Puts the bundle into a zip file, as in the application's package, but replaces its settings.json. */
    static void install(String bundle, String settings) throws IOException {
        Path from = Path.of(bundle);
        try (ZipOutputStream zip = new ZipOutputStream(new FileOutputStream(new File(folder(), "bundle.zip")));
                Stream<Path> files = Files.walk(from)) {
            zip.setLevel(0);
            for (Path file : (Iterable<Path>) files.filter(Files::isRegularFile)::iterator) {
                String name = from.relativize(file).toString();
                zip.putNextEntry(new ZipEntry(name));
                Files.copy(name.equals("settings.json") ? Path.of(settings) : file, zip);
            }
        }
        Thread.setDefaultUncaughtExceptionHandler((thread, problem) -> {
            problem.printStackTrace();
            Runtime.getRuntime().halt(1); // Android also ends the process after an uncaught exception
        });
    }

    /** Starts the classes that the manifest lists. */
    static void open() throws Exception {
        Element manifest = DocumentBuilderFactory.newInstance().newDocumentBuilder()
                .parse(System.getProperty("phone.manifest")).getDocumentElement();
        Class.forName(nameOf(manifest, "provider"));
        activity = (Activity) Class.forName(nameOf(manifest, "activity")).getDeclaredConstructor().newInstance();
        onUi(activity::create);
    }

    private static String nameOf(Element manifest, String kind) {
        return ((Element) manifest.getElementsByTagName(kind).item(0)).getAttribute("android:name");
    }

    /** Shows the application in a window of this size. */
    static void show(int newWidth, int newHeight) throws Exception {
        onUi(() -> {
            width = newWidth;
            height = newHeight;
            isInFront = true;
            activity.resume();
            layOut(activity);
        });
        // Waits until the bundle is unpacked.
        while (!ui.submit(() -> activity.views.get(0) instanceof GLSurfaceView).get())
            Thread.sleep(10);
        onUi(() -> { }); // returns after the view's layout, which waits for the first frame
    }

    static void hide(boolean losesContext) throws Exception {
        onUi(() -> {
            activity.pause();
            isInFront = false;
            game().loseSurface(losesContext);
        });
    }

    static void close() throws Exception {
        onUi(() -> {
            activity.destroy();
            game().end();
        });
    }

    static void back() throws Exception {
        onUi(() -> {
            if (dialog != null)
                dialog.onBackPressed();
            else
                activity.onBackPressed();
        });
    }

    /** Waits until the publisher's page is open, and leaves it. */
    static void leavePage() throws Exception {
        while (!ui.submit(() -> dialog != null).get())
            Thread.sleep(10);
        back();
    }

    static void tap(int x, int y) throws Exception {
        onUi(() -> {
            game().onTouchEvent(new MotionEvent(MotionEvent.ACTION_DOWN, x, y));
            game().onTouchEvent(new MotionEvent(MotionEvent.ACTION_UP, x, y));
        });
    }

    /** Replaces letters in the text field for which the keyboard is open. */
    static void type(int from, int to, String letters) throws Exception {
        onUi(() -> InputMethodManager.field.replace(from, to, letters == null ? "" : letters));
    }

    /** Returns the content of the text field for which the keyboard is open, or "(none)". */
    static String typed() throws Exception {
        String[] typed = { "(none)" };
        onUi(() -> {
            if (InputMethodManager.field != null)
                typed[0] = InputMethodManager.field.getText().toString();
        });
        return typed[0];
    }

    /** Plays steps of a walk between two frames. */
    static void play(String steps) throws Exception {
        FutureTask<Void> walk = new FutureTask<>(() -> walk(steps), null);
        game().queueEvent(walk);
        walk.get();
    }

    private static void onUi(Runnable action) throws Exception {
        ui.submit(action).get();
    }

    private static GLSurfaceView game() {
        return (GLSurfaceView) activity.views.get(0);
    }
}
