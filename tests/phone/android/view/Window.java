package android.view;

import android.content.Context;

public class Window {
    public View getDecorView() {
        return new View(new Context());
    }

    public void setSoftInputMode(int mode) {
    }
}
