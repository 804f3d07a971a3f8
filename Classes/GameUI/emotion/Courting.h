#pragma once

#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"

// What all screens of a meeting with a general need.
namespace Courting {

inline EmotionManager& manager()
{
    return *EmotionManager::Instance();
}

// The general whom the player is meeting, or null. The pointer is invalid after the server's next update.
inline EmotionAdmireInfo* courted()
{
    return manager().getCurEmotionAdmireInfo();
}

// Returns whether the guide for the first visit is running. The hero has a different guide than the heroine.
inline bool isFirstVisitGuided()
{
    int guide = GuideManager::Instance()->showId();
    return guide == kHisFirstVisitGuide || guide == kHerFirstVisitGuide;
}

}
