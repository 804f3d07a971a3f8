#pragma once

#include "Framework/Screen.h"

namespace CProto {
struct stFriendDataProto;
}

// Another player's details, which PlayerRow::open has requested from the server. For a friend, there are buttons to
// chat, to write a mail, and to end the friendship. For anyone else, there's a button to send a friend request. The
// other player's formation can always be viewed.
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
