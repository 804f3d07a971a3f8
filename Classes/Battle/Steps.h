#pragma once

#include "engine/action/actions.h"

#include <initializer_list>

// A movement as a table: each step moves by an offset, or only waits.
//
//     node->runAction(steps({ { 0.1f, { 0, -5 }, kEasesOut }, { 0.5f }, { 0.1f, { 0, 5 }, kEasesOut } }));
struct Step {
    float seconds = 0;
    engine::Point by = {};
    float easeOut = 1; // how strongly the movement slows down towards its end; 1: not at all
};
inline constexpr float kEasesOut = 2;

inline engine::Action* steps(std::initializer_list<Step> rows)
{
    std::vector<engine::Action*> actions;
    for (const auto& step : rows)
        actions.push_back(engine::EaseOut::create(engine::MoveBy::create(step.seconds, step.by), step.easeOut));
    return engine::Sequence::create(actions);
}

// Moves to the right and back `times` times. Each of the two movements takes `seconds`.
inline engine::Action* tremble(int times, float seconds, float width)
{
    return engine::Repeat::create(steps({ { seconds, { width, 0 } }, { seconds, { -width, 0 } } }), times);
}
