#include "Battle/render/actions/Staging.h"

#include "Battle/BattleMovie.h"
#include "Battle/render/BattleScene.h"
#include "Battle/render/CardCCBNode.h"
#include "Battle/render/effects/ShakeAction.h"

using namespace engine;

namespace Staging {

Action* Pace::operator()(Action* action) const
{
    return easesOut ? EaseOut::create(action, rate) : EaseIn::create(action, rate);
}

Action* leap(std::span<const Step> steps, float scale, float way)
{
    std::vector<Action*> actions;
    for (auto& [seconds, rise, shape, pace] : steps)
        actions.push_back(pace(together(
            MoveBy::create(seconds, { 0, rise * way }), ScaleTo::create(seconds, shape.x * scale, shape.y * scale))));
    return Sequence::create(actions);
}

Action* shake(float seconds, float strength)
{
    return ShakeAction::create(seconds, strength, 0, 1, true);
}

CardCCBNode* addEffect(Node* parent, const Effect& effect)
{
    auto* node = CardCCBNode::create(effect.file, effect.delay);
    if (!node)
        return nullptr;
    node->setPosition(effect.position);
    node->setScale(effect.scale);
    node->setRotation(effect.rotation);
    parent->addChild(node, effect.z);
    return node;
}

Point middleOf(const Node* node)
{
    Size size = node->getContentSize();
    return { size.width / 2, size.height / 2 };
}

void playSound(const char* name, float delay)
{
    BattleMovie::Instance()->PlaySound(name, delay);
}

BattleCard* findCard(const BattleScene& scene, int index)
{
    auto* card = scene.getCard(index);
    if (!card)
        log("action card index error: %d", index);
    return card;
}

}
