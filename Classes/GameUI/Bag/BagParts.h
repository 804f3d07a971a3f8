#pragma once

#include "ModelManager/things/InventoryManager.h"

class ZQCCBNode;
namespace equip {
class equipinfo;
}
namespace skill {
class skillinfo;
}

// What the bag and its sale have in common.
namespace BagParts {

inline constexpr const char* kFrameFile = "publish/Common/UI/liebiao_bg_dj.ccbi";
inline constexpr const char* kPieceRowFile = "publish/Common/UI/liebiao_zhuangbei_list.ccbi";
inline constexpr float kRowWidth = 606, kRowHeight = 140;

// For the frame around the list
const std::string& nameOf(BAGITEMTYPE kind);
void showMoney(ZQCCBNode& frame);
void showCount(ZQCCBNode& frame, BAGITEMTYPE kind, int rows);

// For rows. Each shows the picture, the name, and whatever else all rows of its kind have.
void showPiece(ZQCCBNode& row, const inventory::inventoryitem& piece, const equip::equipinfo& info);
void showStack(ZQCCBNode& row, const inventory::inventoryitem& stack, const item::iteminfo& info);
void showSkill(ZQCCBNode& row, const skill::skillinfo& info, const std::string& elementSprite);

void showLevel(ZQCCBNode& row, int level); // across the picture; hidden below 1
void showFact(ZQCCBNode& row, const std::string& label, const std::string& text); // shrunk to fit
int64_t secondsLeft(const item::iteminfo& info); // until it expires

}
