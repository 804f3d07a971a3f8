#pragma once

#include "Extensions/ZQCursorTextField.h"
#include "Framework/Screen.h"

// A short letter to a friend, whom the player picks from a list. Who answers a mail sets the MailManager's send guid
// before opening this, and the receiver is fixed. The manager closes it when the letter has gone off.
class MailSendPanel : public Screen, public ZQCursorTextFieldDelegate {
public:
    bool init() override;
    void onExit() override;

    // For the list of friends
    void setInputEnable(bool enable);
    void onUpdateReceiver(int index);
    int getLastIdx() const { return m_lastIndex; }

    void onInputStart() override { m_typing = true; }
    void onInputOver() override { m_typing = false; }
    void onInputText() override;

protected:
    virtual void onSend();
    bool checkWritten() const; // false: nothing yet, and a tip says so unless the player is at it
    std::string writtenText() const; // without markup and line breaks

private:
    void addField();
    void onDrop();
    void onClose();

    engine::Ref<ZQCursorTextField> m_field;
    int m_lastIndex = 0;
    bool m_typing = false;
};
