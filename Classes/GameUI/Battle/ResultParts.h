#pragma once

#include "engine/base/callback.h"
#include "ModelManager/campaign/ResultManager.h"

#include <string>

class ResultDropItem;
class ZQCCBNode;

// What several of the screens after a battle have in common.

std::string gradeWord(int resultFlag); // empty if the flag isn't a grade
const char* resultMusic(); // depends on the feature to which the battle belongs

// Shows in "grp_hy" how much silver the player's membership has added. If it has added any, the silver's label gets
// another colour, too.
void showMemberBonus(ZQCCBNode& file, const std::string& silverLabel);

// The animations of these two functions take half a second.
void rollNumber(ZQCCBNode& file, const std::string& label, int to);
void rollExperience(ZQCCBNode& file, const std::string& bar, const CProto::LevelUpRelated& progress,
    const engine::Callback<void()>& onLevelUp);

bool showDrop(ResultDropItem* icon, const CProto::DropItem* drop); // returns false if there's nothing to show
