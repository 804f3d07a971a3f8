#pragma once

#include "Framework/SceneOwner.h"

namespace CProto {
struct stFriendDataProto;
}

// A row of the friends screen, for any of its four lists. Row 0 is at the bottom.
class FriendCell : public SceneCell {
public:
    bool init() override { return loadScene("publish/Common/UI/liebiao_haoyou_list.ccbi"); }

    void setData_normalCell(int row); // a friend, with buttons to send a present and to spar
    void setData_newCell(int row); // a friend request, with buttons to accept and to ignore it
    void setData_eventCell(int row);
    void setData_presentCell(int row); // a present that can be claimed

    static std::string getDayTime(int64_t time, int64_t now); // for example "Today 9:05"

private:
    bool showOnly(std::string_view group, bool exists);
    void showPlayer(const CProto::stFriendDataProto* player, bool withPower = false); // null for an unknown player
    void showLastOnline(uint64_t guid);
    void showSparring(uint64_t guid);
};
