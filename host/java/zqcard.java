package com.kt73.vor;

import java.io.File;
import java.util.Arrays;

/** The game's calls to its host. On a desktop, each page that a phone would show is only a line in the log. */
final class zqcard {
    private static boolean typing;

    private static void show(String page, Object... details) {
        System.err.println("Host: " + page + " " + Arrays.toString(details));
    }

    // Takes the place of the publisher's login page: logs every developer in to the same account.
    static void nuvotiLoginOn(String unused) {
        Platform.ZQSendNuvotiLogin("developer", "development-sign", Long.toString(System.currentTimeMillis() / 1000));
    }

    static void nuvotiLoginOut(String unused) {
        Platform.ZQSendNeedLogin();
    }

    static void nuvotiBillingPage(String first, String second) {
        show("billing page", first, second);
    }

    static void gameBillingPage(String product, String price, String server, String player, String name, String level,
            String coins, String order, String version) {
        show("payment page", product, price, server, player, name, level, coins, order, version);
        StandIn.pay(order, product);
        Platform.ZQSendBuyInfoRefresh(); // as when the player comes back from the payment page
    }

    static void gameSharePhoto(String a, String b, String c, String d, String e) {
        show("sharing of a photo", a, b, c, d, e);
    }

    static void gameInviteView(String a, String b, String c, String d, String e, String f, String g, String page) {
        show("invitation of friends", a, b, c, d, e, f, g, page);
    }

    static void gameUserCenterView() {
        show("user centre");
    }

    static void gameSendSelectSever(int server) {
        show("chosen server", server);
    }

    static void OpenURL(String url) {
        show("web page", url);
    }

    static void playCGVideo() {
        show("opening video");
        Platform.ZQSendCGFinish();
    }

    static void cancelCGVideo() {
        show("end of the opening video");
    }

    // A phone shows `text` in a text field of its own, and passes each change there to Renderer.edit, together with
    // `turn`. If `turn` is 0, the typing ends. If it's the same as in the last call, only the keyboard is requested
    // again. A desktop needs no such field.
    static void showKeyboard(int turn, String text) {
        typing = turn > 0;
    }

    static boolean isTyping() {
        return typing;
    }

    static String getCarrierInfo() {
        return "desktop carrier";
    }

    static String getNetworkStatus() {
        return "desktop network";
    }

    static String getDeviceType() {
        return System.getProperty("os.name");
    }

    static String getScreenSize() {
        return System.getProperty("game.frame", "");
    }

    // Free storage in megabytes. The next function returns it in bytes.
    static int GetFreeStorangeSize() {
        return (int) Math.min(GetFreeStorangeSizeByLong() >> 20, Integer.MAX_VALUE);
    }

    static long GetFreeStorangeSizeByLong() {
        return new File(System.getProperty("game.data", ".")).getUsableSpace();
    }
}
