// A single world boss. The screen shows the boss's state and the players who have caused the most damage. A button
// attacks the boss, or ends the player's cooldown for a price.

#include "Base/TextIds.h"
#include "engine/ui/tap.h"
#include "Extensions/UntrustedText.h"
#include "Extensions/ZQLabelTimer.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Marks.h"
#include "GameUI/Youli/boss/ChuangGongBossItem.h"
#include "ModelManager/adventures/ChuangGongManager.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// Follows the boss that is selected in ChuangGongManager. Requests go out on entry, on a tap, at
// intervals and when a timer ends. The replies come back as messages, and the handlers redraw from
// the manager's data.
class ChuangGongDlgScene : public Screen, public ILabelTimerListener {
public:
    bool init() override;
    void onEnter() override;
    void update(float dt) override;

private:
    // State of the player's cooldown, according to this screen's own countdown.
    enum class Rest { Unknown, Counting, Over };

    static ChuangGongManager* bosses() { return ChuangGongManager::Instance(); }
    static const CProto::RankList* ranking(); // ranking for the selected boss; null if it hasn't arrived yet
    static const CProto::BossItem* listedBoss(); // the selected boss; null if the list no longer contains it
    // Sends nothing if no boss is selected. Requests that the player causes pass true, those from
    // timers pass false.
    static void askForSelected(bool awaitReply);

    void onTimeOver(int) override;
    void onNext();
    void onBossItem(const CProto::BossItem& boss);
    void onBossList();
    void onFought();
    void onRestCleared();

    void showStanding();
    void updateFightNum();
    void updateFightBtn();
    void updateBossItems();
    void updateRankList(const CProto::RankList& ranking);

    Rest m_rest = Rest::Unknown;
    bool m_isResting = false; // whether the button ends the cooldown; otherwise it attacks the boss
    // Seconds since the last periodic request. Other requests don't reset it.
    float m_sinceAsked = 0;
};

const CProto::RankList* ChuangGongDlgScene::ranking()
{
    auto* boss = bosses()->getSelectBoss();
    return boss ? bosses()->getRankList(int(boss->id)) : nullptr;
}

const CProto::BossItem* ChuangGongDlgScene::listedBoss()
{
    auto* selected = bosses()->getSelectBoss();
    // Walks the list until the first null entry. Bosses are compared by id, because the selected
    // boss and the listed one may be different objects.
    for (int index = 0; auto* listed = bosses()->getBossItemByIndex(index); ++index)
        if (selected && listed->id == selected->id)
            return listed;
    return nullptr;
}

void ChuangGongDlgScene::askForSelected(bool awaitReply)
{
    if (auto* boss = bosses()->getSelectBoss())
        bosses()->requestBOSS_LIST_SC(int(boss->id), awaitReply);
}

bool ChuangGongDlgScene::init()
{
    if (!loadScene("publish/ui/youli/boss_bg.ccbi"))
        return false;
    // Both timers call onTimeOver(), whose argument is ignored, so the end of either has the same
    // effect.
    for (auto* timer : { "label_time", "label_recovery_cd" })
        node<ZQLabelTimer>(timer).setListener(this);
    node<ZQLabelTimer>("label_recovery_cd").setType(kTimerSeconds);
    bind({ { "backbtn", &Screen::close }, { "button", &ChuangGongDlgScene::onNext },
        { "btn_ispire_super", [] { CGame::Instance()->ShowPopup(kBossChallengeInfoView); } },
        { "btn_rank", [] { CGame::Instance()->ShowPopup(kBossChallengeRankingView); } },
        { "vip_add_time", [] { bosses()->requestBOSS_CNT(); } } });
    listen({ ZQCMD_CSC_BOSS_LIST }, &ChuangGongDlgScene::onBossList);
    listen({ ZQCMD_CSC_BOSS_BATTLE }, &ChuangGongDlgScene::onFought);
    listen({ ZQCMD_CSC_BOSS_CNT }, &ChuangGongDlgScene::updateFightNum);
    listen({ ZQCMD_CSC_BOSS_REST_CLEAR }, &ChuangGongDlgScene::onRestCleared);
    Cost::showFixedPrice(*scene(), "label_gold");
    scheduleUpdate();
    return true;
}

void ChuangGongDlgScene::onEnter()
{
    Screen::onEnter();
    scene()->setLabelTimerCnt("label_time", bosses()->getTimeout());
    updateFightBtn();
    updateFightNum();
    updateBossItems();
    // updateFightBtn() above may have shown a countdown from old data. It stays hidden until a
    // reply brings the current cooldown.
    scene()->setChildVisible("label_recovery_cd", false);
    requestOnOpen(*this, [this] {
        m_rest = Rest::Unknown; // the known cooldown may be outdated, so the countdown waits for the reply
        askForSelected(true);
    });
}

void ChuangGongDlgScene::update(float dt)
{
    // Adds up frame times until they exceed the manager's interval, then asks for the boss again
    // in the background.
    if (m_sinceAsked > bosses()->getUpdataTime()) {
        askForSelected(false);
        m_sinceAsked = 0;
    } else {
        m_sinceAsked += dt;
    }
}

void ChuangGongDlgScene::onTimeOver(int)
{
    // Over, unlike Unknown, makes updateFightBtn() ignore a short remaining cooldown. The request
    // then gets the server's view of it.
    m_rest = Rest::Over;
    askForSelected(false);
}

void ChuangGongDlgScene::onNext()
{
    // The cooldown counts as running if either the server's value or this screen's countdown says
    // so. This matches the button, which keeps offering to end the cooldown while the countdown
    // runs.
    if (bosses()->getResttime() > 0 || m_rest == Rest::Counting)
        bosses()->requestBOSS_REST_CLEAR();
    else if (auto* boss = bosses()->getSelectBoss())
        bosses()->requestBOSS_BATTLE(int(boss->id));
}

void ChuangGongDlgScene::onBossItem(const CProto::BossItem& boss)
{
    // A defeated boss can't be selected, since onBossList() would close the screen for it.
    if (boss.life <= 0)
        return;
    bosses()->setSelectBoss(&boss);
    // A ranking that is already known is shown at once. Otherwise it is requested, and
    // onBossList() shows it when the reply comes. The boss's picture and name change immediately
    // in both cases.
    if (ranking())
        showStanding();
    else
        askForSelected(true);
    updateBossItems();
}

void ChuangGongDlgScene::onBossList()
{
    // The screen has no purpose once the boss has left the list, has been defeated, or the event
    // has ended.
    if (auto* boss = listedBoss(); !boss || boss->life <= 0 || !bosses()->isActive())
        return close();
    showStanding();
    updateBossItems();
}

void ChuangGongDlgScene::onFought()
{
    updateFightNum();
    updateFightBtn();
    // Only the player's own damage is updated here. The other rows change with the next boss list.
    if (ranking())
        scene()->setLableTTF("label_user_hurt", ranking()->own_damage);
}

void ChuangGongDlgScene::onRestCleared()
{
    // Forgets the countdown. If it stayed at Counting, updateFightBtn() would return early and the
    // button would keep its old meaning. Unknown also lets the next cooldown start a countdown,
    // however short it is.
    if (bosses()->getResttime() == 0)
        m_rest = Rest::Unknown;
    updateFightBtn();
}

void ChuangGongDlgScene::showStanding()
{
    scene()->setLabelTimerCnt("label_time", bosses()->getTimeout());
    updateFightBtn();
    updateFightNum();
    if (ranking())
        updateRankList(*ranking());
}

void ChuangGongDlgScene::updateFightNum()
{
    Cost::showPrice(*scene(), "label_recovery_cost", bosses()->getPrice());
    // A price of 0 means that there is nothing to buy, so the part for extra fights is hidden.
    scene()->setChildVisible("addCountNode", bosses()->getPrice() > 0);
    scene()->setLableTTF("label_fight_boss_cnt", format("%d/%d", bosses()->getCount(), bosses()->getMaxCount()));
    // At 3/3, for example, the button is disabled. As it has two uses, the cooldown can't be ended
    // then either.
    scene()->setBtnEnable("button", bosses()->getCount() < bosses()->getMaxCount());
}

void ChuangGongDlgScene::updateFightBtn()
{
    // In seconds. When this screen's countdown is over, the server may still report a short cooldown, because its clock
    // is a little behind. A cooldown up to this length doesn't start the countdown again.
    constexpr int kLag = 4;
    const int rest = bosses()->getResttime();
    const bool resting = rest > 0;
    // The server reports no cooldown, but the countdown is still running. It is left to finish;
    // onTimeOver() then asks again, and the reply switches the button.
    if (!resting && m_rest == Rest::Counting)
        return;
    if (!resting) {
        scene()->setLabelTimerCnt("label_recovery_cd", 0);
    } else if (m_rest == Rest::Unknown || (m_rest == Rest::Over && rest > kLag)) {
        m_rest = Rest::Counting;
        scene()->setLabelTimerCnt("label_recovery_cd", rest);
    }
    for (auto* part : { "label_recovery_cd", "cool_label", "img_gold", "label_gold" })
        scene()->setChildVisible(part, resting);
    scene()->setLableTTF("label", resting ? kTextSkipRest : kTextFight);
    // Acts only when the button's meaning changes. Otherwise a quick second tap meant for an
    // attack could pay for ending the cooldown.
    if (std::exchange(m_isResting, resting) != resting)
        debounceTaps(node("button")); // it does something else now
}

void ChuangGongDlgScene::updateBossItems()
{
    // Null if the selected boss is no longer listed. Its name, level, life bar and picture are
    // then hidden, but the small cards are still updated.
    auto* boss = listedBoss();
    for (auto* part : { "name", "lblLevel", "progress_anger", "sprite_boss" })
        scene()->setChildVisible(part, boss != nullptr);
    if (boss) {
        showVerticalText(*scene(), "name", boss->name);
        scene()->setLableTTF("lblLevel", levelText(int16_t(boss->level)));
        scene()->setProgress("progress_anger", ChuangGongBossItem::lifePercent(*boss));
        ChuangGongBossItem::showFigure(*scene(), "sprite_boss", *boss);
    }
    // The cards go into the holders note1, note2 and so on.
    ChuangGongBossItem::showAll(*this, "note%d", [this](auto& tapped) { onBossItem(tapped); });
}

void ChuangGongDlgScene::updateRankList(const CProto::RankList& ranking)
{
    constexpr int kRows = 4;
    for (int row = 1; row <= kRows; ++row) {
        // Null past the end of the ranking. With two players, rows 3 and 4 are hidden.
        auto* player = atIndex(ranking.players, row - 1);
        scene()->setChildVisible(format("node_rank_0%d", row), player != nullptr);
        if (!player)
            continue;
        showUntrustedLine(*scene(), format("label_rank_name_0%d", row), player->name, 190);
        scene()->setLableTTF(format("label_rank_hurt_0%d", row), player->damage);
    }
    scene()->setLableTTF("label_user_hurt", ranking.own_damage);
    // A negative rank means unranked. Any other value, including 0, is shown as a number.
    scene()->setLableTTF("font_user_rank", ranking.own_rank >= 0 ? DisplayText(ranking.own_rank) : kTextUnranked);
}

}

void addBossFight()
{
    ViewRegistry::add<ChuangGongDlgScene>(kBossChallengeView);
}
