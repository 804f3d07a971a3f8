/*
 * Maps the id of a show to a new object of the class that plays it, owned by the caller. A new
 * show needs a case here.
 */
#include "Battle/render/actions/BattleActionHeJi.h"
#include "Battle/render/actions/BattleActionLianXie.h"
#include "Battle/render/actions/Openings.h"
#include "engine/base/log.h"

std::unique_ptr<BattleAction> BattleActionLibrary::getAction(BATTLE_ACTION_ID id)
{
    switch (id) {
    case kNoBattleAction: return nullptr;
    case kCardShowAction: return std::make_unique<BattleActionCardShow>();
    case kTitleShowAction: return std::make_unique<BattleActionTitleShow>();
    case kSneakAttackAction: return std::make_unique<BattleActionTouxiShow>();
    case kBlackScreenAction: return std::make_unique<BattleActionBlackScreen>();
    case kChainAttackAction: return std::make_unique<BattleActionLianXie>();
    case kJointAttackAction: return std::make_unique<BattleActionHeJi>();
    }
    engine::log("error action id");
    // The base class plays nothing and returns 0 seconds, so with an unknown id the next show can
    // start at once.
    return std::make_unique<BattleAction>();
}
