#pragma once

#include "engine/base/callback.h"
#include "ModelManager/campaign/ResultManager.h"

#include <string>

class ResultDropItem;
class ZQCCBNode;

// What several of the screens after a battle show.

std::string gradeWord(int resultFlag); // empty for a flag that is no grade
const char* resultMusic(); // the music of the feature that the battle belongs to

// Shows in "grp_hy" what a membership has added to the silver, and changes the colour of the silver's label with it.
void showMemberBonus(ZQCCBNode& file, const std::string& silverLabel);

// Both take half a second.
void rollNumber(ZQCCBNode& file, const std::string& label, int to);
void rollExperience(ZQCCBNode& file, const std::string& bar, const CProto::LevelUpRelated& progress,
    const engine::Callback<void()>& onLevelUp);

bool showDrop(ResultDropItem* icon, const CProto::DropItem* drop); // false: there's nothing to show
