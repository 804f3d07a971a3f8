#pragma once

#include "Battle/render/BattleScript.h"

#include <memory>

class BattleScene;

// An animation ("show") of the scene's cards. `play` starts it as engine actions on the scene's nodes. The scene keeps
// a queued BattleAction until these engine actions have stopped, so they may use `this`, the scene and its cards. A
// BattleAction may also play another one directly, as a temporary object. The engine actions of such an object must not
// use `this`:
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
