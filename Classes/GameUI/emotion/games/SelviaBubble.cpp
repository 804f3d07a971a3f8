// A game in which the player blows a bubble. During each breath a bar fills, and the player must tap whenever the bar's
// moving end is in a marked zone. If the player hits all zones, the bubble grows. At its fifth size the bubble flies
// away, and can be tapped for points.

#include "engine/action/actions.h"
#include "engine/base/format.h"
#include "engine/draw/nine_slice.h"
#include "Extensions/ZQNumberTo.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/emotion/games/EmotionGame.h"
#include "ModelManager/affection/EmotionManager.h"

using namespace engine;

namespace {

// A breath is one filling of the bar. onPhase starts the first bubble, and newBubble the first
// breath. The breath ends in onMiss, by a bad tap or a full bar, or in grow or fly once all zones
// are hit. onMiss and grow start the next breath, while fly schedules newBubble. m_zones holds the
// zones of the current breath, and m_zoneMarks the pictures that show them.
class SelviaBubble : public EmotionGame {
public:
    bool init() override;

private:
    enum Face { kShy, kConfused };
    struct Zone { // in percent of the bar's length
        int start = 0, length = 0;
        bool isHit = false;
    };
    static constexpr int kZones = 5, kFlying = 5, kTapsAFlight = 4;

    void onPhase(Phase phase) override;
    ZQProgressView& bar() const { return node<ZQProgressView>("prg"); }

    void newBubble(float = 0);
    void startBreath(float = 0);
    void layZones();
    void showZones();
    void onBlow();
    void onMiss();
    void grow();
    void fly();
    void onBubbleTapped();
    void increaseScore(int points);
    void showFacePop(Face face, float seconds);

    LoadedSheets m_sheet { "publish/story/play/play_all01.plist" };
    Ref<ZQCCBNode> m_bubble;
    std::array<Ref<ZQCCBNode>, 2> m_faces;
    std::vector<Ref<NineSlice>> m_zoneMarks;
    std::vector<Zone> m_zones;
    // The time in which the bar fills. It starts at 3 and falls by 0.01 per point to no less than
    // 1.5, which takes about 150 points.
    float m_breathTime = 0;
    // The bubble's size now, and the largest size that this bubble has had. 0 means that there's no bubble yet.
    int m_size = 0, m_bestSize = 0;
    int m_flightTaps = 0;
};

bool SelviaBubble::init()
{
    if (!setUp({ kBubbleGame, "publish/story/play/bubble.ccbi", "pveshijian2", 1 }))
        return false;
    // Reacts when the finger goes down, because the bar keeps moving and a release would be
    // measured too late.
    bind("button", &SelviaBubble::onBlow, kTouchDown);
    // The marks are made once and reused for every breath. There are kZones of them because
    // layZones never makes more zones. They are siblings of the bar, so that showZones can place
    // them relative to the bar's position.
    for (int i = 0; i < kZones && bar().getParent(); ++i)
        if (auto* mark = NineSlice::createWithFrameName("tiao3.png", { .left = 1, .right = 1 })) {
            // With the anchor at the left edge, a mark's position is the start of its zone.
            mark->setAnchorPoint({ 0, 0.5f });
            mark->setVisible(false);
            bar().getParent()->addChild(mark);
            m_zoneMarks.emplace_back(mark);
        }

    auto& heroine = place("pos_selvia", "publish/story/play/bubselvia.ccbi");
    // The names must keep the order of Face, because showFacePop uses a Face as the index. The
    // index also advances if a scene can't be created, so the other face keeps its place.
    for (int face = 0; auto* name : { "shy", "confusion" })
        if (auto& pop = m_faces[face++] = ZQCCBNode::create(format("publish/story/charactor/pop/%s.ccbi", name))) {
            pop->setVisible(false);
            heroine.with<Node>("pos_face", [&](Node& holder) { holder.addChild(pop.get()); });
        }
    m_bubble = &fileInPlaceholder(heroine, "pos_bubble", "publish/story/play/pop.ccbi");
    m_bubble->bind(this, { { "btn_bubble", &SelviaBubble::onBubbleTapped } });
    return true;
}

void SelviaBubble::onPhase(Phase phase)
{
    if (phase == kPlaying)
        return newBubble();
    // Every phase except kPlaying stops the bar and both timers, otherwise a breath still running
    // could call onMiss and take a life outside the game.
    bar().stopAllActions();
    unschedule(&SelviaBubble::newBubble);
    unschedule(&SelviaBubble::startBreath);
    scene()->setChildVisible("grp_chui", false);
    scene()->setChildVisible("grp_bubble", false);
    m_bubble->setChildVisible("btn_bubble", false);
    if (phase == kGettingReady) {
        restoreLives();
        m_breathTime = 3;
    }
}

void SelviaBubble::newBubble(float)
{
    m_size = m_bestSize = 0;
    scene()->setChildVisible("grp_bubble", false);
    m_bubble->setChildVisible("btn_bubble", false);
    m_bubble->runAnimationByName("little");
    startBreath();
}

void SelviaBubble::startBreath(float)
{
    if (!isPlaying()) // the player's latest point may have ended the game
        return;
    scene()->setChildVisible("grp_chui", true);
    bar().stopAllActions();
    bar().setPercentage(0);
    // If the bar reaches 100 before all zones are hit, the breath counts as a miss. Each new
    // breath must stop the old sequence first, or its onMiss would still come.
    bar().runAction(Sequence::create(
        ZQNumberFromTo::create(m_breathTime, 0, 100), Call::create(UiAction<>(&SelviaBubble::onMiss).on(this))));
    layZones();
    showZones();
}

// Makes up to three attempts to place each zone where it doesn't touch another zone. If all attempts fail, the zone is
// left out.
void SelviaBubble::layZones()
{
    constexpr int kGap = 5;
    m_zones.clear();
    // Up to a score of 4 there is a single zone. After that the limit given to roll rises by one
    // for every 5 points, for example roll(3) at a score of 12.
    const int wanted = std::min(kZones, 1 + (score() > 4 ? roll(score() / 5 + 1) : 0));
    for (int i = 0; i < wanted; ++i)
        for (int tries = 0; tries < 3; ++tries) {
            // Later zones may start further left: the first uses 50 + roll(40), the fifth 30 +
            // roll(60). The two numbers always add up to 90, which leaves room for a length of up
            // to 10 before the bar's end.
            const Zone zone { 50 - 5 * i + roll(5 * i + 40), 10 - roll(6) };
            // A zone from 60 to 70 forces another one to start after 75 or to end before 55.
            if (std::ranges::all_of(m_zones, [&](auto& other) {
                    return other.start + other.length + kGap < zone.start
                        || zone.start + zone.length < other.start - kGap;
                })) {
                m_zones.push_back(zone);
                break;
            }
        }
}

void SelviaBubble::showZones()
{
    const float percent = bar().getContentSize().width / 100;
    for (size_t i = 0; i < m_zoneMarks.size(); ++i) {
        auto& mark = *m_zoneMarks[i];
        mark.setVisible(i < m_zones.size());
        if (i >= m_zones.size())
            continue;
        // Zones count from the bar's left end, but its position is taken as its middle, hence the
        // 50. On a bar 400 points wide, a zone that starts at 60 is placed 40 points to the right
        // of the middle.
        mark.setPosition(bar().getPosition() + Point { percent * float(m_zones[i].start - 50), 0 });
        mark.setPreferredSize({ percent * float(m_zones[i].length), mark.getPreferredSize().height });
        // A zone that has been hit fades, so the player sees which ones are left.
        mark.setOpacity(m_zones[i].isHit ? 50 : 155);
    }
}

void SelviaBubble::onBlow()
{
    const float reached = bar().getPercentage();
    // Both ends of a zone count as hits. Zones already hit are found too, so a second tap in the
    // same zone is no miss.
    auto zone = std::ranges::find_if(m_zones,
        [=](auto& some) { return float(some.start) <= reached && reached <= float(some.start + some.length); });
    if (zone == m_zones.end())
        return onMiss();
    zone->isHit = true;
    showZones();
    sound("chuipaopao");
    // Sizes 0 to 3 grow by one, and size 4 takes off. Until the last zone is hit, the bar simply
    // runs on.
    if (std::ranges::all_of(m_zones, &Zone::isHit))
        m_size + 1 < kFlying ? grow() : fly();
}

// Called for a tap outside the zones and for a bar that ran full. A bubble protects the player: it
// loses one size, and the next breath starts at once. Only without a bubble does a miss cost a
// life and a pause.
void SelviaBubble::onMiss()
{
    constexpr float kBreak = 2;
    bar().stopAllActions();
    if (m_size > 0) {
        sound("nvheng");
        // The animation is named after the old and the new size, such as "s32", so it must be
        // chosen before m_size changes.
        m_bubble->runAnimationByName(format("s%d%d", m_size, m_size - 1));
        --m_size;
        return startBreath();
    }
    sound("shiluo");
    showFacePop(kConfused, 0.5f);
    scene()->setChildVisible("grp_chui", false);
    // Scheduled before the life is taken, so that if the loss ends the game, onPhase finds this
    // timer and can remove it.
    scheduleOnce(&SelviaBubble::startBreath, kBreak);
    loseLife();
}

void SelviaBubble::grow()
{
    m_bubble->runAnimationByName(format("b%d%d", m_size, m_size + 1));
    // Only a new largest size scores. A bubble that shrinks from 3 to 2 and grows back to 3 earns
    // nothing the second time.
    if (++m_size > m_bestSize) {
        m_bestSize = m_size;
        increaseScore(1);
    }
    // Comes after the scoring, because the new score decides the length of the breath and the
    // number of zones.
    startBreath();
}

// Replaces the bar with a bubble that can be tapped until newBubble starts over. A bubble is worth
// at most 13 points: 4 for growing, 1 for taking off and 8 for the taps.
void SelviaBubble::fly()
{
    constexpr float kFlight = 3;
    m_size = kFlying;
    m_flightTaps = 0;
    bar().stopAllActions();
    scene()->setChildVisible("grp_chui", false);
    scene()->setChildVisible("grp_bubble", true);
    m_bubble->setChildVisible("btn_bubble", true);
    m_bubble->runAnimationByName("fly");
    showFacePop(kShy, 1);
    scheduleOnce(&SelviaBubble::newBubble, kFlight);
    increaseScore(1);
}

void SelviaBubble::onBubbleTapped()
{
    // The fourth tap hides the button, so one flight gives at most four rewards.
    m_bubble->setChildVisible("btn_bubble", ++m_flightTaps < kTapsAFlight);
    sound("broke");
    increaseScore(2);
}

void SelviaBubble::increaseScore(int points)
{
    // Every point also makes the game faster, so points must be added here and not with addScore
    // directly.
    m_breathTime = std::max(1.5f, m_breathTime - 0.01f * float(points));
    addScore(points);
}

void SelviaBubble::showFacePop(Face face, float seconds)
{
    auto& pop = m_faces[face];
    if (!pop)
        return;
    pop->setVisible(true);
    pop->runAnimationByName("tipani");
    pop->runAction(
        Sequence::create(Delay::create(seconds), Call::create([](Node* shown) { shown->setVisible(false); })));
}

}

void addBubbleGame()
{
    ViewRegistry::add<SelviaBubble>(kBubbleGameView);
}
