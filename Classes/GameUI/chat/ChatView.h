#pragma once

#include "engine/ui/edit_box.h"
#include "Framework/Screen.h"
#include "Framework/TabStrip.h"
#include "ModelManager/people/ChatManager.h"

// The chat, with four channels and a line to type into. While it's on top, it asks the server for new messages every
// few seconds. The player's own messages appear when the server sends them back. The ChatManager stores all messages.
class ChatView : public Screen, public ChatListener, public engine::EditBoxDelegate {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void onForGround() override;

    void updateTagNum() override;
    void onPrivateChat() override;

    void editBoxEditingDidBegin(engine::EditBox*) override;
    void editBoxTextChanged(engine::EditBox*, const std::string& text) override;
    void editBoxReturn(engine::EditBox*) override;
    void editBoxEditingDidEnd(engine::EditBox*) override;

private:
    bool isOnTop() const;
    void onSelectTag(int tab);
    void updateRequestWorldChat(float);

    // Laying out a message takes time. So the waiting messages are shown in eight batches, one per second.
    void startGradualParseChat();
    void onGradualParseChat(float = 0);
    void showNewestLines();

    engine::EditBox& input() const { return node<engine::EditBox>("input"); }
    void resetInput();
    bool checkPartner(); // returns false and shows a tip if the private channel has no partner yet
    void onClickSend();
    void releaseButtonBar(float = 0);

    TabStrip m_tabs;
    int m_batch = 1;
    bool m_tooLong = false; // the text has exceeded the limit at some time since typing began
};
