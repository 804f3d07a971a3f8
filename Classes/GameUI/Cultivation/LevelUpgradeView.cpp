#include "GameUI/Cultivation/LevelUpgradeView.h"

#include "engine/action/actions.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/general.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/Pictures.h"

#include <algorithm>

using namespace engine;

bool LevelUpgradeView::init()
{
    // Continues even if the file is missing, because the guide has to be notified of the new level.
    loadScene("publish/Common/UI/shengji.ccbi");
    bind({ { "btn_ok", &LevelUpgradeView::onClickBtnOK }, { "btn_ok_02", &LevelUpgradeView::onClickBtnOK } });
    scene()->setBtnEnable("btn_ok_02", false);
    addDigits();
    showCaps();
    addFeatures();
    return true;
}

void LevelUpgradeView::addDigits()
{
    const auto digits = std::to_string(std::abs(Character::Instance()->getLevel()));
    for (char digit : digits)
        if (auto* file = addHidden(m_digits, "level_node", "shengji_number", int(digits.size()), 30))
            file->setLableBMFont("font_upgrade_to", digit - '0');
}

void LevelUpgradeView::showCaps()
{
    constexpr int kLevelsOfOthers = 3; // generals and equipment can gain this many levels for each level of the player
    auto* me = Character::Instance();
    auto show = [this](const char* cap, int before, int now) {
        const bool isKnown = before > 1; // the old limit is unknown if it hasn't changed since the login
        scene()->setLableTTF(format("font_%s_from", cap), isKnown ? before : now);
        scene()->setLableTTF(format("font_%s_to", cap), now);
    };
    show("energy", me->getEnergyMax_last(), me->getEnergyMax());
    show("spirit", me->getSpiritMax_last(), me->getSpiritMax());
    const int before = me->getLastLevel() * kLevelsOfOthers, now = me->getLevel() * kLevelsOfOthers;
    auto& ladders = GeneralManager::Instance()->getStaticList().generallevelarrays();
    const int top = ladders.empty() ? now : ladders[0].levels_size() + 1; // the highest level of generals in the table
    show("level", std::min(before, top), std::min(now, top));
    show("equip", before, now);
}

void LevelUpgradeView::addFeatures()
{
    auto* buttons = ButtonManager::Instance();
    auto features = buttons->getNews();
    scene()->setChildVisible("titlename", !features.empty());
    scene()->setChildVisible("titlename2", features.empty());
    if (features.empty())
        features = buttons->getDefaults();
    scene()->setChildVisible("node_news", !features.empty());

    for (int feature : features) {
        auto* file = addHidden(m_features, "node_btns", "shengji_jiangli", int(features.size()), 165);
        if (!file)
            continue;
        file->bind(this, { { "jiangli_btn", [=, this] { onClickBtnItem(feature); } } });
        if (!buttons->getbtnInfo(feature))
            continue;
        file->setSprite("img", "publish/Common/UI/" + buttons->getBtnImage(feature));
        file->setLableBMFont("jiangli_name", buttons->getFuncName(feature));
        file->fitChildWidth("jiangli_name", 160);
    }
}

// Adds the next node to a row that will have `count` nodes, `step` points apart. The row is centred on the holder's
// origin.
ZQCCBNode* LevelUpgradeView::addHidden(Hidden& row, const char* holder, const char* file, int count, int step)
{
    auto* added = ZQCCBNode::create(Pictures::commonScene(file));
    if (!added)
        return nullptr;
    added->setVisible(false);
    added->setPosition(float(int(row.size()) * step + (1 - count) * step / 2), 0);
    node(holder).addChild(added);
    row.push_back(added);
    return added;
}

void LevelUpgradeView::onEnter()
{
    Screen::onEnter();
    m_bursts = 0;
    schedule(&LevelUpgradeView::updateAnim2, 0.3f);
    scheduleOnce(&LevelUpgradeView::updateAnimMain, 0.27f);
}

// If this screen was closed before everything was visible, for example by a popup above it, it opens again later.
void LevelUpgradeView::onExit()
{
    if (!m_done)
        YuanManager::Instance()->setNeedShowLevelUp(true);
    Screen::onExit();
}

void LevelUpgradeView::keyBackClicked()
{
    if (m_done)
        Screen::keyBackClicked();
}

void LevelUpgradeView::updateAnim2(float)
{
    static constexpr struct {
        Point place;
        float scale;
    } kBursts[] = { { { 150, 690 }, 1.2f }, { { 490, 500 }, 0.8f }, { { 135, 190 }, 0.5f } };
    if (m_bursts == std::size(kBursts))
        return unschedule(&LevelUpgradeView::updateAnim2);
    auto [place, scale] = kBursts[m_bursts++];
    if (auto* burst = ZQCCBNode::create("publish/Common/Particles/texiao_shengji.ccbi")) {
        burst->setPosition(place);
        burst->setScale(scale);
        addChild(burst);
    }
}

void LevelUpgradeView::updateAnimMain(float)
{
    schedule(&LevelUpgradeView::updateAnimNumber, 0.1f);
}

void LevelUpgradeView::updateAnimNumber(float)
{
    if (revealNext(m_digits))
        return;
    unschedule(&LevelUpgradeView::updateAnimNumber);
    if (!m_features.empty())
        return schedule(&LevelUpgradeView::updateAnimFunc, 0.3f);
    m_done = true;
    // Level 10 has a guide about rewards, which starts even if there's no new feature.
    if (Character::Instance()->getLevel() == 10)
        tellGuide();
}

void LevelUpgradeView::updateAnimFunc(float)
{
    if (revealNext(m_features))
        return;
    unschedule(&LevelUpgradeView::updateAnimFunc);
    m_done = true;
    scene()->setBtnEnable("btn_ok_02", true);
    scene()->runAnimationByName("shangxian");
    auto* guide = GuideManager::Instance();
    if (!guide->isNeedShowGuide(kAssistantsGearGuide, true))
        return tellGuide();
    guide->getGuideData(kWayToAssistantsGearGuide);
    guide->showGuide(kWayToAssistantsGearGuide, 1);
}

// Shows the next hidden node, but waits while another popup covers this screen, such as the one for a new title.
// Without the wait, the guides that start here would point at something that the player can't see.
bool LevelUpgradeView::revealNext(Hidden& row)
{
    if (CGame::Instance()->CurViewID() != kLevelUpView)
        return true;
    if (row.empty())
        return false;
    row.front()->setVisible(true);
    row.front()->runAnimationByName("Default Timeline");
    row.pop_front();
    shake();
    return true;
}

void LevelUpgradeView::shake()
{
    runAction(Sequence::create(Delay::create(0.2f), ScaleBy::create(0.01f, 1.05f), ScaleTo::create(0.09f, 1)));
}

void LevelUpgradeView::onClickBtnOK()
{
    if (!m_done)
        return;
    if (Character::Instance()->getLevel() == 5 && GuideManager::Instance()->ForceGuideProgress() == kFirstChestGuide)
        // This guide continues on the campaign's map.
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kCampaignMapView);
    else
        close();
}

void LevelUpgradeView::onClickBtnItem(int feature)
{
    if (m_done)
        ButtonManager::Instance()->onLevelUpgradeClickBtn(feature);
}
