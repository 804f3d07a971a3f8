/*
 * Copies the request that the GeneralManager holds, builds four pages, and fills all of them in
 * refresh(), which runs again when new data about the player's generals arrives. Changing the tab
 * just switches which page is visible. What the player may do depends on three things: the mode,
 * whether a general or souls are shown, and where the screen was opened from. Handlers that lead
 * to improvement screens first record the current general with choose(), so that the next screen
 * finds it.
 */
#include "GameUI/General/GeneralDetail.h"

#include "Base/TextIds.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/GreyOut.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/PopGeneralDialog.h"
#include "GameUI/common/Tooltip.h"
#include "GameUI/General/GeneralPages.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// These settings store whether the player has followed a hint. Hints that were followed no longer glow.
constexpr const char *kElementHintSeen = "isElementTipClicked", *kPracticeHintSeen = "isxiulianTipClicked";

// Flushes at once, so that the hint stays followed even if the game is ended soon afterwards.
void markHintSeen(const char* hint)
{
    Settings::setBool(hint, true);
    Settings::flush();
}

}

bool GeneralDetail::init()
{
    auto* generals = GeneralManager::Instance();
    // The members hold copies, so a later request for another general doesn't change what this
    // screen shows.
    m_shown = generals->getGeneralDetailData();
    m_showData = generals->getGeneralDetailViewData();
    m_seat = BattleArrayManager::Instance()->getChangedSeat();
    // For the player's own souls, the request gives a position in the list of souls, which is
    // turned into the general's id here. If the souls at position 3 have containerindex 57,
    // m_shown.general changes from 3 to 57. In other modes the number is already an id.
    if (m_showData.mode == kDetailOwn && m_shown.type == kDetailOfSoul) {
        auto* souls = generals->getSoulDataByArrayIndex(m_shown.general);
        m_shown.general = souls ? souls->containerindex() : -1;
    }
    // The pages have to exist before anything below calls page(), which dereferences the stored
    // pointer.
    if (!loadScene("publish/Common/UI/xiangqing_huoban.ccbi") || !addPages())
        return false;
    scene()->setLableBMFont("titlename",
        StringManager::GetString(m_shown.type == kDetailOfSoul ? kTextSouls : kTextGenerals)
            + StringManager::GetString(kTextUpClose));
    if (m_showData.mode != kDetailOwn)
        setButtonRow(*scene(), false);
    // Must be in place before the first onTab() or refresh(), as both use the bubble.
    m_bubble = fillPlaceholder(*scene(), "poppos", PopGeneralDialog::create());
    m_tabs.setUp(*this,
        { { "prop_tab", kTextAttributes }, { "xianyuan_tab", kTextFates }, { "practise_tab", kTextPracticeTab },
            { "jieshao_tab", kTextStoryTab } },
        &GeneralDetail::onTab, kWindowTab);
    // The requested tab is both the number of the tab in the strip and the index of its page in
    // m_pages.
    m_tabs.select(m_shown.tab);
    showPage();

    bind("closebtn", &GeneralDetail::onClose);
    bindAttributes();
    page(kDetailFates).bind(this, { { "fujiaBtn", &GeneralDetail::onAddXianyuan } });
    listen({ ZQCMD_SC_USERGENERAL_FULLDATA }, &Screen::refresh);
    if (isGuided())
        tellGuideOnEnter();
    return true;
}

bool GeneralDetail::addPages()
{
    // The order must match generalDetailTab and the tabs in init(), because page() looks a page up
    // by its tab number. For example, "xianyuan" is second here, as the fates tab is second there.
    for (size_t i = 0; auto* name : { "shuxing", "xianyuan", "xiulianjiacheng", "info" }) {
        auto* added = ZQCCBNode::create(Pictures::commonScene(format("xiangqing_%s", name)));
        if (!added)
            return false;
        node("prop_detail_node").addChild(added);
        m_pages[i++] = added;
    }
    return true;
}

void GeneralDetail::bindAttributes()
{
    auto onLevelUp = [this] {
        choose();
        CGame::Instance()->ShowPopup(kLevelUpItemView);
    };
    auto& attributes = page(kDetailAttributes);
    // The buttons that explain something are bound twice: pressing shows the tooltip and releasing
    // closes it.
    attributes.bind(this,
        { { "level_add_btn", onLevelUp }, { "bornskillbtn", [this] { onSkill(kBornSkillCell); } },
            { "yuanhuskillbtn", [this] { onSkill(kAssistSkillCell); } },
            { "baseAttTouchBtn", tooltip(kTextAttributesExplained, { 320, 384 }), kTouchDown },
            { "baseAttTouchBtn", closeTooltip, kTouchUp },
            { "yuanhujiTipBtn", tooltip(kTextAssistSkillExplained, { 320, 624 }), kTouchDown },
            { "yuanhujiTipBtn", closeTooltip, kTouchUp },
            { "btn_xiulian_tip", [] { markHintSeen(kPracticeHintSeen); }, kTouchDown } });
    // The glow starts at level 6 and is left out once the hint has been followed.
    attributes.setChildVisible(
        "xiuliantip_bling", Character::Instance()->getLevel() > 5 && !Settings::getBool(kPracticeHintSeen));
}

// Both conditions are needed. Another player's general may have an id that the player owns too,
// and the player can have souls of a general that hasn't been summoned yet.
bool GeneralDetail::isOwn() const
{
    return m_showData.mode == kDetailOwn && GeneralManager::Instance()->getGeneralDataByID(m_shown.general);
}

void GeneralDetail::onTab(int tab)
{
    // Remembered because choose() passes the current tab on.
    m_shown.tab = generalDetailTab(tab);
    // Cleared before showBadges(), so that the red dot disappears with this very tap.
    if (tab == kDetailFates && hasFatesBadge())
        NoticeManager::Instance()->clearFunctionFirstInFlag(kAddedFatesFeature);
    if (tab == kDetailFates || tab == kDetailPractice)
        m_bubble->setVisible(false);
    showBadges();
    showPage();
    if (isGuided())
        tellGuide();
}

// Returns whether the running guide is notified when this screen opens or changes its tab. Forced guides point to a
// button that the screen has only when it opens from the formation. So these guides aren't notified when the screen
// opens from elsewhere.
bool GeneralDetail::isGuided() const
{
    return m_shown.from == kDetailFromFormation || GuideManager::Instance()->ForceGuideProgress() > kLastForcedGuide;
}

void GeneralDetail::showPage()
{
    // The hidden pages stay loaded, so a change of tab needs no rebuilding and refresh() can fill
    // all four at once.
    for (int tab = 0; auto* each : m_pages)
        each->setVisible(tab++ == m_shown.tab);
}

void GeneralDetail::refresh()
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(m_shown.general);
    // With an unknown id, such as -1 for souls that are gone, the pages are hidden and the method
    // stops after the badges, which can cope with a missing general.
    scene()->setChildVisible("prop_detail_node", info);
    showBadges();
    if (!info)
        return;
    GeneralPages pages(*info, m_shown.type, m_showData);
    pages.showAttributes(page(kDetailAttributes));
    pages.showFates(page(kDetailFates));
    pages.showPractice(page(kDetailPractice));
    pages.showIntroduction(page(kDetailIntroduction));
    // Each page has its own nodes for the cost and the buttons, so all four are filled, not just
    // the visible one.
    for (auto* each : m_pages) {
        pages.showSoulCost(*each);
        offerActions(*each);
    }
    // Looks for the general's card on the attributes page, so it has to follow showAttributes().
    offerElementHelp();
    speak();
}

void GeneralDetail::offerActions(ZQCCBNode& page)
{
    using namespace GeneralActions;
    const bool isSoul = m_shown.type == kDetailOfSoul;
    // Souls have actions even if the general isn't owned, since summoning is one of them. A
    // general has them only if it's the player's own.
    page.setChildVisible("optNode", m_showData.mode == kDetailOwn && (isSoul || isOwn()));
    if (m_showData.mode != kDetailOwn)
        return;
    auto onTeach = [this] { cultivate(kTeachingFeature, kTeachingView); };
    auto onTrain = [this] { cultivate(kTrainingFeature, kTrainingView); };
    auto onSummon = [id = m_shown.general] { summon(id); };
    offer(page, "chuangong_node", !isSoul && isOffered(kTeachingFeature), kTextTeach, onTeach);
    offer(page, "peiyang_node", !isSoul && isOffered(kTrainingFeature), kTextTrain, onTrain);
    // The third button has one of three uses. It summons if these are souls of a general not yet
    // owned, and changes the general if the screen was opened from the formation. Otherwise it
    // leads to practice, which includes souls of a general already owned.
    if (isSoul && !isOwn()) {
        auto& button =
            offer(page, "xiulian_node", isOffered(kSummoningFeature), kTextSummon, onSummon, ButtonLook::Gold);
        if (!GeneralManager::Instance()->canSummon(m_shown.general))
            greyOut(button, kWideButton);
    } else if (!isSoul && m_shown.from == kDetailFromFormation) {
        offer(page, "xiulian_node", true, kTextChange, &GeneralDetail::onChangeGeneral, ButtonLook::Gold);
    } else {
        offer(page, "xiulian_node", isOffered(kPracticeFeature), kTextPractice, &GeneralDetail::onPractise,
            ButtonLook::Gold);
    }
    // For souls the first two buttons are hidden, so there is no row to centre.
    if (!isSoul)
        centreVisible(page, { "chuangong_node", "peiyang_node", "xiulian_node" }, 204);
}

// Builds the button even if it isn't offered and just hides its holder. The caller can therefore
// use the returned reference in either case.
ZQCCBNode& GeneralDetail::offer(ZQCCBNode& page, const char* holder, bool offered, STR_CONST caption,
    const Handler::OnPress& action, ButtonLook look)
{
    page.setChildVisible(holder, offered);
    auto& button = fileInPlaceholder(page, holder, kWideButton.path);
    button.bind(this, { { kWideButton.button, action } });
    setLook(button, kWideButton, look);
    setCaption(button, kWideButton, caption);
    return button;
}

void GeneralDetail::offerElementHelp()
{
    // The holder may be missing or empty, or its first child may be another kind of node. There is
    // then no element button to bind.
    auto* holder = page(kDetailAttributes).member("generalImgNode");
    auto* card = holder ? as<ZQCCBNode>(holder->getFirstChild()) : nullptr;
    if (!card)
        return;
    auto onElement = [] {
        ZQTipManager::Instance()->ShowShuXin();
        markHintSeen(kElementHintSeen);
    };
    card->bind(this, { { "btn_element", onElement } });
    if (!Settings::getBool(kElementHintSeen))
        fileInPlaceholder(*card, "elementBling", "publish/Common/Particles/texiao_yingdao.ccbi");
}

// Only generals above class 2 have a red dot for added fates.
bool GeneralDetail::hasFatesBadge() const
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(m_shown.general);
    return info && info->class_() > 2 && NoticeManager::Instance()->isFunctionFirstIn(kAddedFatesFeature);
}

// Another player's general gets no dot for the innate skill, since onSkill() opens nothing in that
// mode and so couldn't clear it.
void GeneralDetail::showBadges()
{
    scene()->setChildVisible("tip_yuan", hasFatesBadge());
    page(kDetailAttributes)
        .setChildVisible("tip_skill",
            m_showData.mode != kDetailOthers && NoticeManager::Instance()->isFunctionFirstIn(kInnateSkillFeature));
}

// Only the player's own generals speak. The type is set before the dialog is shown, so that it
// applies to this text.
void GeneralDetail::speak()
{
    if (!isOwn())
        return m_bubble->setVisible(false);
    m_bubble->setType(PopGeneralDialog::kProgress);
    m_bubble->showDialog(m_shown.general);
}

void GeneralDetail::choose() const
{
    GeneralActions::choose(m_shown.general, m_shown.type, m_shown.from, m_shown.tab);
}

void GeneralDetail::cultivate(FeatureId feature, unsigned viewId)
{
    // Whether a button is visible was decided by isOffered(), so a visible button can still belong
    // to a feature that isn't open. Leaving here keeps the recorded choice unchanged.
    if (!GeneralActions::isOpen(feature))
        return;
    choose();
    YuanManager::Instance()->setFrom(kCultivatedFromDetail);
    CGame::Instance()->ShowPopup(viewId);
}

void GeneralDetail::onPractise()
{
    if (!GeneralActions::mayPractise(m_shown.general))
        return;
    choose();
    // Practice with souls doesn't set a source, so YuanManager keeps the one it had.
    if (m_shown.type == kDetailOfGeneral)
        YuanManager::Instance()->setFrom(kCultivatedFromDetail);
    CGame::Instance()->ShowPopup(kPracticeView);
}

void GeneralDetail::onChangeGeneral()
{
    // Puts back the seat copied in init(), since the manager's value may have changed while this
    // screen was open. This comes before close(), after which no member is used.
    BattleArrayManager::Instance()->setChangedSeat(m_seat);
    close();
    GeneralManager::Instance()->setGenerallistType(kDetailFromFormation, kDetailOfGeneral);
    CGame::Instance()->ShowPopup(kGeneralsView);
}

void GeneralDetail::onAddXianyuan()
{
    if (!GeneralActions::isOpen(kAddedFatesFeature))
        return;
    choose();
    YuanManager::Instance()->setFrom(kCultivatedFromDetail);
    // Unlike the other improvement screens, this one is a view of the game scene and not a popup,
    // so the open popups are closed.
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kFateView);
}

void GeneralDetail::onSkill(BAGCELL_TYPE which)
{
    InventoryManager::Instance()->setBagListData({ BagListData::kOwnBag, which, kBagSkills });
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(m_shown.general);
    if (!info || m_showData.mode == kDetailOthers)
        return;
    const bool born = which == kBornSkillCell;
    // Without a general of the player's own, there is no skill level to show, so the skill's
    // general description opens instead.
    if (!isOwn()) {
        if (m_showData.mode == kDetailOrigin || m_shown.type == kDetailOfSoul)
            SkillManager::Instance()->showSkillOriginDataView(born ? info->defaultskill() : info->assistskill());
        return;
    }
    // isOwn() has just confirmed that this lookup finds the general, so the result can be
    // dereferenced.
    auto& own = *generals->getGeneralDataByID(m_shown.general);
    SkillManager::Instance()->showMySkillDataView(
        (born ? own.default_skill() : own.assist_skill()).id(), which, m_shown.general);
    // The dot is cleared by the first look at the innate skill of an owned general. The assist
    // skill leaves it alone.
    if (born && NoticeManager::Instance()->isFunctionFirstIn(kInnateSkillFeature)) {
        NoticeManager::Instance()->clearFunctionFirstInFlag(kInnateSkillFeature);
        showBadges();
    }
}

void GeneralDetail::onClose()
{
    // After a card draw, the player returns to the drawing view. From elsewhere, closing is
    // enough.
    if (m_shown.from == kDetailFromCardDraw)
        ShopManager::Instance()->showDrawCardView(0);
    else
        close();
}
