package com.kt73.vor;

import android.net.Uri;
import android.webkit.CookieManager;
import android.webkit.WebStorage;

import java.util.function.Consumer;

/**
 * The publisher's login, payment and user centre: web pages of his, which settings.json names. If he has a library for
 * them, it's called here instead. The game waits for each answer, however long the player takes.
 */
final class Publisher {
    private static final String[] PURCHASE = {
        "product", "price", "server", "player", "name", "level", "coins", "order", "version" };

    /** The page leads to zqcard://login?account=...&sign=...&time=... Who closes it stays at the game's title. */
    static void logIn(GameActivity activity) {
        open(activity, page(activity, "loginPage"), end -> {
            if (end != null && "login".equals(end.getHost()))
                Platform.ZQSendNuvotiLogin(
                        end.getQueryParameter("account"), end.getQueryParameter("sign"), end.getQueryParameter("time"));
        });
    }

    static void logOut() {
        WebStorage.getInstance().deleteAllData();
        CookieManager.getInstance().removeAllCookies(done -> Platform.ZQSendNeedLogin());
    }

    /** The page leads to zqcard://logout when somebody has logged out there, or has changed or deleted his account. */
    static void showAccount(GameActivity activity, int server) {
        Uri.Builder address = page(activity, "accountPage").appendQueryParameter("server", Integer.toString(server));
        open(activity, address, end -> {
            if (end != null && "logout".equals(end.getHost()))
                logOut();
        });
    }

    /** However the page ends: what was paid the game hears from its own server. */
    static void takePayment(GameActivity activity, String... purchase) {
        Uri.Builder address = page(activity, "paymentPage");
        for (int i = 0; i < PURCHASE.length; ++i)
            address.appendQueryParameter(PURCHASE[i], purchase[i]);
        open(activity, address, end -> Platform.ZQSendBuyInfoRefresh());
    }

    private static Uri.Builder page(GameActivity activity, String name) {
        return Uri.parse(GameFiles.setting(activity, name)).buildUpon();
    }

    private static void open(GameActivity activity, Uri.Builder address, Consumer<Uri> whenEnded) {
        if (activity.page != null)
            activity.page.dismiss();
        activity.page = new PublisherPage(activity, address.build(), whenEnded);
        activity.page.show();
    }
}
