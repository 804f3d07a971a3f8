package android.webkit;

public class WebStorage {
    public static WebStorage getInstance() {
        return new WebStorage();
    }

    public void deleteAllData() {
    }
}
