/*
 * Decides which follow-ups a battle allows and where their buttons go, and carries out the chosen
 * one. BattleEnd::last() gathers the state from the managers, and the rules then work on that
 * value alone. offersAfter() gives the rules by type of battle, and kAdvice those by player level.
 * The result dialog gets a list with places, while the defeat popup, whose buttons have fixed
 * places, asks about one follow-up at a time. Both send the player's choice to follow().
 */
#include "GameUI/Battle/FollowUps.h"

#include "Battle/BattleMovie.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/campaign/PveTree.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"

using CProto::eBattleType;

namespace {

// Which buttons are offered after a battle: after a victory (kWon...), on the result dialog after a defeat (kLost...),
// and on the defeat popup (kPopup...).
enum Offers : unsigned {
    kWonNext = 1,
    kWonAgain = 2,
    kLostReplay = 4,
    kLostAgain = 8,
    kPopupReplay = 16,
    kPopupAgain = 32,
    kReplays = kLostReplay | kPopupReplay,
};

unsigned offersAfter(eBattleType type)
{
    using enum eBattleType;
    // Compared as a number before the switch, where it would otherwise reach the default and be
    // offered everything.
    if (int(type) == 11) // a type of battle that has no name in eBattleType
        return kReplays;
    switch (type) {
    case player:
    // No offers at all, which leaves Close as the only next step.
    case arena: return 0;
    case activity: return kLostReplay | kLostAgain;
    case tower:
    case otherTower:
    case adventure:
    case otherAdventure:
    case leagueBoss:
    case otherLeagueBoss: return kReplays;
    case leagueTree:
    case friendDuel:
    case wandering:
    case worldBoss: return kReplays | kLostAgain;
    case robbery: return kReplays | kLostAgain | kWonAgain;
    case date: return kReplays | kLostAgain | kPopupAgain;
    // All bits set. Campaign battles end up here, and so does any type that isn't listed above, so
    // a new type is offered everything until it gets a case.
    default: return ~0u;
    }
}

// Ways to grow stronger, in the order of their places on the screen. `onResult` and `onPopup` are the lowest player
// levels at which the result dialog and the defeat popup offer them.
constexpr struct {
    // The two limits can differ: at level 17, Enchantment is offered on the result dialog but not
    // yet on the popup.
    FollowUp action;
    int onResult, onPopup;
} kAdvice[] = {
    { FollowUp::Equipment, 11, 11 },
    { FollowUp::Formation, 11, 11 },
    { FollowUp::Enchantment, 17, 18 },
    { FollowUp::Practice, 23, 23 },
};

std::vector<PlacedFollowUp> afterWin(const BattleEnd& end)
{
    using enum FollowUp;
    constexpr int kLastGuidedLevel = 4;
    // Up to level 4 there is exactly one button, so a beginner can't leave the guided path: Close
    // during the dressing guide, otherwise Next.
    if (end.level <= kLastGuidedLevel)
        return { end.guideProgress == kDressingGuide ? PlacedFollowUp { Close, 1 } : PlacedFollowUp { Next, 2 } };

    // A sweep or a hidden stage cancels all offers, which leaves only Close, at place 1.
    const unsigned offers = end.swept || end.stageType == kHiddenStage ? 0 : offersAfter(end.type);
    const bool robbed = end.type == eBattleType::robbery;
    std::vector<PlacedFollowUp> buttons;
    if (offers & kWonAgain && end.stageType != kStoryStage && !(robbed && end.gainedFragment))
        buttons.push_back({ Again, 0 });
    // Close may take place 2 here because none of these three types offers Next, which uses the
    // same place. A robbery without a fragment gives Again at 0 and Close at 2; with a fragment,
    // Close stands alone at 1.
    const bool closesAtRight =
        (robbed && !end.gainedFragment) || end.type == eBattleType::friendDuel || end.type == eBattleType::worldBoss;
    buttons.push_back({ Close, closesAtRight ? 2 : 1 });
    if (offers & kWonNext)
        buttons.push_back({ Next, 2 });
    return buttons;
}

std::vector<PlacedFollowUp> afterDefeat(const BattleEnd& end)
{
    using enum FollowUp;
    const unsigned offers = offersAfter(end.type);
    std::vector<PlacedFollowUp> buttons;
    if (offers & kLostReplay)
        buttons.push_back({ Replay, 0 });
    if (offers & kLostAgain)
        buttons.push_back({ Again, 1 });
    // Must be decided before the advice is added, since it tests for an empty list. After an arena
    // fight, Close is alone at place 1. After a tower fight, Replay is at 0 and Close at 2.
    buttons.push_back({ Close, buttons.empty() ? 1 : 2 });
    // `place` advances only for advice that is offered, so the tiles have no gaps. Level 17 gets
    // three tiles in a row and level 23 all four.
    for (int place = kFirstAdvicePlace; auto& advice : kAdvice)
        if (end.level >= advice.onResult)
            buttons.push_back({ advice.action, place++ });
    return buttons;
}

}

void follow(FollowUp action)
{
    auto* movie = BattleMovie::Instance();
    switch (action) {
    case FollowUp::Close: return movie->onResultClose();
    case FollowUp::Again: return movie->onAgain();
    case FollowUp::Next: return movie->onNext();
    case FollowUp::Replay: return movie->onReplay();
    case FollowUp::Equipment: return movie->onEquipOpt();
    case FollowUp::Formation: return movie->onPartten();
    case FollowUp::Enchantment: return movie->onJiejie();
    case FollowUp::Practice: return movie->onXiulian();
    }
}

BattleEnd BattleEnd::last()
{
    auto* result = ResultManager::Instance();
    const auto type = result->getBattleType();
    const bool inCampaign = type == eBattleType::stage || type == eBattleType::story || type == eBattleType::sweep;
    // `swept` comes from BattleMovie, while `type` comes from the ResultManager.
    return { .type = type,
        .lost = result->getResultFlag() < 0,
        .swept = BattleMovie::Instance()->GetBattleType() == eBattleType::sweep,
        // After a fight outside the campaign, getStageLogicType() would return the type of an earlier stage.
        .stageType = inCampaign ? result->getStageLogicType() : kPlainStage,
        .gainedFragment = LueduoManager::Instance()->getGainFrag(),
        .level = Character::Instance()->getLevel(),
        .guideProgress = GuideManager::Instance()->ForceGuideProgress() };
}

std::vector<PlacedFollowUp> followUpsOfResult(const BattleEnd& end)
{
    return end.lost ? afterDefeat(end) : afterWin(end);
}

// Advice depends only on the level, and the other follow-ups only on the type of battle. Close is
// always offered and Next never. After a tower fight, for example, Replay is offered but Again
// isn't.
bool isOfferedOnDefeat(FollowUp action, const BattleEnd& end)
{
    for (auto& advice : kAdvice)
        if (advice.action == action)
            return end.level >= advice.onPopup;
    const unsigned offers = offersAfter(end.type);
    return action == FollowUp::Close || (action == FollowUp::Replay && offers & kPopupReplay)
        || (action == FollowUp::Again && offers & kPopupAgain);
}
