package org.json;

import java.util.regex.Matcher;
import java.util.regex.Pattern;

/** Holds texts only. Android's class also reads comments. */
public class JSONObject {
    private final String text;

    public JSONObject(String text) throws JSONException {
        this.text = text;
    }

    public String getString(String name) throws JSONException {
        Matcher found = Pattern.compile('"' + name + "\"\\s*:\\s*\"([^\"]*)\"").matcher(text);
        if (!found.find())
            throw new JSONException("No value for " + name);
        return found.group(1);
    }
}
