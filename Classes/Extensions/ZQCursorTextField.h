#pragma once

#include "engine/input/touch.h"
#include "engine/text/text_field.h"

class ZQCursorTextFieldDelegate : public engine::Delegate {
public:
    virtual void onInputStart() = 0; // the keyboard is open
    virtual void onInputOver() = 0;
    virtual void onInputText() = 0; // the text has changed
};

// A text field with several lines, for mails and a league's notice. A tap on it opens the keyboard, a tap beside it
// closes it. Lines that become too long are broken with "\n". Input beyond the limit or the last line is ignored.
class ZQCursorTextField : public engine::TextField, private engine::TextFieldDelegate, private engine::TouchReceiver {
public: // nothing in the game uses setText
    static ZQCursorTextField* textFieldWithPlaceHolder(
        const std::string& placeholder, const std::string& font, float fontSize, engine::Size dimensions);
    using TextField::init;
    bool init(const std::string& placeholder, const std::string& font, float fontSize, engine::Size dimensions);

    void setInputDelegate(ZQCursorTextFieldDelegate* delegate) { m_listener = delegate; }
    void setMaxBytes(int characters) { m_most = characters; } // the limit is 0 at first: the field takes no input
    int getInputLen() const { return charCount(); } // counts line breaks, too
    void setText(const std::string& text) { setString(text); }

    void openIME() { attach(); }
    void closeIME(); // notifies the listener even if the keyboard was closed already
    void setTouchEnable(bool enable);

    void setString(const std::string& text) override;
    void insertText(const char* text, int bytes) override;
    void deleteBackward() override;
    void onEnter() override;
    void onExit() override;

private:
    void placeCursor();
    bool insertOneChar(const std::string& character);
    void changed();
    void tellEnd();

    bool onAttach(TextField*) override;
    bool onDetach(TextField*) override;

    engine::Node* touchNode() override { return this; }
    bool ccTouchBegan(engine::Touch*) override { return true; }
    void ccTouchMoved(engine::Touch*) override { }
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch*) override { }

    engine::Ref<engine::Node> m_cursor;
    engine::WeakRef<ZQCursorTextFieldDelegate> m_listener;
    int m_most = 0;
    bool m_ending = false; // while the listener is notified, as it may close the field again
};
