/*
 * Translates the type numbers that different features use into one set of kinds. The same number
 * can mean different things: 8 is a skill fragment in drop, silver in reward and a skill in mail.
 * Each function therefore has its own table, which numbered searches, and a caller must pick the
 * function that matches the source of its data. A type that isn't in the table gives kIconNothing.
 */
#include "ModelManager/things/ThingLookup.h"

#include <algorithm>

namespace {

// A marker for the tables only: numbered replaces it with a real kind before it returns.
constexpr auto kItemOrEquipment = _eIconTypeIndex(-1); // the id decides which of the two it is

using Numbering = std::initializer_list<std::pair<int, _eIconTypeIndex>>;

// Returns the thing with this id. `kinds` says which kind of thing each type stands for. Ids of equipment start at
// 1,000,000, and ids of items at 4,000,000. In both ranges, only the first `ids` ids are valid.
Thing numbered(int type, int id, Numbering kinds, int ids = 999'999)
{
    auto* row = std::ranges::find(kinds, type, &Numbering::value_type::first);
    auto kind = row == kinds.end() ? kIconNothing : row->second;
    // Ids of the other kinds are passed on unchecked, even when the type is unknown.
    if (kind != kItemOrEquipment)
        return { kind, id };
    // With the default count, the last valid id of equipment is 1,999,998. An id between the
    // ranges, such as 2,500,000, ends up below as an item with id -1.
    if (id >= 1'000'000 && id < 1'000'000 + ids)
        return { kIconEquipment, id };
    return { kIconItem, id >= 4'000'000 && id < 4'000'000 + ids ? id : -1 }; // -1, because no item has this id
}

}

Thing ThingLookup::drop(int type, int id)
{
    return numbered(type, id,
        { { 1, kIconGeneral }, { 2, kIconSoul }, { 3, kItemOrEquipment }, { 4, kIconEquipment }, { 5, kIconSkill },
            { 6, kIconChest }, { 7, kIconGift }, { 8, kIconSkillFragment }, { 9, kIconPet }, { 10, kIconPetSoul },
            { 20, kIconSilver }, { 21, kIconGold } });
}

// Pets and their souls are 17 and 18 here, but 9 and 10 in drop.
Thing ThingLookup::stageAward(int type, int id)
{
    return numbered(type, id,
        { { 1, kIconGeneral }, { 2, kIconSoul }, { 3, kItemOrEquipment }, { 4, kIconEquipment }, { 5, kIconSkill },
            { 7, kIconGift }, { 8, kIconSkillFragment }, { 17, kIconPet }, { 18, kIconPetSoul } });
}

Thing ThingLookup::reward(int type, int id)
{
    // Type 3 is plainly an item here, so its id isn't checked against the ranges.
    return numbered(type, id,
        { { 1, kIconGeneral }, { 2, kIconSoul }, { 3, kIconItem }, { 4, kIconEquipment }, { 5, kIconSkill },
            { 6, kIconOtherItem }, { 7, kIconGift }, { 8, kIconSilver }, { 9, kIconGold }, { 17, kIconPet },
            { 18, kIconPetSoul } });
}

Thing ThingLookup::usedUp(int type, int id)
{
    // This table must be searched before that of drop, which gives 8 and 9 other meanings. Type 9
    // is gold here, though drop would make it a pet. Type 10 isn't listed, so it falls through to
    // drop and becomes a pet soul.
    auto own = numbered(type, id,
        { { 8, kIconSilver }, { 9, kIconGold }, { 13, kIconSkillFragment }, { 17, kIconPet }, { 18, kIconPetSoul } });
    return own.kind != kIconNothing ? own : drop(type, id);
}

Thing ThingLookup::mail(int type, int id)
{
    // Types 3 and 9 both stand for a general.
    return numbered(type, id,
        { { 0, kIconExperience }, { 1, kIconSilver }, { 2, kItemOrEquipment }, { 3, kIconGeneral }, { 5, kIconEnergy },
            { 6, kIconSpirit }, { 7, kIconAffection }, { 8, kIconSkill }, { 9, kIconGeneral }, { 10, kIconGift },
            { 12, kIconChest }, { 17, kIconGold } });
}

Thing ThingLookup::exchange(int type, int id)
{
    return numbered(type, id,
        { { 2, kItemOrEquipment }, { 3, kIconSoul }, { 8, kIconSkill }, { 9, kIconGeneral }, { 10, kIconGift },
            { 11, kIconSkillFragment }, { 12, kItemOrEquipment } });
}

Thing ThingLookup::scoreOffer(int type, int id)
{
    auto things = id > 4'000'000 ? kIconItem : kIconEquipment;
    // The kind is settled before the table is built, because the rows for 2 and 12 both use it.
    // For other types it has no effect. As these rows hold a real kind, numbered doesn't check the
    // range of the id.
    if (Thing { things, id }.mark() == Thing::kFragment) // only icons of the kind kIconFragment are marked as fragments
        things = kIconFragment;
    return numbered(
        type, id, { { 2, things }, { 3, kIconSoul }, { 8, kIconSkill }, { 9, kIconGeneral }, { 12, things } });
}

Thing ThingLookup::mysticOffer(int type, int id)
{
    // The larger count also admits the last id of each range, 1,999,999 and 4,999,999, which the
    // other tables turn into an item with id -1.
    return numbered(
        type, id, { { 0, kItemOrEquipment }, { 1, kIconSoul }, { 2, kIconSkill }, { 3, kIconGeneral } }, 1'000'000);
}

Thing ThingLookup::towerChest(int type, int id)
{
    // Types start at 0 here, and items and equipment have separate types, so the id doesn't decide
    // between them.
    return numbered(type, id,
        { { 0, kIconItem }, { 1, kIconEquipment }, { 2, kIconGeneral }, { 3, kIconSkill }, { 4, kIconGeneral },
            { 5, kIconGift }, { 6, kIconSkillFragment } });
}

Thing ThingLookup::recall(int type, int id)
{
    // Silver and gold are numbered as in reward, but 6 is a chest as in drop. Types 7 and 15 both
    // stand for a gift.
    return numbered(type, id,
        { { 1, kIconGeneral }, { 2, kIconSoul }, { 3, kIconItem }, { 4, kIconEquipment }, { 5, kIconSkill },
            { 6, kIconChest }, { 7, kIconGift }, { 8, kIconSilver }, { 9, kIconGold }, { 15, kIconGift } });
}
