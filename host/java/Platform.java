package com.kt73.vor;

/**
 * The host's calls to the game, from any thread. Loads the game's library itself, because a phone may start the process
 * for a notification, without the window that would load it otherwise.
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
