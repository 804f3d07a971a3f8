package org.json;

import java.util.regex.Matcher;
import java.util.regex.Pattern;

/** Supports only texts as values. Comments are allowed, as in Android's class. */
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
