/*
 * Draws one column of the formation as a card, with its general, equipment, two skills and
 * assistant, and answers the card's buttons. show sets the column and fills the parts from the
 * managers, so it has to run again for a change in their data to appear. The handlers keep nothing
 * from the last drawing but the column and look up what they need afresh. A negative id means that
 * nobody stands in a place, and kAssistLocked that an assistant's place isn't open yet.
 */
#include "GameUI/BattleArray/BattleArrayInfo_BigShowCell.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/GeneralActions.h"
#include "GameUI/common/SlotFrame.h"
#include "Model/battleArray.pb.h"
#include "Model/battlemap.pb.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/GeneralRequests.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"

using namespace engine;

namespace {

int wornSkillIndex(int column)
{
    // A column without a record gives -1, which onWornSkill treats as an empty cell.
    auto* record = BattleArrayManager::Instance()->getNewBattleGeneral(column);
    return record ? record->equip_skill() : -1;
}

std::string emptyAssistCaption(bool placeOpen)
{
    auto* features = ButtonManager::Instance();
    if (placeOpen)
        return StringManager::GetString(kTextAddAssistant);
    const int level = features->getFuncOpenLevel(kAssistantsFeature);
    // A level is named only while the feature is closed and its level is above 0. If the feature
    // is open and just this place is locked, naming a level would mislead.
    if (features->isOpened(kAssistantsFeature) || level <= 0)
        return StringManager::GetString(kTextLocked);
    return format(StringManager::GetString(kTextAssistFromLevel), level);
}

}

bool BattleArrayInfo_BigShowCell::init()
{
    using Card = BattleArrayInfo_BigShowCell;
    if (!loadScene("publish/Common/UI/bz_szkp.ccbi"))
        return false;
    bind({ { "generalTouchBtn", &Card::onGeneral }, { "yuanhurenbtn", &Card::onAssist },
        { "skill1btn", &Card::onOwnSkill }, { "skill2btn", &Card::onWornSkill },
        { "quickEquipBtn", &Card::onQuickEquip }, { "g_xiulianBtn", &Card::onPractise },
        { "general_addEvent", [this] { general().openLevelUp(); } } });
    // The scene counts from 1, so slot 0 belongs to equip1btn. Each button keeps its own copy of
    // slot, since the loop's variable is gone by the time of a press.
    for (int slot = 0; slot < kEquipSlots; ++slot)
        bind(format("equip%dbtn", slot + 1), [this, slot] { general().openEquipment(slot); });
    return true;
}

void BattleArrayInfo_BigShowCell::show(int column)
{
    // Has to be set first, since showSkills reads it in this same pass.
    m_column = column;
    showGeneral();
    general().showEquipment(*scene(), "equip%d");
    showSkills();
    showAssist();
}

void BattleArrayInfo_BigShowCell::showGeneral()
{
    auto* generals = GeneralManager::Instance();
    const int id = general().generalId();
    auto* own = generals->getGeneralDataByID(id);
    general().showPortrait(*scene(), kCardPortrait);
    scene()->setLableTTF("generalZhanli", own ? own->combat_power() : 0);
    scene()->setChildVisible("empty_hint", id < 0);
    scene()->setChildVisible("quickEquipBtn", id >= 0);
    scene()->setChildVisible("att_subNode", id >= 0);
    scene()->setChildVisible("btn_cornernotice", id >= 0 && general().couldWearBetter());
    scene()->setChildVisible("xiuliannotice", id >= 0 && generals->canGeneralPractise(id));
    // The hint needs a general still at level 1 and a player at level 6 or above.
    scene()->setChildVisible("addlvBling", own && own->level() == 1 && Character::Instance()->getLevel() > 5);
}

void BattleArrayInfo_BigShowCell::showSkills()
{
    auto showIn = [this](const char* holder, const skill::skilldata* skill) -> SlotFrame& {
        return SlotFrame::in(*scene(), holder).showSkill(skill ? skill->id() : -1, skill ? skill->level() : 0);
    };
    auto* own = GeneralManager::Instance()->getGeneralDataByID(general().generalId());
    showIn("skill1", own ? &own->default_skill() : nullptr);
    auto* worn = SkillManager::Instance()->getSkillDataByDynamicIndex(wornSkillIndex(m_column));
    // A skill is marked as new only if one is worn, m_skillChanged is set and this card's general
    // is the one being changed, so the other cards stay unmarked.
    showIn("skill2", worn).setNew(worn && BattleArrayManager::Instance()->m_skillChanged && general().isBeingChanged());
}

void BattleArrayInfo_BigShowCell::showAssist()
{
    const int id = assist().generalId();
    auto* own = GeneralManager::Instance()->getGeneralDataByID(id);
    // info is looked up only if own is set, so testing info below also covers own->level(). If
    // either is missing, the place is drawn like an empty one.
    auto* info = own ? GeneralManager::Instance()->getGeneralInfoByID(id) : nullptr;
    SlotFrame::in(*scene(), "yuanhuImg")
        .showGeneral(info ? id : -1, info ? own->level() : 0)
        .setLocked(id == kAssistLocked);
    scene()->setLableTTF("yuanhuname", info ? info->name() : emptyAssistCaption(id != kAssistLocked));
    scene()->fitChildWidth("yuanhuname", 156);
}

void BattleArrayInfo_BigShowCell::onGeneral()
{
    const int id = general().generalId();
    if (id < 0)
        return general().pickGeneral();
    general().beginChange();
    GeneralActions::choose(id, kDetailOfGeneral, kDetailFromFormation);
    GeneralManager::Instance()->showMyGeneralDetailView();
}

// A locked place is checked before a missing general, so the offer to open it appears even in a
// column without a general. An assistant can be picked only once a general stands there.
void BattleArrayInfo_BigShowCell::onAssist()
{
    const int id = assist().generalId();
    if (id >= 0) {
        BattleArrayManager::Instance()->setCurrentChangeManColumIndex(m_column);
        CGame::Instance()->ShowPopup(kAssistView);
    } else if (id == kAssistLocked) {
        offerToOpenAssist();
    } else if (general().generalId() < 0) {
        tip(kTextPlaceIsEmpty);
    } else {
        assist().pickGeneral();
    }
}

void BattleArrayInfo_BigShowCell::offerToOpenAssist() const
{
    if (!ButtonManager::Instance()->isOpened(kAssistantsFeature, true))
        return;
    auto* price = BattleMapManager::Instance()->getAssisInfoByIndex(m_column);
    auto* item = price ? ItemManager::Instance()->getItemInfo(int(price->item_id())) : nullptr;
    if (!item)
        return;
    const int needed = int(price->item_num());
    const int owned = InventoryManager::Instance()->getItemTotalOverlap(int(price->item_id()));
    // The button is pressed after this method has returned, so it keeps a copy of the column and
    // not a pointer to the card.
    const DialogButton open { kTextOk, [column = m_column] { DataPacketFactory::SendUpdateUnlockYunhuPos(column); } };
    const DialogButton getMore { kTextGetMore,
        [] { CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kRewardsView); } };
    withView<Screen>(kFormationView, [&](Screen& screen) {
        // Both texts get the same three values. If 5 are needed and 3 owned,
        // kTextAssistPlaceTooDear appears and the left button leads to the rewards; with 5 owned,
        // that button sends the request to open the place.
        screen.ask(
            { .text = format(StringManager::GetString(owned >= needed ? kTextOpenAssistPlace : kTextAssistPlaceTooDear),
                  needed, owned, item->name()),
                .left = owned >= needed ? open : getMore,
                .right = { kTextCancel } });
    });
}

void BattleArrayInfo_BigShowCell::onOwnSkill()
{
    const int id = general().generalId();
    auto* own = GeneralManager::Instance()->getGeneralDataByID(id);
    if (!own)
        return;
    InventoryManager::Instance()->setBagListData({ BagListData::kOwnBag, kBornSkillCell, kBagSkills });
    // The general's own skill is passed by its id, together with the general; onWornSkill passes a
    // dynamic index instead.
    SkillManager::Instance()->showMySkillDataView(own->default_skill().id(), kBornSkillCell, id);
}

void BattleArrayInfo_BigShowCell::onWornSkill()
{
    if (general().generalId() < 0)
        return;
    general().beginChange();
    const int index = wornSkillIndex(m_column);
    // An index without a skill behind it ends here, before the bag's list data is touched, while
    // -1 goes on to open the bag.
    if (index != -1 && !SkillManager::Instance()->getSkillDataByDynamicIndex(index))
        return;
    InventoryManager::Instance()->setBagListData({ BagListData::kPickSkill, kWornSkillCell, kBagSkills });
    if (index == -1)
        CGame::Instance()->ShowPopup(kBagView);
    else
        SkillManager::Instance()->showMySkillDataView(index, kWornSkillCell);
}

void BattleArrayInfo_BigShowCell::onQuickEquip()
{
    // Hidden right away, without waiting for the new equipment; the next show() decides afresh
    // with couldWearBetter.
    scene()->setChildVisible("btn_cornernotice", false);
    general().wearBest();
}

void BattleArrayInfo_BigShowCell::onPractise()
{
    const int id = general().generalId();
    if (!GeneralActions::mayPractise(id))
        return;
    GeneralActions::choose(id, kDetailOfGeneral, kDetailFromFormation);
    CGame::Instance()->ShowPopup(kPracticeView);
}
