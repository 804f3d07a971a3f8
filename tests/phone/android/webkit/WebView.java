package android.webkit;

import android.content.Context;
import android.net.Uri;
import android.view.ViewGroup;

import com.kt73.vor.Phone;

/** Shows the pages that Phone.visit() simulates. */
public class WebView extends ViewGroup {
    private WebViewClient client;

    public WebView(Context context) {
        super(context);
    }

    public WebSettings getSettings() {
        return new WebSettings();
    }

    public void setWebViewClient(WebViewClient asked) {
        client = asked;
    }

    public void loadUrl(String address) {
        Phone.post(() -> {
            String next = Phone.visit(address);
            if (next != null && !client.shouldOverrideUrlLoading(this, new Request(next)))
                loadUrl(next);
        });
    }

    public boolean canGoBack() {
        return false;
    }

    public void goBack() {
    }

    public void destroy() {
    }

    private static class Request implements WebResourceRequest {
        private final String address;

        Request(String address) {
            this.address = address;
        }

        @Override public Uri getUrl() {
            return Uri.parse(address);
        }

        @Override public boolean isForMainFrame() {
            return true;
        }
    }
}
