// Registers how icons, rewards and links show enemies, generals and generals' souls.

#include "Model/battlemap.pb.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ContentKinds.h"

namespace {

// Also serves souls, which are shown with their general's name and face.
std::optional<Content> findGeneral(int id)
{
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(id);
    return info ? std::optional(Content { info->name(), generals->getFaceFullPath(id) }) : std::nullopt;
}

std::optional<Content> findEnemy(int id)
{
    auto* npc = BattleMapManager::Instance()->getNpcInfoByIndex(id);
    return npc ? std::optional(Content { npc->name(), Pictures::card(npc->faceid()) }) : std::nullopt;
}

// The player either owns a general or doesn't, so the count is 1 or 0.
int64_t countGenerals(int id)
{
    return GeneralManager::Instance()->getGeneralDataByID(id) ? 1 : 0;
}

int64_t countSouls(int id)
{
    auto* souls = GeneralManager::Instance()->getSoulDataByIndex(id);
    return souls ? souls->count() : 0;
}

// Returns a handler that remembers the type and receives the id later. The data must be set before
// the view opens, because GeneralDetail::init() reads it from the manager.
auto showAs(generalDetailType type)
{
    return [type](int id) {
        GeneralManager::Instance()->setGeneralDetailData(id, type);
        GeneralManager::Instance()->showGeneralOriginDetailView();
    };
}

}

void addGeneralContent()
{
    addContentKind({ kIconGeneral }, { .find = findGeneral, .open = showAs(kDetailOfGeneral), .owned = countGenerals });
    // Souls have two openers, one for the general and one for the souls themselves. Enemies,
    // below, get neither an opener nor a count.
    addContentKind({ kIconSoul }, { findGeneral, showAs(kDetailOfGeneral), showAs(kDetailOfSoul), countSouls });
    addContentKind({ kIconNpc }, { findEnemy });
}
