package com.kt73.vor;

import android.net.Uri;
import android.webkit.CookieManager;
import android.webkit.WebStorage;

import java.util.function.Consumer;

/**
 * The publisher's login, payment and user centre: web pages that settings.json names. If the publisher has a library
 * for them, call that here instead. The game waits for each answer, however long the player takes.
 */
final class Publisher {
    private static final String[] PURCHASE = {
        "product", "price", "server", "player", "name", "level", "coins", "order", "version" };

    /** The page leads to zqcard://login?account=...&sign=...&time=... A player who closes it stays at the title. */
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

    /** The page leads to zqcard://logout when the player has logged out there, or changed or deleted the account. */
    static void showAccount(GameActivity activity, int server) {
        Uri.Builder address = page(activity, "accountPage").appendQueryParameter("server", Integer.toString(server));
        open(activity, address, end -> {
            if (end != null && "logout".equals(end.getHost()))
                logOut();
        });
    }

    /** It doesn't matter how the page ends: the game learns from its own server what was paid. */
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
