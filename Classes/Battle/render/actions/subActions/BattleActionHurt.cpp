/*
 * Plays the visible side of a hit whose outcome is already in the script. The knock on the card,
 * the flash on its body, the popup number and the change of the health bar all begin after
 * hurt.delay, each on a node of its own. playAll() fills in the direction and delay of several
 * hits and sends those that have a card through play().
 */
#include "Battle/render/actions/subActions/BattleActionHurt.h"

#include "Battle/render/actions/Staging.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/BattleScene.h"
#include "Battle/render/CardCCBNode.h"
#include "Battle/render/CardSprite.h"
#include "engine/draw/progress_timer.h"
#include "engine/text/bitmap_label.h"

using namespace engine;
using namespace Staging;

namespace {

constexpr Point kKnocks[] = { { 0, -20 }, { 0, 20 }, { 20, -20 }, { -20, -20 }, { 20, 20 },
    { -20, 20 } }; // indexed by BattleScriptHurt::Direction

void addBloodLabel(BattleCard& card, const BattleScriptHurt& hurt)
{
    auto* number = addEffect(&card, { .file = "publish/Game/UI/font_diaoxie.ccbi", .z = 10, .delay = hurt.delay });
    if (!number)
        return;
    for (const char* name : { "fontLabel_1", "fontLabel_2" })
        number->with<BitmapLabel>(name, [&](auto& label) { label.setString(std::to_string(hurt.damage)); });
}

}

float BattleActionHurt::play(BattleScene& scene, const BattleScriptHurt& hurt)
{
    // Also returned when there's no card, so the caller's timing stays the same. The flash
    // outlasts it: 0.2 + 0.4 + 0.2 = 0.8 s.
    constexpr float kLength = 0.4f;
    auto* card = scene.getCard(hurt.cardIndex);
    if (!card)
        return kLength;
    auto* knock = easeIn(0.1f)(MoveBy::create(kLength / 2, kKnocks[hurt.direction]));
    card->runAction(after(hurt.delay, knock, knock->reverse()));
    auto* flash = TintBy::create(0.2f, 0, -200, -200);
    card->getBody()->runAction(after(hurt.delay, flash, after(0.4f, flash->reverse())));
    addBloodLabel(*card, hurt);

    auto* bar = card->getHPBar()->getProgressTimer();
    // A percentage below 1 isn't used as the target. The bar loses a fifth of its present value
    // instead, for example from 50 to 40. That value is read now, not when the delay is over.
    float from = bar->getPercentage(), to = hurt.hpPercent >= 1 ? float(hurt.hpPercent) : from * 4 / 5;
    log("percent: %f -> %f", from, to);
    bar->runAction(after(hurt.delay, ProgressFromTo::create(0.2f, from, to)));
    return kLength;
}

// `hurts` is a copy, because the direction and delay of its entries are overwritten here.
void BattleActionHurt::playAll(BattleScene& scene, std::vector<BattleScriptHurt> hurts, Point source, float delay)
{
    for (auto& hurt : hurts) {
        if (auto* card = scene.getCard(hurt.cardIndex)) {
            hurt.setAttackDirection(card->getPosition() - source);
            hurt.delay = delay;
            play(scene, hurt);
        }
    }
}
