package android.view.inputmethod;

import android.view.View;
import android.widget.EditText;

/** The keyboard. It types into the text field for which it was last shown. */
public final class InputMethodManager {
    public static volatile EditText field; // null: the keyboard is hidden

    public boolean showSoftInput(View view, int flags) {
        field = (EditText) view;
        return true;
    }

    public boolean hideSoftInputFromWindow(Object windowToken, int flags) {
        field = null;
        return true;
    }
}
