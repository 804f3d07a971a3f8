#pragma once

#include "Extensions/ZQCursorTextField.h"
#include "Framework/Screen.h"

// Sends a short mail to a friend, whom the player picks from a list. For a reply, the caller sets the receiver in the
// MailManager before this screen opens, and the player can't choose another receiver. The manager closes the screen
// when the mail has been sent.
class MailSendPanel : public Screen, public ZQCursorTextFieldDelegate {
public:
    bool init() override;
    void onExit() override;

    // Called by the FriendDropList. `index` is the friend's row in that list.
    void setInputEnable(bool enable);
    void onUpdateReceiver(uint64_t guid, int index);
    uint64_t getReceiver() const { return m_receiver; } // 0 if none is chosen
    int getLastIdx() const { return m_lastIndex; }

    void onInputStart() override { m_typing = true; }
    void onInputOver() override { m_typing = false; }
    void onInputText() override;

protected:
    virtual void onSend();
    bool checkWritten() const; // if the text is empty, returns false, and shows a tip unless the player is typing
    std::string writtenText() const; // the text without markup and line breaks

private:
    void addField();
    void onDrop();
    void onClose();

    engine::Ref<ZQCursorTextField> m_field;
    uint64_t m_receiver = 0;
    int m_lastIndex = 0;
    bool m_typing = false;
};
