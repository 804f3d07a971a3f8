#pragma once

#include <cstdint>
#include <string>

class ZQCCBNode;

// Shows another player in a row of a list: portrait, name, VIP level, level, power and membership. In scene files, the
// style "row.player" creates the members for this.
//
//     PlayerRow::show(*scene(), { member.guid, member.name, member.avatar, member.level, member.vip, member.power });
//     bind("btn_head", [guid = member.guid] { PlayerRow::open(guid); });
namespace PlayerRow {

struct Player {
    uint64_t guid = 0;
    std::string name;
    int avatar = -2; // a general's id, -1 for the heroine or -2 for the hero
    int level = 0;
    int vip = 0;
    int64_t power = -1; // hidden if negative
};

// The names of the members in the row's scene file. The defaults fit files that use the style "row.player". An empty
// name means that the file has no such member.
struct Members {
    // `level` can be a Label or a BitmapLabel.
    std::string head = "headimg", name = "name", vip = "vip", level = "labelLv";
    // `power` is the number, `powerGroup` the node that is hidden if the power isn't known.
    std::string power = "zhanli", powerGroup = "zhanliNode";
    std::string membership = "huiyuanIcon";
    std::string friendMark = "sprite_friend"; // visible if the player is a friend
    float nameWidth = 200; // a longer name is drawn smaller, and is cut if it's still too long
};

void show(ZQCCBNode& row, const Player& player, const Members& members = {});
// Opens the player's own profile at once. Another player's profile is first requested from the server.
void open(uint64_t guid);

// These two functions are for scene files that show only the VIP emblem or the membership.
void showVip(ZQCCBNode& file, const std::string& sprite, int level); // hidden if the level is less than 1
// Shows the player's membership. It's known only for the player themselves and for friends.
void showMembership(ZQCCBNode& file, const std::string& sprite, uint64_t guid);

}
