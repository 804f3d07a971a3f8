package com.kt73.vor;

import android.content.Context;
import android.graphics.Color;
import android.opengl.GLSurfaceView;
import android.text.InputFilter;
import android.view.WindowInsets;
import android.view.inputmethod.EditorInfo;
import android.view.inputmethod.InputMethodManager;
import android.widget.EditText;

/**
 * Shows the typed text at the top of the display, because the keyboard covers the game's own field. The keyboard can
 * compose, correct and paste here as usual, and both fields always hold the same text.
 */
final class TypingLine extends EditText {
    private static final int MOST = 200; // letters; no field of the game holds more

    private final GLSurfaceView game;
    // The number of the current input, as given to zqcard.showKeyboard; 0 while the player isn't typing
    private int turn;

    TypingLine(Context context, GLSurfaceView game) {
        super(context);
        this.game = game;
        setBackgroundColor(Color.WHITE);
        setTextColor(Color.BLACK);
        setSingleLine();
        setFilters(new InputFilter[] { new InputFilter.LengthFilter(MOST) });
        setImeOptions(EditorInfo.IME_ACTION_DONE | EditorInfo.IME_FLAG_NO_EXTRACT_UI);
        setOnEditorActionListener((line, action, key) -> {
            game.queueEvent(() -> Renderer.text("\n"));
            return true;
        });
        setVisibility(GONE);
    }

    /** Keeps the text below the camera. setFitsSystemWindows would leave room for the bar at the bottom, too. */
    @Override public WindowInsets onApplyWindowInsets(WindowInsets insets) {
        int margin = (int) getTextSize() / 2;
        setPadding(margin, margin + insets.getSystemWindowInsetTop(), margin, margin);
        return insets;
    }

    /** Takes the arguments of zqcard.showKeyboard. */
    void show(int shown, String text) {
        if (shown != turn) {
            turn = 0; // so that `onTextChanged` doesn't send this text back to the game
            setText(text);
            setSelection(length());
            turn = shown;
        }
        InputMethodManager keyboard = getContext().getSystemService(InputMethodManager.class);
        setVisibility(turn > 0 ? VISIBLE : GONE);
        if (turn > 0 && requestFocus())
            keyboard.showSoftInput(this, 0);
        else
            keyboard.hideSoftInputFromWindow(getWindowToken(), 0);
    }

    @Override protected void onTextChanged(CharSequence text, int start, int before, int count) {
        String typed = text.toString();
        int typedTo = turn;
        if (turn > 0)
            game.queueEvent(() -> Renderer.edit(typedTo, typed));
    }
}
