#include "GameUI/BattleArray/BattleArray_YuanhuDlg.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Explanation.h"
#include "GameUI/common/SlotFrame.h"
#include "Model/general.datalist.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"

using namespace engine;

namespace {

constexpr int kDressingFeature = 29;
constexpr PortraitMembers kAssistPortrait { "yuanhuPinzhiNode", "yuanhu_name", "classlvNode", "pingjiLv",
    "yuanhu_xiulianLevel", "yuanhu_lv", "yuanhu_expbar", "y_expValue" };

// In the order of a general's attributes
constexpr struct {
    const char* label;
    int name;
} kAssistBonuses[] = { { "yuanhu_tiplus", 47 }, { "yuanhu_attackplus", 45 }, { "yuanhu_defenceplus", 46 },
    { "yuanhu_lingplus", 48 }, { "yuanhu_speedplus", 49 } };

bool mayDressAssists(bool tellWhyNot)
{
    return ButtonManager::Instance()->isOpened(kDressingFeature, tellWhyNot);
}

}

bool BattleArray_YuanhuDlg::init()
{
    if (!loadScene("publish/Common/UI/bz_yuanhu.ccbi"))
        return false;
    m_assist.column = BattleArrayManager::Instance()->getCurrentChangeManColumIndex();
    BattleArrayManager::Instance()->resetEquipSkillChangeFlag();

    auto onQuickEquip = [this] {
        if (mayDressAssists(true))
            m_assist.wearBest();
    };
    bind({ { "closebtn", &Screen::close }, { "yuanhu_changeman", &BattleArray_YuanhuDlg::onChangeGeneral },
        { "yuanhu_yuanhubtn", &BattleArray_YuanhuDlg::onSkill }, { "yuanhu_imgbtn", &BattleArray_YuanhuDlg::onDetail },
        { "yuanhu_leveladd", [this] { m_assist.openLevelUp(); } }, { "yuanhu_quickEquipBtn", onQuickEquip },
        { "yuanhu_elementBtn", [] { ZQTipManager::Instance()->ShowShuXin(); } },
        { "yuanhu_tipbtn", explanation(752, { 243.2f, 480 }), kTouchDown },
        { "yuanhu_tipbtn", closeExplanation, kTouchUp },
        { "yuanhujiTip", explanation(753, { 320, 691.2f }), kTouchDown },
        { "yuanhujiTip", closeExplanation, kTouchUp } });
    for (int slot = 0; slot < kEquipSlots; ++slot)
        bind(format("yuanhu_equip%dbtn", slot + 1), [this, slot] {
            if (mayDressAssists(true))
                m_assist.openEquipment(slot);
        });
    listen({ 301, 603, 606 }, &BattleArray_YuanhuDlg::onChanged);
    listen({ 600 }, [this] {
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
    SlotFrame::in(*scene(), "yuanhu_skill")
        .showSkill(own ? own->assist_skill().id() : -1, own ? own->assist_skill().level() : 0);
}

void BattleArray_YuanhuDlg::showBonuses()
{
    auto* generals = GeneralManager::Instance();
    auto* own = generals->getGeneralDataByID(m_assist.generalId());
    const int fromLevel = generals->getAssistAdditionLevel();
    const bool lends = own && own->level() >= fromLevel;
    scene()->setChildVisible("yuanhu_attplusnode", lends);
    scene()->setChildVisible("yuanhu_tipbtn", lends);
    scene()->setChildVisible("yuanhu_desc", own && !lends);
    if (!own)
        return;
    const int rate = generals->getAssistAdditionRate(own->practice_level());
    scene()->setLableTTF("yuanhu_desc", format(StringManager::GetString(67), fromLevel, rate));
    for (int attribute = 0; auto [label, name] : kAssistBonuses) {
        const int64_t value = attribute < own->attr_basic_size() ? own->attr_basic(attribute) : 0;
        scene()->setLableTTF(label, format("%s +%d", StringManager::GetString(name), value * rate / 100));
        ++attribute;
    }
}

void BattleArray_YuanhuDlg::onChanged()
{
    refresh();
    CGame::Instance()->ClosePopup(kBagView);
}

void BattleArray_YuanhuDlg::onChangeGeneral()
{
    close();
    m_assist.pickGeneral();
}

void BattleArray_YuanhuDlg::onDetail()
{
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
    InventoryManager::Instance()->setBagListData({ BagListData::kOwnBag, kAssistSkillCell, kBagSkills });
    SkillManager::Instance()->showMySkillDataView(own->assist_skill().id(), kAssistSkillCell, m_assist.generalId());
}
