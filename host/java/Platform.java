package com.kt73.vor;

/**
 * The host's calls to the game, from any thread. On a phone, a notification may start the process without a window, so
 * this class loads the library itself.
 */
final class Platform {
    static {
        System.loadLibrary(System.getProperty("game.library", "zqcard"));
    }

    static native void throwExp();
    static native void setObserver();
    static native void SetActivity(Object activity);
    static native void ZQSendBuyInfoRefresh();
    static native void ZQSendNeedLogin();
    static native void ZQSendCGFinish();
    static native void ZQSendNuvotiLogin(String accountId, String sign, String timeStamp);
    static native void ZQSendBillingResult(String result);
    static native void ZQSetDeviceToken(String token);
}
