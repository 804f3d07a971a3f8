#pragma once

#include "engine/ui/button.h"
#include "Extensions/ZQText.h"

class ITalkLabelListener : public engine::Delegate {
public:
    virtual void onMsgOver() = 0; // all of the message is visible, whether typed out or completed by a tap
    virtual void onMsgClicked() = 0;
};

// Shows a message letter by letter. A tap on it shows the rest at once. The node's position is the middle of the text's
// upper edge.
//
//     talk->setTalkMsg(line.text, kInk);
//     talk->startUpdateString();
class ZQTalkLabelTTF : public engine::Node {
public:
    static ZQTalkLabelTTF* create() { return engine::make<ZQTalkLabelTTF>(); }
    ZQTalkLabelTTF();
    bool init() override;

    void setTalkLabelListener(ITalkLabelListener* listener) { m_listener = listener; }
    void setRich(bool rich) { m_rich = rich; } // whether the next messages are markup (see ZQTextNode.h)
    bool isRich() const { return m_rich; }
    // If `all` is true, the next messages don't appear letter by letter but as a whole, and the listener isn't
    // notified.
    void setShowAll(bool all) { m_showAll = all; }
    void setTalkMsg(const std::string& text, int color); // `color` applies only to rich text
    void setRichText(ZQText* text);
    ZQText* getRichText() const { return m_text; }
    void reset(); // removes the text; isMsgOver() becomes false
    void clearString(); // removes the text and stops taking taps

    void startUpdateString(); // starts to show the message letter by letter
    void setSpeed(float lettersPerSecond);
    // Shows the rest of the message at once. A plain message with more than `most` characters, or one that doesn't fit,
    // is truncated and ends with "......".
    void showAllMsg(unsigned most = 500);
    bool isMsgOver() const { return m_over; }
    int getTotMsgLen() const { return m_length; }

    void setDimensions(engine::Size size); // size of the text; the touch area is a little larger
    void setTouchPreferSize(engine::Size size) { m_button->setPreferredSize(size); }
    void setTouchAnchor(engine::Point anchor) { m_button->setAnchorPoint(anchor); }
    void setTouchEnable(bool enable) { m_button->setTouchEnabled(enable); }

    void setFontName(const std::string& font) { m_label->setFontName(font); }
    void setFontSize(float size);
    void setFontFillColor(engine::Color color) { m_label->setFillColor(color); }
    void setHorizontalAlignment(int alignment) { m_label->setHorizontalAlignment(alignment); }
    void setVerticalAlignment(int alignment) { m_label->setVerticalAlignment(alignment); }

    void setColor(engine::Color color) override { m_label->setColor(color); }
    void setAnchorPoint(engine::Point anchor) override; // sets the anchor of the text, not of this node
    engine::Size getContentSize() const override; // size of the text

private:
    void removeTexts();
    void updateString(float);
    void onClick(engine::Object*, int);

    engine::Ref<engine::Label> m_label; // shows plain messages
    engine::Ref<ZQText> m_text; // shows rich messages
    engine::Ref<engine::Button> m_button;
    engine::WeakRef<ITalkLabelListener> m_listener;
    std::string m_message;
    engine::Size m_size { 500, 300 };
    float m_fontSize = 30;
    float m_interval = 0.1f; // seconds between two letters
    int m_length = 0, m_shown = 0;
    bool m_rich = false, m_showAll = false, m_over = false;
};
