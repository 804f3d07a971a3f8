package android.webkit;

public class WebViewClient {
    public boolean shouldOverrideUrlLoading(WebView page, WebResourceRequest request) {
        return false;
    }

    public boolean onRenderProcessGone(WebView page, RenderProcessGoneDetail detail) {
        return false;
    }
}
