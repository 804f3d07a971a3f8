/*
 * Stages the openings of a battle by combining camera moves, entrances, titles and shakes. Each
 * play method sets up its steps with delays and returns a length in seconds. The camera moves and
 * entrances are temporary objects that are gone once their own play has returned, so their later
 * steps must not refer to them. Openings that keep cards back call hideCardsBut before the camera
 * moves.
 */
#include "Battle/render/actions/Openings.h"

#include "Battle/render/actions/Staging.h"
#include "Battle/render/actions/subActions/Camera.h"
#include "Battle/render/actions/subActions/Entrances.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/BattleScene.h"
#include "Battle/render/CardCCBNode.h"
#include "Battle/render/CardSprite.h"

#include <algorithm>

using namespace engine;
using namespace Staging;

namespace {

// The attackers come second, so they're hidden even if `shown` is one of them.
void hideCardsBut(int shown, BattleScene& scene, const BattleScript& script)
{
    for (auto& hurt : script.hurtScripts)
        if (auto* card = findCard(scene, hurt.cardIndex))
            card->setVisible(hurt.cardIndex == shown);
    for (int index : script.attackIndices)
        if (auto* card = findCard(scene, index))
            card->setVisible(false);
}

// Takes the script by value, so the new delay doesn't reach the caller's script.
float zoomOutAfter(float seconds, BattleScene& scene, BattleScript script)
{
    script.delay = seconds;
    return seconds + BattleActionZoomOut().play(scene, script);
}

void strikeFromHiding(BattleCard& enemy)
{
    addEffect(&enemy,
        { .file = "publish/Game/go/touxi_02.ccbi",
            .z = 100,
            .delay = 0.4f,
            .position = middleOf(enemy.getBody()) * enemy.getBody()->getScale() });
    // The moves of 20 up and 20 down cancel out, so the card ends where it stood.
    enemy.runAction(
        after(0.4f, easeIn(3)(MoveBy::create(0.1f, { 0, 20 })), easeIn(3)(MoveBy::create(0.2f, { 0, -20 }))));
}

void springAmbush(BattleScene& scene, const BattleScript& script)
{
    for (auto& hurt : script.hurtScripts)
        if (auto* card = scene.getCard(hurt.cardIndex))
            strikeFromHiding(*card);

    Point sum;
    for (int index : script.attackIndices) {
        if (auto* card = scene.getCard(index)) {
            card->setOpacity(0);
            BattleActionBottomTouXi().play(scene, { .attackIndices = { index } });
            sum += card->getPosition();
        }
    }
    if (!scene.getCard(script.getFirstAttackIndex()))
        return;
    // For cards at x = -200, 0 and 200 with y = -300, the sum { 0, -900 } gives the centre { 0,
    // -300 }, and the effects appear at { 0, -500 }.
    Point hideout = sum / 3 + Point { 0, -200 }; // assumes a party of three
    auto* field = scene.getCardRootExt();
    addEffect(field, { .file = "publish/Game/go/touxi_languang.ccbi", .z = 100, .position = hideout });
    addEffect(field, { .file = "publish/Game/go/texiao_shuye01.ccbi", .z = 20, .delay = 0.2f, .position = hideout });
}

}

float BattleActionTitleShow::play(BattleScene& scene, const BattleScript& script)
{
    hideCardsBut(script.getFirstHurtIndex(), scene, script);
    // The length of the zoom in becomes the delay of the zoom out, so one follows the other. The
    // title runs alongside and doesn't count towards the length.
    float length = zoomOutAfter(BattleActionZoomIn().play(scene, script), scene, script);
    BattleActionYuDiTitle().play(scene, { .delay = 0.1f });
    return length;
}

float BattleActionCardShow::play(BattleScene& scene, const BattleScript& script)
{
    float length = 0;
    int count = int(script.attackIndices.size());
    for (int turn = 0; turn < count; ++turn) {
        BattleScript one { .delay = 0.1f * float(turn), .attackIndices = { script.attackIndices[size_t(turn)] } };
        // The entrances overlap, so the longest one counts and not their sum.
        length = std::max(length, BattleActionBottom().play(scene, one));
    }
    // The ground shakes whenever a card lands.
    auto* allButLast =
        Repeat::create(Sequence::create(shake(0.09f, 0.3f), Delay::create(0.01f)), std::max(count - 1, 0));
    // One round takes 0.09 + 0.01 = 0.1 seconds, the same as the gap between two cards. With three
    // cards, the shakes start at 0.3, 0.4 and 0.5.
    scene.getShakeRoot()->runAction(after(0.3f, allButLast, shake(0.1f, 0.3f)));
    return length;
}

float BattleActionTouxiShow::play(BattleScene& scene, const BattleScript& script)
{
    // No card has the index -1, so all of them are hidden.
    hideCardsBut(-1, scene, script);
    BattleActionZoomIn().play(scene, script);
    float length = zoomOutAfter(1, scene, script);

    if (auto* title = CardCCBNode::create("publish/Game/go/touxi_01.ccbi")) {
        // The script is copied because the callback runs after play has returned. The scene is
        // only referenced, so it must outlive the title.
        title->setTargetCallBack([&scene, script](Node* played) {
            played->removeFromParent();
            springAmbush(scene, script);
        });
        scene.addOverlay(title);
    } else {
        // Without the title there's no callback to wait for, so a delay of one second takes its
        // place.
        scene.runAction(after(1, call([&scene, script] { springAmbush(scene, script); })));
    }
    playSound("fightquanjiao", 0.2f);
    return length + 0.6f;
}

float BattleActionBlackScreen::play(BattleScene& scene, const BattleScript& script)
{
    scene.setVisible(false);
    // Hiding a node doesn't stop its actions, so the scene can make itself visible again.
    scene.runAction(after(script.delay, call([&scene] { scene.setVisible(true); })));
    return script.delay;
}
