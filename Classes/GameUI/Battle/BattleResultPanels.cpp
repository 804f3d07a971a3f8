/*
 * Builds the panels of the result dialog and times their animations. The title is fixed at once
 * from the grade. The gains panel starts its own delayed calls in init() and reports its end
 * through `completed`, whereas the drops panel stays empty until showItems() is called. That
 * method reports each landing and then its end, and the dialog relies on these calls to go on.
 */
#include "GameUI/Battle/BattleResultPanels.h"

#include "Base/TextIds.h"
#include "Battle/BattleMovie.h"
#include "engine/action/actions.h"
#include "GameUI/Battle/GeneralItem.h"
#include "GameUI/Battle/ResultParts.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ResultDropItem.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/generals/YuanManager.h"

using namespace engine;
using CProto::eBattleType;

namespace {

void callAfter(Node& node, float seconds, const Callback<void()>& function)
{
    node.runAction(Sequence::create(Delay::create(seconds), Call::create(function)));
}

// True if a stage that can award three stars has just reached them for the first time. Going from
// 2 stars to 3 counts; going from 3 to 3 doesn't. A missing row, award or stage gives false.
bool hasFirstFullStars()
{
    constexpr int kAllStars = 3;
    auto* campaign = PveManager::Instance();
    const bool onStage = ResultManager::Instance()->getBattleType() == eBattleType::stage;
    auto* row = onStage ? campaign->getStageById(BattleMovie::Instance()->GetStage()) : nullptr;
    auto* award = row ? campaign->getAwardById(row->award_id()) : nullptr;
    if (!award || award->five_mul() != kAllStars)
        return false;
    auto [chapter, map, index] = campaign->getCurrentLocation();
    auto* stage = campaign->getStageInfo(chapter, map, index);
    return stage && stage->m_lastStars != kAllStars && stage->m_stars == kAllStars;
}

}

bool BattleResultTitle::init()
{
    auto* result = ResultManager::Instance();
    // A sweep has a scene of its own and returns here, without a grade or stars.
    if (result->getBattleType() == eBattleType::sweep)
        return loadScene("publish/Common/UI/saodangwancheng.ccbi");
    const int grade = result->getResultFlag();
    if (!loadScene(grade >= 0 ? "publish/Common/UI/shengli.ccbi" : "publish/Common/UI/shibai.ccbi"))
        return false;
    if (result->getBattleType() == eBattleType::story)
        scene()->setLableBMFont("title", kTextStoryTold);
    else if (auto word = gradeWord(grade); !word.empty())
        scene()->setLableBMFont("title", word);
    // Grade 1 lights only star1, grade 2 adds star0, and grade 3 adds star2. Grades below 1 or
    // above 3 light none.
    for (int star = 0; int needed : { 2, 1, 3 }) // the middle star needs the lowest grade
        scene()->setChildVisible(format("star%d", star++), grade >= needed && grade <= 3);
    return true;
}

bool BattleResultInfoGenPanel::init(const Callback<void()>& completed)
{
    if (!loadScene("publish/Common/UI/xinxikuang_ban.ccbi"))
        return false;
    showMemberBonus(*scene(), "lblMoney");
    auto& progress = ResultManager::Instance()->getUserExpRelated();
    scene()->setLableBMFont("lblLevel", progress.level);
    rollExperience(*scene(), "sprite_exp", progress, Callback(this, &BattleResultInfoGenPanel::updatePlyLevel));
    // The gains start at 0.2 s and `completed` follows at 0.9 s, whether or not the numbers have
    // finished rolling.
    callAfter(*this, 0.2f, Callback(this, &BattleResultInfoGenPanel::showGains));
    callAfter(*this, 0.9f, completed);
    return true;
}

void BattleResultInfoGenPanel::updatePlyLevel()
{
    auto& progress = ResultManager::Instance()->getUserExpRelated();
    // The label starts with the old level and changes only when rollExperience() calls back. Level
    // 14 with 2 levels gained becomes 16.
    scene()->setLableBMFont("lblLevel", progress.level + progress.levels_gained);
}

void BattleResultInfoGenPanel::showGains()
{
    auto* result = ResultManager::Instance();
    const auto type = result->getBattleType();
    const bool duelled = type == eBattleType::player || type == eBattleType::arena;
    scene()->setChildVisible("grpgenexp", true);
    scene()->setChildVisible("grpadmire", duelled || type == eBattleType::date);
    scene()->setChildVisible("grpfirstfullstar", hasFirstFullStars());
    if (duelled)
        scene()->setLableBMFont("lblAddTitle", kTextPrestige);
    // One label serves two values: reputation after a duel with a player or in the arena, and
    // admiration otherwise. Its group is visible only for duels and dates.
    rollNumber(*scene(), "lblAdmire", duelled ? result->getReputation() : result->getAdmire());
    rollNumber(*scene(), "lblExp", result->getRewardExp());
    rollNumber(*scene(), "lblMoney", result->getRewardMoney());
    rollNumber(*scene(), "lblGenExp", result->getRewardGenExpAdd());
    showGenerals();
}

void BattleResultInfoGenPanel::showGenerals()
{
    auto* result = ResultManager::Instance();
    int shown = 0;
    // The list ends at the first null. Generals without any progress are skipped, and `shown`
    // closes the gaps: if only the generals 0 and 2 have gained something, they take genpos0 and
    // genpos1.
    for (int index = 0; auto* general = result->getResultGeneralByIdx(index); ++index) {
        auto& [from, to, level, gained] = general->progress;
        if (from || to || level || gained)
            fillPlaceholder(
                *scene(), format("genpos%d", shown++), make<GeneralItem>(general->general_id, general->progress));
    }
}

// Two drops start to fall at 0.21 s and 0.61 s and land at 0.40 s and 0.80 s. `time` is then 1.01,
// so `end` is 0.81 s, or 2.31 s with a new level. The drops can be pressed half a second after
// `end`.
void BattleResultItemPanel::showItems(const Callback<void()>& landed, const Callback<void()>& completed)
{
    constexpr int kPlaces = 4;
    constexpr float kFall = 0.19f, kPace = 0.4f;
    auto* result = ResultManager::Instance();
    float time = 0.21f;
    for (int index = 0; index < kPlaces; ++index) {
        auto* drop = ResultDropItem::create(ResultDropItem::kBattle);
        if (!showDrop(drop, result->getRewardItemByIdx(index)))
            continue;
        // Each drop stays hidden until its turn and can't be pressed before enableItemBtns().
        drop->setBtnEnable(false);
        drop->setVisible(false);
        // The size is read before the drop is added, so the first drop gets itempos0, and skipped
        // rewards leave no empty places.
        m_drops.push_back(fillPlaceholder(*scene(), format("itempos%d", m_drops.size()), drop));
        callAfter(*drop, time, Callback(drop, &ResultDropItem::playFallDownAnimation));
        callAfter(*this, time + kFall, landed);
        time += kPace;
    }
    scene()->setChildVisible("nothing", m_drops.empty());

    // If the player has reached a new level, leaves time to see the drops before the level-up screen covers them.
    const float end = std::max(time, 0.5f) + (YuanManager::Instance()->getNeedShowLevelUp() ? 1.5f : 0) - 0.2f;
    if (!m_drops.empty()) {
        callAfter(*this, end, Callback(this, &BattleResultItemPanel::onItemShowComplete));
        callAfter(*this, end + 0.5f, Callback(this, &BattleResultItemPanel::enableItemBtns));
    }
    // Called even without drops, then after 0.5 - 0.2 = 0.3 s, because the dialog waits for it
    // before it shows its buttons.
    callAfter(*this, end, completed);
}

void BattleResultItemPanel::onItemShowComplete()
{
    place("effect", "publish/fx/pingfen_star_fx.ccbi");
}

void BattleResultItemPanel::enableItemBtns()
{
    for (auto* drop : m_drops)
        drop->setBtnEnable(true);
}
