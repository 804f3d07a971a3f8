/*
 * Types out a message with a timer, in a plain label or in a ZQText for markup. setTalkMsg stores
 * the message and startUpdateString starts the timer, whose ticks reveal letters until showAllMsg
 * completes the text, stops the timer and tells the listener. A tap takes the same way to the end.
 * setRich and setShowAll affect how setTalkMsg builds the text, so they must be called before it.
 */
#include "Extensions/ZQTalkLabelTTF.h"

#include "Base/ZQStringTool.h"
#include "Extensions/WidgetLoader.h"

#include <algorithm>

using namespace engine;

ZQTalkLabelTTF::ZQTalkLabelTTF()
{
    // Lets the label and the rich text fade together with this node.
    setCascadeOpacityEnabled(true);
}

bool ZQTalkLabelTTF::init()
{
    m_label = Label::create("", kTextFont, 20, {}, kAlignLeft, kAlignTop);
    m_label->setAnchorPoint({ 0.5f, 1 });
    addChild(m_label);
    m_button = Button::create();
    m_button->setAnchorPoint({ 0.5f, 1 });
    m_button->addTarget(Callback(this, &ZQTalkLabelTTF::onClick), kTouchDown);
    addChild(m_button, 20);
    return true;
}

void ZQTalkLabelTTF::setTalkMsg(const std::string& text, int color)
{
    int width = int(m_size.width), size = int(m_fontSize);
    if (m_rich) {
        setRichText(m_showAll ? ZQText::Create(text, width, size, color, int(m_size.height))
                              : ZQText::CreateByStory(text, width, size, color));
    } else {
        reset();
        m_message = text;
        m_length = ZQStringTool::GetStrLen(text);
        // Otherwise the label stays empty until the timer's first tick.
        if (m_showAll)
            m_label->setString(text);
    }
    setTouchEnable(true);
}

void ZQTalkLabelTTF::setRichText(ZQText* text)
{
    // If this is the text already shown, reset drops the references of the parent and of m_text.
    // This one keeps it alive until it is added again.
    Ref<ZQText> keep(text);
    reset();
    if (!text)
        return;
    text->removeFromParent();
    // The text starts at its left edge, while this node is at the middle. For a width of 500, x is
    // -250.
    text->setPosition(-m_size.width / 2, 0);
    addChild(text);
    m_text = text;
    m_length = text->getStrLen();
}

// The timer isn't stopped. If it's running, it goes on with the next message from the first
// letter.
void ZQTalkLabelTTF::reset()
{
    m_over = false;
    m_shown = 0;
    removeTexts();
}

void ZQTalkLabelTTF::clearString()
{
    removeTexts();
    setTouchEnable(false);
}

void ZQTalkLabelTTF::removeTexts()
{
    m_label->setString("");
    m_message.clear();
    if (m_text && m_text->getParent() == this) // otherwise another label has taken over the text
        m_text->removeFromParent();
    m_text = nullptr;
}

void ZQTalkLabelTTF::setSpeed(float lettersPerSecond)
{
    // A speed of 20 gives an interval of 0.05 seconds. Zero and negative values are ignored, as
    // they give no usable interval. A running timer keeps its old interval until startUpdateString
    // is called again.
    if (lettersPerSecond > 0)
        m_interval = 1 / lettersPerSecond;
}

void ZQTalkLabelTTF::startUpdateString()
{
    unschedule(&ZQTalkLabelTTF::updateString);
    schedule(&ZQTalkLabelTTF::updateString, m_interval);
}

void ZQTalkLabelTTF::updateString(float)
{
    if (m_over || m_showAll)
        return;
    // The last letter is left to showAllMsg, so that typing and tapping end in the same way. With
    // 5 letters, four ticks show 1 to 4 letters and the fifth completes the message.
    if (m_shown >= m_length - 1)
        return showAllMsg();
    ++m_shown;
    if (m_text)
        m_text->UpdateByStory();
    else
        m_label->setString(ZQStringTool::GetSubString(m_message, 0, m_shown));
}

void ZQTalkLabelTTF::showAllMsg(unsigned most)
{
    // The listener is thus notified at most once for a message.
    if (m_over || m_showAll)
        return;
    m_over = true;
    if (m_text) {
        m_text->UpdateByStoryAll(most);
    } else {
        m_shown = m_length;
        int letters = std::min(m_length, int(most));
        // First tries the longest allowed text, then takes away one letter at a time until the
        // label draws its last line. If 80 letters don't fit, the next try is 79 letters and the
        // dots.
        do
            m_label->setString(
                letters < m_length ? ZQStringTool::GetSubString(m_message, 0, letters) + "......" : m_message);
        while (--letters > 0 && !m_label->getLines().back().isDrawn);
    }
    // The timer is stopped first, because the listener may start the next message.
    unschedule(&ZQTalkLabelTTF::updateString);
    if (m_listener)
        m_listener->onMsgOver();
}

void ZQTalkLabelTTF::onClick(Object*, int)
{
    // Must be read before the listener is called, because a new message sets m_over back to false.
    // Otherwise the tap that starts the next message would also complete it.
    bool wasOver = m_over;
    if (m_listener)
        m_listener->onMsgClicked(); // may start the next message
    if (!wasOver)
        showAllMsg();
}

void ZQTalkLabelTTF::setDimensions(Size size)
{
    m_size = size;
    m_label->setDimensions(size);
    // A text of 500 x 300 gets a touch area of 600 x 360. This replaces the size from an earlier
    // setTouchPreferSize. A rich text that is already shown keeps its old width.
    setTouchPreferSize(size * 1.2f);
}

void ZQTalkLabelTTF::setFontSize(float size)
{
    m_fontSize = size;
    m_label->setFontSize(size);
}

void ZQTalkLabelTTF::setAnchorPoint(Point anchor)
{
    m_label->setAnchorPoint(anchor);
}

Size ZQTalkLabelTTF::getContentSize() const
{
    return m_text ? m_text->getContentSize() : m_label->getContentSize();
}

namespace {
struct TalkLabelLoader : NodeLoader {
    TalkLabelLoader()
    {
        using Talk = ZQTalkLabelTTF;
        property("fontName", Type::Font, [](Talk& talk, const std::string& font) { talk.setFontName(font); });
        property("fontSize", Type::Float, [](Talk& talk, float size) { talk.setFontSize(size); });
        property("dimensions", Type::Size, [](Talk& talk, Size size) { talk.setDimensions(size); });
        property("horizontalAlignment", Type::Integer, [](Talk& talk, int side) { talk.setHorizontalAlignment(side); });
        property("verticalAlignment", Type::Integer, [](Talk& talk, int side) { talk.setVerticalAlignment(side); });
        // The text stays invisible until code calls startUpdateString, unless setShowAll was
        // called before.
        property("string", Type::Text, [](Talk& talk, const std::string& text) { talk.setTalkMsg(text, kInk); });
        property("speed", Type::Float, [](Talk& talk, float speed) { talk.setSpeed(speed); });
    }
    Node* createNode() override { return ZQTalkLabelTTF::create(); }
};
}

std::shared_ptr<NodeLoader> talkLabelLoader()
{
    return std::make_shared<TalkLabelLoader>();
}
