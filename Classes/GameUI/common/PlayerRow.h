#pragma once

#include <cstdint>
#include <string>

class ZQCCBNode;

// Another player in a list: head, name, VIP level, level, power and membership. The style "row.player" lays them out.
//
//     PlayerRow::show(*scene(), { member.guid, member.name, member.avatar, member.level, member.vip, member.power });
//     bind("btn_head", [guid = member.guid] { PlayerRow::open(guid); });
namespace PlayerRow {

struct Player {
    uint64_t guid = 0;
    std::string name;
    int avatar = -2; // a general, -1 the heroine, -2 the hero
    int level = 0;
    int vip = 0;
    int64_t power = -1; // hidden below 0
};

// The names of the members in the row's file; by default those of the style. Empty: it has no such member.
struct Members {
    std::string head = "headimg", name = "name", vip = "vip", level = "labelLv"; // `level` can be either kind of label
    std::string power = "zhanli", powerGroup = "zhanliNode"; // the number, and what is hidden with it
    std::string membership = "huiyuanIcon";
    std::string friendMark = "sprite_friend"; // shown for those in the list of friends
    float nameWidth = 200; // a longer one is drawn smaller, and at last cut
};

void show(ZQCCBNode& row, const Player& player, const Members& members = {});
void open(uint64_t guid); // the player's own profile; another player's is requested from the server

// Single parts
void showVip(ZQCCBNode& file, const std::string& sprite, int level); // hidden below 1
void showMembership(ZQCCBNode& file, const std::string& sprite, uint64_t guid); // only known for the player and friends

}
