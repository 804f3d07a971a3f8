package com.kt73.vor;

/** What the host tells the game. */
final class Platform {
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
