/*
 * Moves an attacker to its target and back, and times the hits to match. blowOf works out the way,
 * and each play method moves only the attacker's body, so the card itself keeps its place in the
 * field. The way back is made of the reverse of the moves that led there, which returns the body
 * to its start.
 */
#include "Battle/render/actions/BattleActionPhysical.h"

#include "Battle/render/actions/Staging.h"
#include "Battle/render/actions/subActions/BattleActionHurt.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/BattleScene.h"
#include "Battle/render/CardAction.h"
#include "Battle/render/CardSprite.h"

#include <optional>

using namespace engine;
using namespace Staging;

namespace {

struct Blow {
    Node* body;
    Point from;
    Point way; // from the attacker to the target
};

// Empty if either card is missing. The play methods then return 0 and show nothing, not even the
// hits on other cards.
std::optional<Blow> blowOf(const BattleScene& scene, const BattleScript& script)
{
    auto* attacker = findCard(scene, script.getFirstAttackIndex());
    auto* target = attacker ? findCard(scene, script.getFirstHurtIndex()) : nullptr;
    if (!target)
        return std::nullopt;
    return Blow { attacker->getBody(), attacker->getPosition(), target->getPosition() - attacker->getPosition() };
}

// The two parts run side by side, so with riseSeconds = 0.1 it still takes 0.2 seconds.
Action* windUp(float lean = 1.06f, float riseSeconds = 0.2f)
{
    return together(
        BackIn::create(CardAction::create(0.2f, lean)), BackIn::create(MoveBy::create(riseSeconds, { 0, 10 })));
}

}

float BattleActionPhysical::play(BattleScene& scene, const BattleScript& script)
{
    auto blow = blowOf(scene, script);
    if (!blow)
        return 0;
    auto* lunge = BackIn::create(MoveBy::create(0.4f, blow->way));
    blow->body->runAction(Sequence::create(windUp(), lunge, together(windUp()->reverse(), lunge->reverse())));
    BattleActionHurt::playAll(scene, script.hurtScripts, blow->from, 0.8f);
    // The sum of 0.2 for winding up, 0.4 for the lunge and 0.4 for the way back, during which the
    // body also straightens.
    return 1;
}

float BattleActionPhysical2::play(BattleScene& scene, const BattleScript& script)
{
    auto blow = blowOf(scene, script);
    if (!blow)
        return 0;
    auto* step = BackIn::create(MoveBy::create(0.2f, blow->way * 0.2f));
    auto* dash = MoveBy::create(0.01f, blow->way * 0.6f);
    // `outside` runs twice, before and after `middle`. Two steps of 0.2 and a dash of 0.6 thus add
    // up to the whole way.
    auto flicker = [](Action* outside, Action* middle) {
        return Sequence::create(
            together(outside, FadeTo::create(0.2f, 100)), middle, together(outside, FadeTo::create(0.2f, 255)));
    };
    blow->body->runAction(Sequence::create(
        windUp(), flicker(step, dash), flicker(step->reverse(), dash->reverse()), windUp()->reverse()));
    // The hits start when the dash ends, after 0.2 + 0.2 + 0.01 seconds.
    BattleActionHurt::playAll(scene, script.hurtScripts, blow->from, 0.41f);
    // Winding up and its reverse take 0.2 each, and the two flickers 0.41 each.
    return 1.22f;
}

float BattleActionPhysicalMelee::play(BattleScene& scene, const BattleScript& script)
{
    auto blow = blowOf(scene, script);
    if (!blow)
        return 0;
    // The attacker stops to the upper right of the target, so `strike` makes the hits point down
    // left.
    Point way = blow->way + Point { 60, 60 };
    // Holds copies of the hits, since it runs 0.2 + 0.4 = 0.6 seconds later, when the script may
    // be gone.
    auto* strike = call([&scene, hurts = script.hurtScripts] {
        for (auto hurt : hurts) {
            hurt.direction = BattleScriptHurt::kDownLeft;
            BattleActionHurt::play(scene, hurt);
        }
    });
    auto* crouch = windUp(1.04f, 0.1f);
    blow->body->runAction(Sequence::create(crouch, together(FadeOut::create(0), MoveBy::create(0.4f, way)),
        FadeIn::create(0), strike, after(0.2f, MoveBy::create(0.2f, -way)), after(0.2f, crouch->reverse())));
    return 1.3f;
}
