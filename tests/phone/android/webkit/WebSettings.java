package android.webkit;

public class WebSettings {
    public void setJavaScriptEnabled(boolean enabled) {
    }

    public void setDomStorageEnabled(boolean enabled) {
    }

    public void setAllowFileAccess(boolean allowed) {
    }

    public void setAllowContentAccess(boolean allowed) {
    }
}
