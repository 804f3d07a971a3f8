/*
 * Keeps what the server has sent about one viewed player, in a shape that screens can read without
 * checking lengths. Details and league are stored by one call and the formation by another, so
 * either can be present without the other. Records are copied and padded on the way in, and the
 * getters then hand out pointers to these copies. Releasing the data makes those getters return
 * null again.
 */
#include "ModelManager/people/ViewedPlayer.h"

#include "ModelManager/Lookup.h"

using namespace CProto;

namespace {

constexpr int kSlots = 5, kEquipmentPlaces = 4, kAttributes = 5, kPetSkills = 4;

// Makes the list exactly `size` entries long. A longer list is cut, and a shorter one is filled up with copies of
// `nothing`.
template <class T>
void fit(List<T>& list, int size, const T& nothing = {})
{
    while (list.size() < size)
        list.push_back(nothing);
    list.setsize(size);
}

void fit(stBattleArrayGeneralBasic& slot)
{
    // Without an assistant, whatever was sent for one is discarded, so that the steps below fill
    // both lists with empty entries.
    if (slot.assist_id < 0) {
        slot.assist_equips.clear();
        slot.assist_bonuses.clear();
    }
    for (auto* equipment : { &slot.equips, &slot.assist_equips })
        fit(*equipment, kEquipmentPlaces, { .equip_id = -1 });
    for (auto* values : { &slot.attributes, &slot.assist_bonuses })
        fit(*values, kAttributes);
}

stBattleArrayGeneralBasic emptySlot(int number)
{
    stBattleArrayGeneralBasic slot;
    slot.slot = uint8_t(number);
    slot.general_id = -1;
    slot.second_skill = -1;
    slot.assist_id = -2;
    return slot;
}

}

stFriendDataProto ViewedPlayer::keptCopy(const stFriendDataProto& player)
{
    auto copy = player;
    // This writes past the list's end but within its fixed storage, so the list's size still tells
    // how many generals were sent. With three generals, places 3 and 4 get -1.
    std::fill(copy.generals.end(), copy.generals.begin() + copy.generals.capacity, stFriendGeneral { -1, -1 });
    return copy;
}

void ViewedPlayer::setPlayerDetailData(const stFriendDataProto& player, const stBasicLeagueProto& league)
{
    m_player = keptCopy(player);
    m_league = league;
}

void ViewedPlayer::setPlayerBuzhenData(const stBasicArrayProto& formation)
{
    auto kept = formation;
    kept.slots.clear();
    for (int number = 0; number < kSlots; ++number)
        kept.slots.push_back(emptySlot(number));
    // Slots are placed by their own number, not by their order in the message, and numbers outside
    // the formation are skipped. For a slot without a general, only the negative id is taken over.
    for (auto& sent : formation.slots) {
        auto* slot = atIndex(kept.slots, sent.slot);
        if (slot && sent.general_id < 0)
            slot->general_id = sent.general_id;
        else if (slot)
            *slot = sent;
    }
    for (auto& slot : kept.slots)
        fit(slot);

    // The count must be read before `fit` pads the list: with two skills sent, this is 2, while
    // the list then has four entries.
    m_petSkills = kept.pet.skills.size();
    fit(kept.pet.attributes, kAttributes);
    fit(kept.pet.skills, kPetSkills, { .id = -1, .level = 1 });
    m_formation = std::move(kept);
}

void ViewedPlayer::releaseViewedPlayer()
{
    m_player.reset();
    m_league.reset();
    m_formation.reset();
}
