#pragma once

#include "Framework/Screen.h"

namespace CProto {
struct stFriendDataProto;
}

// Another player's details, as the server has just sent them (PlayerRow::open requests them). From here the player can
// chat with a friend, write to them and remove them, or ask anyone else to become a friend, and view the formation of
// either.
class FriendDetailScene : public Screen {
public:
    bool init() override;
    void refresh() override; // the buttons; the rest stays as it was at the opening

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
