package android.widget;

import android.content.Context;

public class EditText extends TextView {
    public EditText(Context context) {
        super(context);
    }

    public void setSelection(int index) {
        getText().subSequence(0, index); // throws if the text is shorter, as Android does
    }
}
