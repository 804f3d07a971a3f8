#pragma once

#include "Battle/render/BattleScript.h"

#include <memory>

class BattleScene;

// An animation ("show") of the scene's cards. `play` starts all of it, as engine actions on the scene's nodes. The
// scene keeps a queued BattleAction until those have stopped, so they may use `this`, the scene and its cards. One that
// another BattleAction plays directly must not be captured, so it may be a temporary:
//
//     length += BattleActionZoomOut().play(scene, script);
class BattleAction {
public:
    virtual ~BattleAction() = default;

    virtual float play(BattleScene&, const BattleScript&) { return 0; } // the seconds until the next show may start
    virtual void skip() { } // called when the show is cut short: undoes the changes that the scene doesn't know of
};

namespace BattleActionLibrary {
std::unique_ptr<BattleAction> getAction(BATTLE_ACTION_ID id); // null for none; an empty action for an unknown id
}
