package android.telephony;

public class TelephonyManager {
    public static final int DATA_CONNECTED = 2;

    public String getNetworkOperatorName() {
        return "Lantern Mobile";
    }

    public int getDataState() {
        return DATA_CONNECTED;
    }
}
