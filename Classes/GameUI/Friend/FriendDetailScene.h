#pragma once

#include "Framework/Screen.h"

namespace CProto {
struct stFriendDataProto;
}

// Another player, as the server has just described him (PlayerRow::open asks for that). A friend can be talked to,
// written to and removed, anybody else asked to become one; the formation of either can be looked at.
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
