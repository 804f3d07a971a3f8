package android.content;

import android.net.Uri;
import android.os.Parcelable;

public class Intent {
    public static final String ACTION_SEND = "android.intent.action.SEND", ACTION_VIEW = "android.intent.action.VIEW",
            CATEGORY_BROWSABLE = "android.intent.category.BROWSABLE", EXTRA_STREAM = "android.intent.extra.STREAM",
            EXTRA_TEXT = "android.intent.extra.TEXT";
    public static final int FLAG_GRANT_READ_URI_PERMISSION = 1;

    public static Intent createChooser(Intent target, CharSequence title) {
        return target;
    }

    public Intent(String action) {
    }

    public Intent(String action, Uri data) {
    }

    public Intent addCategory(String category) {
        return this;
    }

    public Intent addFlags(int flags) {
        return this;
    }

    public Intent putExtra(String name, String value) {
        return this;
    }

    public Intent putExtra(String name, Parcelable value) {
        return this;
    }

    public Intent setType(String type) {
        return this;
    }
}
