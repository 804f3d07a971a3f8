package android.view.inputmethod;

import android.view.View;
import android.widget.EditText;

/** The keyboard types into the field that it was last shown for. */
public final class InputMethodManager {
    public static volatile EditText field; // null: it's hidden

    public boolean showSoftInput(View view, int flags) {
        field = (EditText) view;
        return true;
    }

    public boolean hideSoftInputFromWindow(Object windowToken, int flags) {
        field = null;
        return true;
    }
}
