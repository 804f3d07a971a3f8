package android.text;

public interface InputFilter {
    /**
     * Called before a change of the field's text, `held`. The letters `from` to `to` of `held` will be replaced by the
     * letters `start` to `end` of `text`. Returns null to allow that, or another text to insert instead.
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
