package android.webkit;

import com.kt73.vor.Phone;

public class CookieManager {
    public static CookieManager getInstance() {
        return new CookieManager();
    }

    public void removeAllCookies(ValueCallback<Boolean> done) {
        Phone.post(() -> done.onReceiveValue(true));
    }
}
