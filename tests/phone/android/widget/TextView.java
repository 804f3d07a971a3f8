package android.widget;

import android.content.Context;
import android.text.InputFilter;
import android.view.KeyEvent;
import android.view.View;

import com.kt73.vor.Phone;

public class TextView extends View {
    public interface OnEditorActionListener {
        boolean onEditorAction(TextView view, int action, KeyEvent event);
    }

    private InputFilter[] filters = {};
    private String text = "";
    public OnEditorActionListener listener; // no test uses it

    public TextView(Context context) {
        super(context);
        setText("");
    }

    public CharSequence getText() {
        return text;
    }

    public int length() {
        return text.length();
    }

    public final void setText(CharSequence now) {
        replace(0, text.length(), now);
    }

    /** Replaces a part of the text, as a keyboard does. */
    public void replace(int from, int to, CharSequence typed) {
        Phone.onlyOnUiThread();
        for (InputFilter filter : filters) {
            CharSequence instead = filter.filter(typed, 0, typed.length(), text, from, to);
            typed = instead == null ? typed : instead;
        }
        text = text.substring(0, from) + typed + text.substring(to);
        onTextChanged(text, from, to - from, typed.length());
    }

    protected void onTextChanged(CharSequence now, int start, int before, int count) {
    }

    public void setFilters(InputFilter[] now) {
        filters = now;
    }

    public void setImeOptions(int options) {
    }

    public void setOnEditorActionListener(OnEditorActionListener told) {
        listener = told;
    }

    public void setGravity(int gravity) {
    }

    public float getTextSize() {
        return 18;
    }

    public void setSingleLine() {
    }

    public void setTextColor(int color) {
    }
}
