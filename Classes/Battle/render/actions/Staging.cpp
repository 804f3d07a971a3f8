/*
 * Builds the shared pieces of the battle's animations, from eased leaps and shakes to effects,
 * sounds and card lookup. The functions keep no state between calls. Only onBeats() spreads its
 * work over several frames: the runner executes a Metronome, which calls back from later frames,
 * so whatever the callback captures must still exist at the last beat.
 */
#include "Battle/render/actions/Staging.h"

#include "Battle/BattleMovie.h"
#include "Battle/render/BattleScene.h"
#include "Battle/render/CardCCBNode.h"
#include "Battle/render/effects/ShakeAction.h"

#include <algorithm>

using namespace engine;

namespace {

class Metronome : public IntervalAction {
public:
    using SetUp = std::function<void(size_t, float)>;

    bool init(Staging::Beats beats, SetUp setUp)
    {
        m_beats = beats;
        m_setUp = std::move(setUp);
        return initWithDuration(timeOf(beats.count));
    }
    void update(float) override
    {
        // Each effect is set up this many seconds before its beat, so that it's ready in time even at the highest play
        // speed.
        constexpr float kAhead = 0.2f;
        // One frame can reach several beats, hence the loop, and m_next ensures that each beat is
        // set up once. With the first beat at 1 s and a gap of 0.1 s, a frame at 0.85 s sets up
        // beat 0 with 0.15 s left, while beat 1 waits until 0.9 s. A late frame passes 0 instead
        // of a negative wait.
        for (; m_next < m_beats.count && timeOf(m_next) - kAhead <= m_elapsed; ++m_next)
            m_setUp(m_next, std::max(timeOf(m_next) - m_elapsed, 0.0f));
    }
    Action* copyWithZone() const override { return copied(make<Metronome>(m_beats, m_setUp)); }

private:
    float timeOf(size_t beat) const { return m_beats.first + float(beat) * m_beats.gap; }

    Staging::Beats m_beats {};
    SetUp m_setUp;
    size_t m_next = 0;
};

}

namespace Staging {

Action* Pace::operator()(Action* action) const
{
    return easesOut ? EaseOut::create(action, rate) : EaseIn::create(action, rate);
}

Action* leap(std::span<const Step> steps, float scale, float way)
{
    std::vector<Action*> actions;
    // The rise is relative but the scale is absolute. For a card to end as it began, the rises
    // must add up to 0 and the last shape must be { 1, 1 }.
    for (auto& [seconds, rise, shape, pace] : steps)
        actions.push_back(pace(together(
            MoveBy::create(seconds, { 0, rise * way }), ScaleTo::create(seconds, shape.x * scale, shape.y * scale))));
    return Sequence::create(actions);
}

Action* shake(float seconds, float strength)
{
    return ShakeAction::create(seconds, strength, 0, 1, true);
}

float onBeats(Node* runner, Beats beats, std::function<void(size_t, float)> setUp)
{
    auto* metronome = make<Metronome>(beats, std::move(setUp));
    runner->runAction(metronome);
    return metronome->getDuration();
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
