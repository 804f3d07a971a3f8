#pragma once

#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/GuideManager.h"

// What the screens of a meeting keep asking.
namespace Courting {

inline constexpr int kJealousyGuide = 31, kDateGuide = 32;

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
    return guide == 20 || guide == 21;
}

}
