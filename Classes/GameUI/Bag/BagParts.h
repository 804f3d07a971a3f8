#pragma once

#include "ModelManager/things/InventoryManager.h"

class ZQCCBNode;
namespace equip {
class equipinfo;
}
namespace skill {
class skillinfo;
}

// What the bag and the sale screen have in common.
namespace BagParts {

inline constexpr const char* kFrameFile = "publish/Common/UI/liebiao_bg_dj.ccbi";
inline constexpr const char* kPieceRowFile = "publish/Common/UI/liebiao_zhuangbei_list.ccbi";
inline constexpr float kRowWidth = 606, kRowHeight = 140;

// These functions are for the frame around the list. `nameOf` returns the caption of a tab.
const std::string& nameOf(BAGITEMTYPE kind);
void showMoney(ZQCCBNode& frame);
void showCount(ZQCCBNode& frame, BAGITEMTYPE kind, int rows);

// These functions are for the rows of the list. They fill in only what a row shows both in the bag and on the sale
// screen, such as the picture and the name.
void showPiece(ZQCCBNode& row, const inventory::inventoryitem& piece, const equip::equipinfo& info);
void showStack(ZQCCBNode& row, const inventory::inventoryitem& stack, const item::iteminfo& info);
void showSkill(ZQCCBNode& row, const skill::skillinfo& info, const std::string& elementSprite);

void showLevel(ZQCCBNode& row, int level); // drawn over the picture; hidden if less than 1
void showFact(ZQCCBNode& row, const std::string& label, const std::string& text); // shrinks the text to fit
int64_t secondsLeft(const item::iteminfo& info); // until the item expires

}
