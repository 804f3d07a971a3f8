#pragma once

#include "engine/action/actions.h"

#include <functional>
#include <span>

class BattleCard;
class BattleScene;
class CardCCBNode;

// Functions that build the animations ("shows") of the battle's scene.
namespace Staging {

struct Pace {
    float rate = 1;
    bool easesOut = false;

    engine::Action* operator()(engine::Action* action) const;
};
constexpr Pace easeIn(float rate)
{
    return { rate, false };
}
constexpr Pace easeOut(float rate)
{
    return { rate, true };
}

// One step of a leap. The card moves up or down while it's squashed or stretched.
struct Step {
    float seconds;
    float rise;
    engine::Point shape; // width and height, as factors of the card's own scale
    Pace pace = {};
};
// `way` is 1, or -1 to turn the moves upside down.
engine::Action* leap(std::span<const Step> steps, float scale, float way = 1);

template <class... Actions>
engine::Action* after(float seconds, Actions*... actions)
{
    return engine::Sequence::create(engine::Delay::create(seconds), actions...);
}
template <class... Actions>
engine::Action* together(Actions*... actions)
{
    return engine::Spawn::create(actions...);
}
inline engine::Action* call(const engine::Callback<void()>& action)
{
    return engine::Call::create(action);
}
engine::Action* shake(float seconds, float strength); // for the scene's shake root, which moves the whole field

struct Beats { // points in time at equal distances, in seconds
    float first;
    float gap;
    size_t count;
};
// Calls `setUp` shortly before each beat, with the beat's index and the seconds that are left until the beat. If all
// effects were loaded in the same frame instead, the game would stutter. Returns the time of the last beat plus one
// gap.
float onBeats(engine::Node* runner, Beats beats, std::function<void(size_t beat, float wait)> setUp);

// Describes a scene file that plays once and is then removed.
struct Effect {
    const char* file;
    int z = 0;
    float delay = 0;
    engine::Point position = {};
    float scale = 1;
    float rotation = 0;
};
CardCCBNode* addEffect(engine::Node* parent, const Effect& effect); // null when the file is missing

engine::Point middleOf(const engine::Node* node); // in the node's own coordinates
void playSound(const char* name, float delay = 0);
BattleCard* findCard(const BattleScene& scene, int index); // if there's no such card, logs it and returns null

}
