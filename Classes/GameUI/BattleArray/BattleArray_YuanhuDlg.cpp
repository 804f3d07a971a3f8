/*
 * Shows the assist of the column that is being edited and lets the player change it. init takes
 * the column from the BattleArrayManager once, and m_assist then finds the general, draws the
 * portrait and equipment, and opens the lists for changes. refresh redraws everything from the
 * managers' present data, so server messages only need to trigger it. Equipment depends on an
 * unlocked feature, while the skill and the choice of the general don't.
 */
#include "GameUI/BattleArray/BattleArray_YuanhuDlg.h"

#include "GameUI/common/SlotFrame.h"
#include "Model/general.datalist.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// Taps pass true so that the player learns why nothing happens. refresh passes false, since merely
// drawing the slots mustn't bring up a message.
bool mayDressAssists(bool tellWhyNot)
{
    return ButtonManager::Instance()->isOpened(kAssistantsGearFeature, tellWhyNot);
}

}

bool BattleArray_YuanhuDlg::init()
{
    if (!loadScene("publish/Common/UI/bz_yuanhu.ccbi"))
        return false;
    // Has to be set before the first refresh, because m_assist starts with column -1 and looks up
    // its general by column.
    m_assist.column = BattleArrayManager::Instance()->getCurrentChangeManColumIndex();
    BattleArrayManager::Instance()->resetEquipSkillChangeFlag();

    auto onQuickEquip = [this] {
        if (mayDressAssists(true))
            m_assist.wearBest();
    };
    bind({ { "closebtn", &Screen::close }, { "yuanhu_changeman", &BattleArray_YuanhuDlg::onChangeGeneral },
        { "yuanhu_yuanhubtn", &BattleArray_YuanhuDlg::onSkill }, { "yuanhu_imgbtn", &BattleArray_YuanhuDlg::onDetail },
        { "yuanhu_leveladd", [this] { m_assist.openLevelUp(); } }, { "yuanhu_quickEquipBtn", onQuickEquip },
        { "yuanhu_elementBtn", [] { ZQTipManager::Instance()->ShowShuXin(); } } });
    explainAssist(*this);
    // Slots count from 0 but the buttons from 1, so slot 0 belongs to yuanhu_equip1btn.
    for (int slot = 0; slot < kEquipSlots; ++slot)
        bind(format("yuanhu_equip%dbtn", slot + 1), [this, slot] {
            if (mayDressAssists(true))
                m_assist.openEquipment(slot);
        });
    listen({ ZQCMD_SC_USERBAG_SYN, ZQCMD_SC_USERGENERAL_BATTLEARRAY, ZQCMD_SC_USERGENERAL_BATTLEARRAY_CHANGE_RET },
        &Screen::refresh);
    // New general data changes the experience and the bonuses, so only these are redrawn.
    listen({ ZQCMD_SC_USERGENERAL_FULLDATA }, [this] {
        m_assist.showExperience(*scene(), kAssistPortrait);
        showBonuses();
    });
    tellGuideOnEnter();
    return true;
}

void BattleArray_YuanhuDlg::refresh()
{
    m_assist.showPortrait(*scene(), kAssistPortrait);
    showBonuses();
    m_assist.showEquipment(*scene(), "yuanhu_equip%d", !mayDressAssists(false));
    auto* own = GeneralManager::Instance()->getGeneralDataByID(m_assist.generalId());
    // Without an assist, the frame gets skill -1 at level 0.
    SlotFrame::in(*scene(), "yuanhu_skill")
        .showSkill(own ? own->assist_skill().id() : -1, own ? own->assist_skill().level() : 0);
}

void BattleArray_YuanhuDlg::showBonuses()
{
    auto* generals = GeneralManager::Instance();
    auto* own = generals->getGeneralDataByID(m_assist.generalId());
    const int rate = generals->getAssistAdditionRate(own ? own->practice_level() : 0);
    std::array<int64_t, kBaseAttributes> bonuses {};
    // Stops at the shorter of the two lists, and at once if there is no assist, which leaves the
    // bonuses at 0. The product is made in 64 bits and the division rounds down: an attribute of
    // 55 at a rate of 30 gives 1650 / 100 = 16.
    for (int attribute = 0; own && attribute < std::min<int>(own->attr_basic_size(), kBaseAttributes); ++attribute)
        bonuses[size_t(attribute)] = int64_t(own->attr_basic(attribute)) * rate / 100;
    showAssistBonuses(*scene(), own ? std::optional<int>(own->level()) : std::nullopt, rate, bonuses);
    // Copies the visibility of the bonus node, so it has to follow showAssistBonuses to see the
    // state which that call leaves.
    scene()->setChildVisible("yuanhu_tipbtn", node("yuanhu_attplusnode").isVisible());
}

void BattleArray_YuanhuDlg::onChangeGeneral()
{
    close();
    m_assist.pickGeneral();
}

void BattleArray_YuanhuDlg::onDetail()
{
    // An empty place has no general whose details could be shown.
    if (m_assist.generalId() < 0)
        return;
    GeneralManager::Instance()->setGeneralDetailData(m_assist.generalId());
    GeneralManager::Instance()->showMyGeneralDetailView();
}

void BattleArray_YuanhuDlg::onSkill()
{
    auto* own = GeneralManager::Instance()->getGeneralDataByID(m_assist.generalId());
    if (!own)
        return;
    // The bag list is prepared first, so that it is in place when the skill view opens.
    InventoryManager::Instance()->setBagListData({ BagListData::kOwnBag, kAssistSkillCell, kBagSkills });
    SkillManager::Instance()->showMySkillDataView(own->assist_skill().id(), kAssistSkillCell, m_assist.generalId());
}
