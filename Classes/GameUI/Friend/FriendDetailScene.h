#pragma once

#include "Framework/Screen.h"

namespace CProto {
struct stFriendDataProto;
}

// Another player's details, which PlayerRow::open has requested from the server. The player can open a chat with a
// friend, write them a mail or remove them from the friends list. Other players can be asked to become friends. The
// formation can be viewed in both cases.
class FriendDetailScene : public Screen {
public:
    bool init() override;
    void refresh() override; // updates only the buttons

private:
    void showCommonInfo(const CProto::stFriendDataProto& player);
    void showLeague();
    void showMembership();
    void showZhenxingInfo(const CProto::stFriendDataProto& player);

    void onChat();
    void onMail();
    void onDelete();
    void onMembership();
    void onOperation();

    uint64_t m_guid = 0;
    std::string m_name;
};
