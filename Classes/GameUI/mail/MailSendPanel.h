#pragma once

#include "Extensions/ZQCursorTextField.h"
#include "Framework/Screen.h"

// A short letter to a friend, whom the player picks from a list. To answer a mail, set the MailManager's send guid
// before opening this: the receiver is then fixed. The manager closes it when the letter has been sent.
class MailSendPanel : public Screen, public ZQCursorTextFieldDelegate {
public:
    bool init() override;
    void onExit() override;

    // Called by the list of friends
    void setInputEnable(bool enable);
    void onUpdateReceiver(int index);
    int getLastIdx() const { return m_lastIndex; }

    void onInputStart() override { m_typing = true; }
    void onInputOver() override { m_typing = false; }
    void onInputText() override;

protected:
    virtual void onSend();
    bool checkWritten() const; // false: it's empty, and a tip says so unless the player is typing
    std::string writtenText() const; // without markup and line breaks

private:
    void addField();
    void onDrop();
    void onClose();

    engine::Ref<ZQCursorTextField> m_field;
    int m_lastIndex = 0;
    bool m_typing = false;
};
