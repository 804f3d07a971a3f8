/*
 * Supplies the common parts of the screens that improve a general: start-up, delayed updates, and
 * helpers that fill in the card, levels, money and items. Server pushes go through
 * delayInitData(), which starts a timer, and then initData(), which calls the screen's refresh().
 * The general's id comes from the YuanManager, so initCultivation() must succeed before a screen
 * uses generalId().
 */
#include "GameUI/Cultivation/CultivationView.h"

#include "Base/AudioManager.h"
#include "engine/ui/button.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

bool CultivationView::initCultivation(const std::string& path, float refreshDelay)
{
    if (!initCCBRoot(path))
        return false;
    // Fills in the id that generalId() returns, so it has to come before the first use of that
    // method.
    YuanManager::Instance()->initFromGeneralMgr();
    m_refreshDelay = refreshDelay;
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERBAG_SYN, ZQCMD_SC_USERGENERAL_FULLDATA },
        &CultivationView::delayInitData);
    tellGuideOnEnter();
    return true;
}

void CultivationView::delayInitData()
{
    // Later pushes don't extend the delay. With 0.5 seconds, pushes at 0, 0.2 and 0.4 lead to one
    // refresh at 0.5, and a push at 0.6 starts a new wait.
    if (!std::exchange(m_refreshPending, true))
        scheduleOnce(&CultivationView::initData, m_refreshDelay);
}

void CultivationView::initData(float)
{
    // Cleared before refresh(), so that a push arriving from then on schedules another run.
    m_refreshPending = false;
    refresh();
}

int CultivationView::generalId()
{
    return YuanManager::Instance()->getGeneralID();
}

bool CultivationView::showCard(const Portrait& members, int generalId)
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(generalId);
    if (!info)
        return true;
    showVerticalText(*scene(), members.name, info->name());
    showRating(*scene(), members.rating, info->classlevel());
    // A card that can't be shown counts as a failure only if the general's class has a card name
    // at all.
    return GeneralCard::show(*scene(), members.card, generalId) || Pictures::qualityCard(info->class_()).empty();
}

void CultivationView::showLevels(const Portrait& members, int generalId)
{
    auto* own = GeneralManager::Instance()->getGeneralDataByID(generalId);
    if (!own)
        return;
    getLabelBM(members.level, own->level());
    getLabelBM(members.practice, own->practice_level());
    scene()->setChildVisible(members.practiceMark, own->practice_level() > 0);
    // The card is expected as the holder's first child, so showCard() has to run before this
    // method.
    if (auto* card = as<ZQCCBNode>(node(members.card).getFirstChild()))
        GeneralCard::showGrowth(*card, generalId);
}

void CultivationView::showPurse()
{
    getLabel("own_gold", Character::Instance()->getGoldString());
    getLabel("own_silver", Character::Instance()->getSilverString());
}

void CultivationView::markChoice(bool special)
{
    playAnim(getNode("ball_normal"), special ? "normal" : "chose");
    playAnim(getNode("ball_special"), special ? "chose" : "normal");
}

bool CultivationView::showItemOn(const std::string& button, int itemId)
{
    auto* item = ItemManager::Instance()->getItemInfo(itemId);
    // For an unknown item the button keeps its picture, and the result tells the caller not to
    // offer details.
    if (item)
        setButtonTex(getNode<Button>(button), Pictures::goodsIcon(item->iconsmall()));
    return item;
}

std::function<void()> CultivationView::detailOf(int itemId)
{
    // The id is copied, so the handler doesn't depend on the screen's later state.
    return [itemId] { ItemManager::Instance()->showItemDetailView(itemId, true); };
}

void CultivationView::shine(const std::string& holder)
{
    fillPlaceholder(*scene(), holder, ZQCCBNode::create("publish/Common/Particles/texiao_chuangong.ccbi"));
}

int CultivationView::owned(int itemId)
{
    return InventoryManager::Instance()->getItemTotalOverlap(itemId);
}

void CultivationView::playSuccess()
{
    AudioManager::Instance()->PlayEffect("jhqhyxchengg");
}
