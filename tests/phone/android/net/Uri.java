package android.net;

import android.os.Parcelable;

import java.net.URI;
import java.net.URLDecoder;
import java.net.URLEncoder;
import java.nio.charset.StandardCharsets;

public final class Uri implements Parcelable {
    private final String text;

    public static Uri parse(String text) {
        return new Uri(text);
    }

    private Uri(String text) {
        this.text = text;
    }

    public String getScheme() {
        return URI.create(text).getScheme();
    }

    public String getHost() {
        return URI.create(text).getHost();
    }

    public String getQueryParameter(String name) {
        for (String pair : URI.create(text).getRawQuery().split("&"))
            if (pair.startsWith(name + "="))
                return URLDecoder.decode(pair.substring(name.length() + 1), StandardCharsets.UTF_8);
        return null;
    }

    public Builder buildUpon() {
        return new Builder(text);
    }

    @Override public String toString() {
        return text;
    }

    public static final class Builder {
        private String text;

        private Builder(String text) {
            this.text = text;
        }

        public Builder appendQueryParameter(String name, String value) {
            text += (text.contains("?") ? "&" : "?") + name + "=" + URLEncoder.encode(value, StandardCharsets.UTF_8);
            return this;
        }

        public Uri build() {
            return new Uri(text);
        }
    }
}
