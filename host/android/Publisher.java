package com.kt73.vor;

import android.net.Uri;
import android.webkit.CookieManager;
import android.webkit.WebStorage;

import java.util.function.Consumer;

/**
 * The publisher's pages for login, payment and the player's account. Their addresses are in settings.json. If the
 * publisher offers a library instead of pages, call it here. The game waits for the result without a timeout.
 */
final class Publisher {
    private static final String[] PURCHASE = {
        "product", "price", "server", "player", "name", "level", "coins", "order", "version" };

    /**
     * After a login, the page opens zqcard://login?account=...&sign=...&time=... If the player closes the page instead,
     * the game stays at the title.
     */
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

    /** The page opens zqcard://logout if the player has logged out there, or changed or deleted the account. */
    static void showAccount(GameActivity activity, int server) {
        Uri.Builder address = page(activity, "accountPage").appendQueryParameter("server", Integer.toString(server));
        open(activity, address, end -> {
            if (end != null && "logout".equals(end.getHost()))
                logOut();
        });
    }

    /** The page's result isn't needed, since the game learns from its own server what was paid. */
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
