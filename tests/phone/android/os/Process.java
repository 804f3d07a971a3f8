package android.os;

import com.kt73.vor.Phone;

public class Process {
    public static int myPid() {
        return 0;
    }

    public static void killProcess(int pid) {
        Phone.kill();
    }
}
