package com.kt73.vor;

import android.app.Dialog;
import android.graphics.Color;
import android.net.Uri;
import android.view.WindowManager.LayoutParams;
import android.webkit.RenderProcessGoneDetail;
import android.webkit.WebResourceRequest;
import android.webkit.WebView;
import android.webkit.WebViewClient;
import android.widget.FrameLayout;

import java.util.function.Consumer;

/**
 * Shows a web page of the publisher above the game, which keeps running. Only https addresses open. Pages have no
 * access to the phone or the game, but can close themselves with an address like zqcard://logout. The back key closes
 * them, too.
 */
final class PublisherPage extends Dialog {
    private final WebView view;
    private Uri end;

    /** When the page closes, `whenEnded` is called with the zqcard:// address that has closed it, or with null. */
    PublisherPage(GameActivity activity, Uri address, Consumer<Uri> whenEnded) {
        super(activity, android.R.style.Theme_Material_Light_NoActionBar);
        view = new WebView(activity);
        view.getSettings().setJavaScriptEnabled(true); // for the page's own scripts
        view.getSettings().setDomStorageEnabled(true); // many payment pages stay blank without it
        view.getSettings().setAllowFileAccess(false);
        view.getSettings().setAllowContentAccess(false);
        view.setWebViewClient(new WebViewClient() {
            @Override public boolean shouldOverrideUrlLoading(WebView page, WebResourceRequest request) {
                return !leadsOn(request.getUrl(), request.isForMainFrame());
            }

            @Override public boolean onRenderProcessGone(WebView page, RenderProcessGoneDetail detail) {
                dismiss(); // otherwise Android ends the game, too
                return true;
            }
        });
        setOnDismissListener(page -> {
            view.destroy();
            whenEnded.accept(end);
        });

        FrameLayout frame = new FrameLayout(activity);
        frame.setFitsSystemWindows(true); // keeps the page between the system's bars and above the keyboard
        frame.setBackgroundColor(Color.BLACK); // shows behind the system's bars, whose icons are white
        frame.addView(view);
        setContentView(frame);
        getWindow().setSoftInputMode(LayoutParams.SOFT_INPUT_ADJUST_RESIZE);
        if (leadsOn(address, true))
            view.loadUrl(address.toString());
    }

    private boolean leadsOn(Uri address, boolean isPage) {
        if (isPage && "zqcard".equals(address.getScheme())) {
            end = address;
            dismiss();
        }
        return "https".equals(address.getScheme());
    }

    @Override public void onBackPressed() {
        if (view.canGoBack())
            view.goBack();
        else
            dismiss();
    }
}
