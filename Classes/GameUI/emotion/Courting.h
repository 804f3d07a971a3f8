#pragma once

#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"

// Queries that all screens of a meeting need.
namespace Courting {

inline EmotionManager& manager()
{
    return *EmotionManager::Instance();
}

inline EmotionAdmireInfo* courted() // the general being met, or null. Invalid after the next sync
{
    return manager().getCurEmotionAdmireInfo();
}

inline bool isFirstVisitGuided() // there's a guide for each sex
{
    int guide = GuideManager::Instance()->showId();
    return guide == kHisFirstVisitGuide || guide == kHerFirstVisitGuide;
}

}
