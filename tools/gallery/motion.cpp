// Shows actions and easings, each on a track of its own.
#include "engine/action/actions.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/sprite.h"
#include "engine/text/label.h"
#include "tools/gallery/page.h"

using namespace engine;

namespace {

constexpr float kSeconds = 1.6f, kWay = 380;

// Creates a new action on every call, so that no two rows share one.
IntervalAction* way()
{
    return MoveBy::create(kSeconds, { kWay, 0 });
}

// The table holds functions, not actions, so nothing is created until the page calls `make`. The
// casts give all the lambdas the return type that the pointer needs.
const struct {
    const char* name;
    Action* (*make)();
} kMotions[] = {
    { "MoveBy", [] { return static_cast<Action*>(way()); } },
    { "EaseIn 3", [] { return static_cast<Action*>(EaseIn::create(way(), 3)); } },
    { "EaseOut 3", [] { return static_cast<Action*>(EaseOut::create(way(), 3)); } },
    { "ExpIn", [] { return static_cast<Action*>(ExpIn::create(way())); } },
    { "ExpOut", [] { return static_cast<Action*>(ExpOut::create(way())); } },
    { "BackIn", [] { return static_cast<Action*>(BackIn::create(way())); } },
    { "BounceIn", [] { return static_cast<Action*>(BounceIn::create(way())); } },
    { "BounceOut", [] { return static_cast<Action*>(BounceOut::create(way())); } },
    { "JumpBy",
        [] {
            return static_cast<Action*>(JumpBy::create(kSeconds, { kWay, 0 }, 26, 5));
        } },
    { "Move, rotate", [] { return static_cast<Action*>(Spawn::create(way(), RotateBy::create(kSeconds, 720))); } },
    { "Move, fade",
        [] {
            // Both halves take 0.8 seconds, so fading ends together with the movement. The medal
            // must be visible again by then, because the loop restores only its position.
            return static_cast<Action*>(
                Spawn::create(way(), Sequence::create(FadeOut::create(kSeconds / 2), FadeIn::create(kSeconds / 2))));
        } },
    { "Move, tint",
        [] {
            // The second tint returns to white for the same reason: the next round would otherwise
            // start with a red medal.
            return static_cast<Action*>(Spawn::create(way(),
                Sequence::create(
                    TintTo::create(kSeconds / 2, 255, 90, 90), TintTo::create(kSeconds / 2, 255, 255, 255))));
        } },
    { "Blink", [] { return static_cast<Action*>(Spawn::create(way(), Blink::create(kSeconds, 6))); } },
};

class MotionPage : public Page {
public:
    static MotionPage* create() { return make<MotionPage>(); }

    bool init() override
    {
        if (!Page::init())
            return false;
        auto* panel = NineSlice::createWithFrame(galleryFrame("panel.png"));
        panel->setPreferredSize({ 620, 868 });
        panel->setPosition(320, 440);
        addChild(panel);
        // The 13 rows go from y = 830 down to 50. The panel ends at y = 6, so another row, at -15,
        // would lie below it.
        float y = 830, step = 65;
        for (auto& motion : kMotions) {
            auto* label = Label::create(motion.name, "", 20);
            label->setFillColor({ 0x75, 0x34, 0x14 });
            label->setAnchorPoint({ 0, 0.5f });
            label->setPosition(30, y);
            addChild(label);
            auto* track = NineSlice::createWithFrame(galleryFrame("well.png"), { 6, 6, 6, 6 });
            track->setPreferredSize({ kWay + 60, 12 });
            // The track is centred on the medal's way, which goes from x = 180 to 560. Being 60
            // wider, it reaches from 150 to 590, 30 beyond each end.
            track->setPosition(180 + kWay / 2, y - 18);
            addChild(track);
            auto* medal = Sprite::createWithFrame(galleryFrame("medal_5.png"));
            medal->setScale(0.6f);
            medal->setPosition(180, y);
            // The movements are relative, so without `Place` each round would start 380 further to
            // the right. The pause before it shows the end position, and the one after it shows
            // the start. A round takes 1.6 + 0.4 + 0.2 = 2.2 seconds.
            medal->runAction(RepeatForever::create(
                Sequence::create(motion.make(), Delay::create(0.4f), Place::create({ 180, y }), Delay::create(0.2f))));
            addChild(medal);
            y -= step;
        }
        return true;
    }
};

}

Page* motionPage()
{
    return MotionPage::create();
}
