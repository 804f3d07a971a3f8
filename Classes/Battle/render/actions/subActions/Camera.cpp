/*
 * Moves the camera for the opening of a battle and stamps the title onto the screen. The camera is
 * made of two nodes of the scene: the move root shifts the field and the scale root enlarges it,
 * so both must run with equal timing. Zooming in leaves them at the close-up, and zooming out
 * brings them back to position 0 and scale 1. The callbacks run after play() has returned, so they
 * copy what they need from the script.
 */
#include "Battle/render/actions/subActions/Camera.h"

#include "Base/GameSize.h"
#include "Battle/BattleActor.h"
#include "Battle/BattleMovie.h"
#include "Battle/render/actions/Staging.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/BattleScene.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"

using namespace engine;
using namespace Staging;

namespace {

constexpr float kCloseUp = 2.8f;

struct Stamp {
    const char* frame;
    Point place; // as fractions of the field's size
    float delay;
    float stay; // chosen so that both stamps disappear at the same time
};
constexpr Stamp kStamps[] = {
    { "font_yudi.png", { 0.472f, 0.382f }, 0, 0.8f },
    { "font_tanhao1.png", { 0.762f, 0.345f }, 0.1f, 0.7f },
};

void blurBackground(BattleScene& scene)
{
    auto* blur = scene.getBlurBG();
    if (!blur)
        return;
    blur->setVisible(true);
    blur->setOpacity(0);
    blur->runAction(FadeIn::create(0.2f));
}

void showWholeField(BattleScene& scene, const std::vector<BattleScriptHurt>& enemies)
{
    scene.addBattleUI();
    if (auto* blur = scene.getBlurBG())
        blur->setVisible(false);
    for (auto& hurt : enemies) {
        if (auto* card = scene.getCard(hurt.cardIndex)) {
            card->setVisible(true);
            card->setOpacity(255);
        }
    }
}

}

float BattleActionZoomIn::play(BattleScene& scene, const BattleScript& script)
{
    auto* target = scene.getCard(script.getFirstHurtIndex());
    if (!target) {
        log("battle action zoom in error: %d", script.getFirstHurtIndex());
        // The scene is otherwise made visible when the camera arrives. Without a target there's no
        // such arrival, so it has to happen here.
        scene.setVisible(true);
        return 0;
    }
    auto* arrive = call([&scene, slot = script.hurtScripts.front().actorSlot] {
        scene.setVisible(true);
        if (auto* actor = BattleMovie::Instance()->GetBattleActor(slot))
            actor->playVoice();
    });
    // The offset is multiplied by the zoom too: an enemy at (100, 50) sends the move root to
    // (-280, -140), the opposite of its place in the enlarged field.
    scene.getMoveRoot()->runAction(
        Sequence::create(MoveTo::create(script.delay, target->getPosition() * -kCloseUp), arrive));
    scene.getScaleRoot()->runAction(ScaleTo::create(script.delay, kCloseUp));
    return script.delay + 1;
}

float BattleActionZoomOut::play(BattleScene& scene, const BattleScript& script)
{
    // The same time and easing as for the scale below, or the field would drift sideways during
    // the zoom.
    scene.getMoveRoot()->runAction(after(script.delay, easeIn(5)(MoveTo::create(0.3f, {}))));
    scene.getScaleRoot()->runAction(
        after(script.delay, call([&scene] { blurBackground(scene); }), easeIn(5)(ScaleTo::create(0.3f, 1)),
            call([&scene, enemies = script.hurtScripts] { showWholeField(scene, enemies); })));
    return 0.4f;
}

float BattleActionYuDiTitle::play(BattleScene& scene, const BattleScript& script)
{
    bool shaken = false;
    for (auto& stamp : kStamps) {
        auto* sprite = Sprite::createWithFrameName(stamp.frame);
        if (!sprite)
            continue;
        sprite->setPosition(stamp.place.x * kGameSize.width, stamp.place.y * kGameSize.height);
        sprite->setScale(5);
        sprite->setOpacity(0);
        scene.addOverlay(sprite, 100);

        float start = script.delay + stamp.delay;
        auto* press = together(easeIn(4)(ScaleTo::create(0.2f, 1)), easeIn(4)(RotateTo::create(0.1f, 10)),
            easeIn(4)(FadeIn::create(0.1f)));
        sprite->runAction(after(start, press, after(stamp.stay, RemoveSelf::create())));
        sprite->runAction(after(start + 0.1f, call([sprite] {
            addEffect(sprite,
                { .file = "publish/Game/go/texiao_yanwu.ccbi", .z = -10, .position = middleOf(sprite), .scale = 2 });
            playSound("fightquanjiao");
        })));
        // The field shakes once, when the first stamp that could be created has been pressed down.
        // If the first picture is missing, the second stamp causes the shake.
        if (!std::exchange(shaken, true))
            scene.getShakeRoot()->runAction(after(start + 0.2f, shake(0.2f, 0.4f)));
    }
    return 0.2f;
}
