#pragma once

#include "engine/input/touch.h"
#include "engine/text/text_field.h"

class ZQCursorTextFieldDelegate : public engine::Delegate {
public:
    virtual void onInputStart() = 0; // the keyboard has opened
    virtual void onInputOver() = 0;
    virtual void onInputText() = 0; // the text has changed
};

// A text field with several lines, for mails and a league's notice. A tap on it opens the keyboard, and a tap outside
// closes it. When a line becomes too long, a line break is inserted. Input that exceeds the character limit or the last
// line is ignored.
class ZQCursorTextField : public engine::TextField, private engine::TextFieldDelegate, private engine::TouchReceiver {
public:
    static ZQCursorTextField* textFieldWithPlaceHolder(
        const std::string& placeholder, const std::string& font, float fontSize, engine::Size dimensions);
    using TextField::init;
    bool init(const std::string& placeholder, const std::string& font, float fontSize, engine::Size dimensions);

    void setInputDelegate(ZQCursorTextFieldDelegate* delegate) { m_listener = delegate; }
    // Despite its name, this function sets the limit in characters, not bytes. The limit is 0 at first, so the field
    // takes no input until this is called.
    void setMaxBytes(int characters) { m_most = characters; }
    int getInputLen() const { return charCount(); } // in characters, including line breaks
    void setText(const std::string& text) { setString(text); }

    void openIME() { attach(); }
    // Closes the keyboard and notifies the delegate, even if the keyboard was closed already.
    void closeIME();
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
    // True while the delegate's onInputOver runs. If onInputOver calls closeIME, the delegate isn't notified again.
    bool m_ending = false;
};
