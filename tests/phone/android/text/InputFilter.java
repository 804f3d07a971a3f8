package android.text;

public interface InputFilter {
    /**
     * Returns a replacement for `text` from `start` to `end`, or null to keep that part. `held` is the field's text, of
     * which `from` to `to` will be replaced.
     */
    CharSequence filter(CharSequence text, int start, int end, CharSequence held, int from, int to);

    class LengthFilter implements InputFilter {
        private final int most;

        public LengthFilter(int most) {
            this.most = most;
        }

        @Override public CharSequence filter(
                CharSequence text, int start, int end, CharSequence held, int from, int to) {
            int room = most - (held.length() - (to - from));
            if (room >= end - start)
                return null;
            if (room > 0 && Character.isHighSurrogate(text.charAt(start + room - 1)))
                --room;
            return text.subSequence(start, start + Math.max(0, room));
        }
    }
}
