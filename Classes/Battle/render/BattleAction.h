#pragma once

#include "Battle/render/BattleScript.h"

#include <memory>

class BattleScene;

// An animation ("show") of the scene's cards. `play` starts engine actions on the scene's nodes. A BattleAction in the
// scene's queue isn't deleted before its engine actions have stopped, so they may use `this`. A BattleAction can also
// be played without the queue, as a temporary object. Then its engine actions must not use `this`:
//
//     length += BattleActionZoomOut().play(scene, script);
class BattleAction {
public:
    virtual ~BattleAction() = default;

    // Returns the seconds until the next show may start.
    virtual float play(BattleScene&, const BattleScript&) { return 0; }
    virtual void skip() { } // called when the show is cut short; undoes changes that the scene can't undo itself
};

namespace BattleActionLibrary {
// Null for kNoBattleAction; an empty action for an unknown id.
std::unique_ptr<BattleAction> getAction(BATTLE_ACTION_ID id);
}
