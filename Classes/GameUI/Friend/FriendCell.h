#pragma once

#include "Framework/SceneOwner.h"

namespace CProto {
struct stFriendDataProto;
}

// A row of the friends screen, in any of its four lists. Rows count from the bottom.
class FriendCell : public SceneCell {
public:
    bool init() override { return loadScene("publish/Common/UI/liebiao_haoyou_list.ccbi"); }

    void setData_normalCell(int row); // a friend: give a present, or spar
    void setData_newCell(int row); // a request: accept or ignore it
    void setData_eventCell(int row);
    void setData_presentCell(int row); // a present to claim

    static std::string getDayTime(int64_t time, int64_t now); // "Today 9:05"

private:
    bool showOnly(std::string_view group, bool exists);
    void showPlayer(const CProto::stFriendDataProto* player, bool withPower = false); // null: an unknown player
    void showLastOnline(uint64_t guid);
    void showSparring(uint64_t guid);
};
