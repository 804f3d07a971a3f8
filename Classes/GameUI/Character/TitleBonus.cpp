/*
 * Turns the two reward slots of a title into display texts, using the TitleManager's static
 * functions for the wording.
 */
#include "GameUI/Character/TitleBonus.h"

#include "Model/title.pb.h"
#include "ModelManager/TitleManager.h"

static std::optional<TitleBonus> titleBonus(int attribute, int value)
{
    // An attribute of -1 marks an empty slot, whereas 0 counts as an attribute.
    if (attribute == -1)
        return {};
    return TitleBonus { TitleManager::getRewardTitleAttString(attribute),
        TitleManager::getRewardTitleValueString(attribute, value) };
}

std::optional<TitleBonus> TitleBonus::first(const title::titleinfo& title)
{
    return titleBonus(title.rewardtype1(), title.rewardvalue1());
}

std::optional<TitleBonus> TitleBonus::second(const title::titleinfo& title)
{
    return titleBonus(title.rewardtype2(), title.rewardvalue2());
}
