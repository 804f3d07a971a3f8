#pragma once

#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"

// What the screens of a meeting keep asking.
namespace Courting {

inline EmotionManager& manager()
{
    return *EmotionManager::Instance();
}

inline EmotionAdmireInfo* courted() // who is being met, or null. It moves with the next sync
{
    return manager().getCurEmotionAdmireInfo();
}

inline bool isFirstVisitGuided() // there's a guide for each sex
{
    int guide = GuideManager::Instance()->showId();
    return guide == kHisFirstVisitGuide || guide == kHerFirstVisitGuide;
}

}
