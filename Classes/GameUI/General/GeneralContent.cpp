// Generals, their souls and enemies as icons, awards and the links of texts show them.

#include "GameUI/common/ContentKinds.h"
#include "Model/battlemap.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Pictures.h"

namespace {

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
    addContentKind({ kIconGeneral }, { findGeneral, showAs(kDetailOfGeneral) });
    addContentKind({ kIconSoul }, { findGeneral, showAs(kDetailOfGeneral), showAs(kDetailOfSoul) });
    addContentKind({ kIconNpc }, { findEnemy });
}
