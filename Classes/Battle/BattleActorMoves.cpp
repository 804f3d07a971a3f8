// How an actor attacks, and how it reacts to attacks.
#include "Battle/BattleActor.h"

#include "Battle/BattleMovie.h"
#include "Battle/render/actions/Staging.h"
#include "Battle/Steps.h"
#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "engine/scene/particles.h"
#include "Extensions/ZQCCBNode.h"

#include <cmath>
#include <numbers>

using namespace engine;

// A dart flies along a curve. Its control points, `bend1` and `bend2`, are fractions of the way to the target.
struct BattleActor::Dart {
    // `delay` is in seconds and counts from the throw, so that the darts of a volley start one
    // after another.
    float delay, scale;
    Point bend1, bend2;
};

namespace {
constexpr const char* kStruckBackTimeline = "beiji_01_down";

bool isNearlyZero(float value)
{
    return std::abs(value) < 0.0001f;
}

// Moves the node to a random place up to 10 units from its origin on each axis. A random number of
// 0 gives -10, and 2^30 gives (0.5 * 2 - 1) * 10 = 0.
void jolt(Node* node)
{
    auto offset = [] { return float(Random::next() / 2147483648.0 * 2 - 1) * 10; };
    node->setPosition({ offset(), offset() });
}

// Returns the rotation of a dart that flies along `way`. The dart's picture points down.
float headingOf(Point way)
{
    // A way straight down has the angle -90 degrees, so the result is -90 + 90 = 0 and the picture
    // isn't turned. A way to the right has the angle 0 and gives -90.
    return -90 - way.angle() * 180 / std::numbers::pi_v<float>;
}
}

void BattleActor::stand()
{
    playTimeline("zhanli");
}

// Starts a chain in which each step schedules the next: JumpUp, JumpDown, AttackEnd, Back. The
// offset points from the target to the attacker and is 100 units long. With the attacker at (0, 0)
// and the target at (0, 300), it is (0, -100).
void BattleActor::Attack(
    BattleActor& target, const std::string& timeline, int hits, const std::string& sound, bool struckBack)
{
    m_state = kBusy;
    m_melee = { &target, (m_position - target.m_position).unit() * 100, timeline, sound };
    m_hitsLeft = hits;
    m_struckBack = struckBack;
    playTimeline("qitiao", &BattleActor::JumpUp);
}

// Moves the attacker's card to one of the target's layers, so that the two cards overlap correctly.
void BattleActor::JumpUp()
{
    // The card may still be on an earlier target's layer. Going home first also removes the actor
    // from that target's guests, before a new host is stored.
    goHome();
    // A target that is itself the guest of another actor isn't used as a host. Otherwise two
    // actors who attack each other could be nested in one another's layers.
    if (BattleActor* target = m_melee.target; target && target != this && !target->m_host) {
        m_host = target;
        target->m_guests.emplace_back(this);
        m_moveNode->removeFromParent(false);
        (target->IsEnemy() ? target->m_dartLayerFront : target->m_dartLayerBack)->addChild(m_moveNode, 0);
        m_moveNode->setPosition(m_melee.offset);
    }
    playTimeline("luodi", &BattleActor::JumpDown);
}

// Runs once for each hit, since Back calls it again while hits are left. With three hits, the
// counter falls to 2, 1 and 0, and the combo word appears for the first two.
void BattleActor::JumpDown()
{
    if (!playTimeline(m_melee.timeline, &BattleActor::AttackEnd))
        log("attack anim error: %s", m_melee.timeline);
    BattleMovie::Instance()->PlaySound(m_melee.sound);
    // The card moves 20 units closer for the blow, for example from (0, -100) to (0, -80).
    // AttackEnd moves it back by the same fifth of the offset.
    m_moveNode->setPosition(m_melee.offset * 0.8f);
    if (--m_hitsLeft > 0)
        showCombo();
}

void BattleActor::AttackEnd()
{
    m_moveNode->runAction(MoveBy::create(0.1f, m_melee.offset * 0.2f));
    after(0.3f, &BattleActor::Back);
}

// Can run twice for the last hit. If the attacker is struck back, hurt02 plays first, then HurtEnd
// clears `m_struckBack` and calls this again, and only then does the card go home.
void BattleActor::Back()
{
    if (m_hitsLeft > 0)
        return JumpDown();
    // Subtracting the offset gives a point on the target's side, so the attacker is knocked away
    // from the target.
    if (m_struckBack)
        return hurt02(m_position - m_melee.offset, 0, kStruckBackTimeline, false);
    goHome();
    stand();
    DoEnd();
}

// Keeps both sides of the link consistent: `m_host` here and `m_guests` in the host. If the card
// is already home, only its position is reset.
void BattleActor::goHome()
{
    if (BattleActor* host = std::exchange(m_host, nullptr))
        std::erase_if(host->m_guests, [this](const auto& guest) { return guest == this; });
    if (m_moveNode->getParent() != m_root) {
        m_moveNode->removeFromParent(false);
        m_root->addChild(m_moveNode, 0);
    }
    m_moveNode->setPosition({});
}

void BattleActor::showCombo()
{
    showShadow(kComboFont, 0);
    showFont(kComboFont, 0.02f);
}

// Only the target's position is kept, so later throws fly to where the target stood when the
// attack began.
void BattleActor::Emit(
    const BattleActor& target, const std::string& dartFile, int hits, EMIT_TYPE type, bool struckBack)
{
    m_state = kBusy;
    m_throw = { target.m_position, dartFile, type };
    m_hitsLeft = hits;
    m_emitStruckBack = struckBack;
    EmitOnce();
}

void BattleActor::EmitOnce()
{
    static constexpr Dart kSingle { 0, 0.9f, { 0.5f, 0.3f }, { 0.7f, 0.5f } };
    // The delayed calls below keep references to these darts, so the array must be static and
    // outlive this method.
    static constexpr Dart kVolley[] = {
        { 0, 0.6f, { 0.3f, 0.3f }, { 0.7f, 0.7f } },
        { 0.1f, 0.5f, { 0.33f, 0.33f }, { 0.66f, 0.66f } },
        { 0.2f, 0.7f, { 0.36f, 0.36f }, { 0.63f, 0.63f } },
    };
    // This counts the hit and may already end the move. The darts are launched independently and
    // don't hold up the sequence.
    EmitAction();
    if (m_throw.type == kOneDart)
        return EmitDart(kSingle);
    for (const auto& dart : kVolley)
        m_delayedCalls.after(dart.delay, [this, &dart] { EmitDart(dart); });
}

// After its last throw the actor is idle, although the dart is still in flight.
void BattleActor::EmitAction()
{
    auto jerk = [](float seconds, float up, float skew) {
        return Spawn::create(MoveBy::create(seconds, { 0, up }), SkewBy::create(seconds, 0, skew));
    };
    // The three jerks cancel out: -20 + 80 - 60 = 0 for the height and -10 + 40 - 30 = 0 for the
    // skew. They last 0.2 seconds, and the next throw starts when they end.
    m_body->runAction(Sequence::create(jerk(0.1f, -20, -10), jerk(0.04f, 80, 40), jerk(0.06f, -60, -30)));
    if (--m_hitsLeft > 0) {
        showCombo();
        after(0.2f, &BattleActor::EmitOnce);
    } else if (m_emitStruckBack)
        hurt02(m_throw.target, 0.6f, kStruckBackTimeline, false);
    else
        DoEnd();
}

// If there's no card or the dart's file can't be loaded, the dart is left out. The actor's move
// still continues, because EmitAction schedules it.
void BattleActor::EmitDart(const Dart& dart)
{
    auto* node = m_card ? ZQCCBNode::create(m_throw.dartFile) : nullptr;
    if (!node)
        return;
    for (int i = 1; i <= 9; ++i)
        if (auto* trail = node->optionalMember<Particles>(format("particle0%d", i)))
            trail->setPositionType(Particles::Relative);

    // The dart is a child of the attacker's layer, so its path is relative to the attacker. For a
    // single dart and a way of (200, 400), the control points are (100, 120) and (140, 200), and
    // the flight ends at (200, 500).
    const Point way = m_throw.target - m_position;
    auto along = [&](Point share) { return Point { way.x * share.x, way.y * share.y }; };
    const BezierConfig flight { way + Point { 0, 100 }, along(dart.bend1), along(dart.bend2) };
    node->setScale(dart.scale);
    node->setPosition(0, 80);
    // A curve of this kind leaves towards its first control point and arrives from its second one.
    // The dart turns from the one heading to the other during the flight.
    node->setRotation(headingOf(flight.controlPoint1));
    auto* fly =
        Spawn::create(BezierTo::create(0.2f, flight), RotateTo::create(0.2f, headingOf(way - flight.controlPoint2)));
    node->runAction(Sequence::create(EaseOut::create(fly, 1.4f), RemoveSelf::create()));
    (IsEnemy() ? m_dartLayerFront : m_dartLayerBack)->addChild(node);
}

// The body shrinks during `crouch`, waits for `crouch + hold`, then returns to full size at once.
// With 0.2 and 0.5 seconds this takes 0.2 + 0.7 = 0.9 seconds, the same time for which the actor
// is busy.
void BattleActor::Chant(float crouch, float hold)
{
    m_body->runAction(
        Sequence::create(ScaleTo::create(crouch, 0.9f), Staging::after(crouch + hold, ScaleTo::create(0, 1))));
    busyFor(2 * crouch + hold);
}

// A `shake` of zero means a single short hit of 0.3 seconds. Otherwise the tint is rounded up to
// tenths of a second: a shake of 0.25 gives 0.3 + 0.02 = 0.32 seconds. Only with `ends` does this
// method make the actor busy.
void BattleActor::Hurt(float delay, float shake, float rate, bool ends)
{
    const bool once = isNearlyZero(shake);
    // The figure turns red only once, however long it trembles. If a whole side flickered, it could trigger a seizure.
    const float length = once ? 0.3f : std::ceil(shake / 0.1f) * 0.1f + 0.02f;
    const float reddening = once ? 0.2f : 0.08f;
    auto* tint =
        Sequence::create(TintTo::create(reddening, 255, 0, 0), TintTo::create(length - reddening, 255, 255, 255));
    if (ends)
        busyFor(delay + tint->getDuration());
    m_body->runAction(Staging::after(delay, tint));

    // `rate` is the number of jolts per second, and zero means 20. A shake of 0.6 seconds at a
    // rate of 4 has steps of 0.25 seconds, so 2.4 is rounded up to 3 jolts.
    const float step = 1 / (isNearlyZero(rate) ? 20 : rate);
    auto* oneJolt = Sequence::create(Call::create(Callback<void(Node*)>(&jolt)), Delay::create(step));
    auto* jolts = Repeat::create(oneJolt, int(std::ceil((once ? 0.3f : shake) / step)));
    // Each jolt leaves the body at a random offset, so the last action must put it back at its
    // origin.
    m_bodyNode->runAction(Staging::after(delay, Sequence::create(jolts, Place::create({}))));
}

void BattleActor::hurt02(Point source, float delay, const std::string& timeline, bool hitBack)
{
    m_state = kBusy;
    m_hurtSource = source;
    m_hitBack = hitBack;
    // The timeline's name is captured by value, because the caller's string may be gone when the
    // delay is over.
    m_delayedCalls.after(delay, [this, timeline] { StartHurt(timeline); });

    const Point away = (m_position - source).unit();
    // The knock is weaker vertically. If the actor is (30, 40) away from the source, the direction
    // is (0.6, 0.8) and the knock is (30, 24). The last step below takes the same distance back,
    // so the card ends where it began.
    const Point knock { away.x * 50, away.y * 30 };
    log("actor hurt02: [%f %f]", knock.x, knock.y);
    m_moveNode->runAction(steps({ { delay }, { 0.04f, knock, 6 }, { 0.2f }, { 0.1f, -knock } }));
}

// If the timeline can't be played, HurtEnd isn't awaited: its call is cancelled and the flags that
// it would have handled are cleared. The move ends here instead, so the battle doesn't wait for
// this actor.
void BattleActor::StartHurt(const std::string& timeline)
{
    if (playTimeline(timeline, &BattleActor::HurtEnd))
        return;
    log("hurt anim error: %s", timeline);
    m_timelineEnd.cancel();
    m_hitBack = m_struckBack = m_emitStruckBack = false;
    DoEnd();
}

// Each flag is cleared as it is read, because lunge and Back can both lead here again. Hitting
// back comes first, then the rest of the actor's own attack, and only after these does the actor
// stand idle.
void BattleActor::HurtEnd()
{
    if (std::exchange(m_hitBack, false))
        return lunge();
    if (std::exchange(m_struckBack, false))
        return Back();
    m_emitStruckBack = false;
    stand();
    DoEnd();
}

void BattleActor::lunge()
{
    // The return from the knock may still be running. It would add its movement to the lunge, so
    // it's stopped first.
    m_moveNode->stopAllActions();
    m_moveNode->setPosition((m_hurtSource - m_position).unit() * 40);
    m_moveNode->runAction(MoveTo::create(0.2f, {}));
    const char* timeline = IsEnemy() ? "pugong01_down" : "pugong01_up";
    if (!playTimeline(timeline, &BattleActor::HurtEnd))
        log("hitback anim error: %s", timeline);
}

// Shows only the word and its shadow. The card's movement is in sideStep, and the actor stays busy
// until the move is ended elsewhere.
void BattleActor::Dodge(float delay)
{
    m_state = kBusy;
    m_dodge = true;
    showFont(kDodgeFont, delay);
    showShadow(kDodgeFont, delay + 0.1f);
}

// Only the dodging card should move. But the dart layers move along with it, and one of them may contain the attacker's
// card. So the layers are also moved in the opposite direction.
void BattleActor::sideStep()
{
    auto* aside = steps({ { 0.1f, { 60, 0 }, kEasesOut } });
    auto* back = aside->reverse();
    m_moveNode->runAction(Sequence::create(aside, back));
    // Each layer needs actions of its own, since one action can't drive two nodes. The shifts of
    // 60 and -60 cancel out at every moment only if duration and easing match those of the card.
    for (const auto& layer : { m_dartLayerBack, m_dartLayerFront }) {
        auto* against = steps({ { 0.1f, { -60, 0 }, kEasesOut } });
        layer->runAction(Sequence::create(against, against->reverse()));
    }
    after(0.2f, &BattleActor::DoActionEnd);
}

void BattleActor::Parry(float delay)
{
    m_state = kBusy;
    after(delay, &BattleActor::ParryHit);
}

void BattleActor::ParryHit()
{
    playTimeline("gedang");
    showFont(kParryFont, 0.02f);
    showShadow(kParryFont, 0);
}

void BattleActor::recoil()
{
    m_dodge = false;
    // The two steps cancel out and last 0.2 seconds, so the card is back in place 0.1 seconds
    // before the action ends.
    m_moveNode->runAction(steps({ { 0.1f, { 0, -40 }, kEasesOut }, { 0.1f, { 0, 40 }, kEasesOut } }));
    after(0.3f, &BattleActor::DoActionEnd);
}
