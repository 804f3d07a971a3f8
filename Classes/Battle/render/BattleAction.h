#pragma once

#include "Battle/render/BattleScript.h"

#include <memory>

class BattleScene;

// A show on the scene's cards. `play` starts all of it, as actions on the scene's nodes. The scene keeps a queued
// action until it has stopped those, so they may use `this`, the scene and its cards. What other actions play on the
// spot keeps nothing, and may be a temporary:
//
//     length += BattleActionZoomOut().play(scene, script);
class BattleAction {
public:
    virtual ~BattleAction() = default;

    virtual float play(BattleScene&, const BattleScript&) { return 0; } // the seconds until the next show may start
    virtual void skip() { } // it's cut short: takes back what the scene doesn't know of
};

namespace BattleActionLibrary {
std::unique_ptr<BattleAction> getAction(BATTLE_ACTION_ID id); // null for none; an unknown one shows nothing
}
