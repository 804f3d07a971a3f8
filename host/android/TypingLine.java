package com.kt73.vor;

import android.content.Context;
import android.graphics.Color;
import android.opengl.GLSurfaceView;
import android.text.InputFilter;
import android.view.inputmethod.EditorInfo;
import android.view.inputmethod.InputMethodManager;
import android.widget.EditText;

/**
 * What is typed, at the top of the display: the keyboard covers the game's own field. It composes, corrects and pastes
 * here as it's used to, and both fields always hold the same.
 */
final class TypingLine extends EditText {
    private static final int MOST = 200; // that any field of the game holds

    private final GLSurfaceView game;
    private String text = ""; // that the game's field has, or will have

    TypingLine(Context context, GLSurfaceView game) {
        super(context);
        this.game = game;
        setBackgroundColor(Color.WHITE);
        setTextColor(Color.BLACK);
        setFitsSystemWindows(true); // below the camera
        setSingleLine();
        setFilters(new InputFilter[] { new InputFilter.LengthFilter(MOST) });
        setImeOptions(EditorInfo.IME_ACTION_DONE | EditorInfo.IME_FLAG_NO_EXTRACT_UI);
        setOnEditorActionListener((line, action, key) -> {
            game.queueEvent(() -> Renderer.text("\n"));
            return true;
        });
        setVisibility(GONE);
    }

    /** What zqcard.showKeyboard was told. */
    void show(int shown, String now) {
        text = now;
        if (!now.contentEquals(getText())) {
            setText(now);
            setSelection(length());
        }
        InputMethodManager keyboard = getContext().getSystemService(InputMethodManager.class);
        setVisibility(shown != 0 ? VISIBLE : GONE);
        if (shown != 0 && requestFocus())
            keyboard.showSoftInput(this, 0);
        else
            keyboard.hideSoftInputFromWindow(getWindowToken(), 0);
    }

    // The game's fields know only their end, so they get all anew.
    @Override protected void onTextChanged(CharSequence now, int start, int before, int count) {
        if (game == null || text.contentEquals(now)) // null while the view is made
            return;
        String typed = text = now.toString();
        game.queueEvent(() -> {
            for (int i = 0; i < MOST; ++i)
                Renderer.key(1);
            typed.replace('\n', ' ').codePoints().forEach(letter -> Renderer.text(new String(Character.toChars(letter))));
        });
    }
}
