/*
 * Maps kinds of icons to the functions that find and open such things. Features fill the map
 * through addContentKind, where a later entry for a kind replaces the earlier one. The other
 * functions search without inserting, so a kind that nobody added finds and opens nothing.
 */
#include "GameUI/common/ContentKinds.h"

#include <map>

static std::map<_eIconTypeIndex, ContentKind>& kinds()
{
    static std::map<_eIconTypeIndex, ContentKind> all;
    return all;
}

_eIconTypeIndex iconOfReward(int rewardType)
{
    // Types 1 to 7 equal their icon's number, but 8 is a skill fragment here and silver among the
    // icons, so a plain cast wouldn't do.
    switch (rewardType) {
    case 8: return kIconSkillFragment;
    case 9: return kIconPet;
    case 10: return kIconPetSoul;
    default: return rewardType > 0 && rewardType < 8 ? _eIconTypeIndex(rewardType) : kIconNothing;
    }
}

void addContentKind(std::initializer_list<_eIconTypeIndex> added, const ContentKind& kind)
{
    for (auto index : added)
        kinds()[index] = kind;
}

std::optional<Content> findContent(_eIconTypeIndex kind, int id)
{
    auto known = kinds().find(kind);
    return known != kinds().end() && known->second.find ? known->second.find(id) : std::nullopt;
}

void openContent(_eIconTypeIndex kind, int id)
{
    auto known = kinds().find(kind);
    if (known != kinds().end() && known->second.open)
        known->second.open(id);
}

void openLinkedContent(_eIconTypeIndex kind, int id)
{
    auto known = kinds().find(kind);
    if (known != kinds().end() && known->second.openLinked)
        known->second.openLinked(id);
    else
        openContent(kind, id);
}
