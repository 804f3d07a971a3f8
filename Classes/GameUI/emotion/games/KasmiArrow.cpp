/*
 * Runs an aiming exercise in rounds. getReady hides the reticle, centres it and turns touches on.
 * A touch then shows it, each move of the finger adds to m_velocity, and update moves the reticle
 * once per frame while m_isAiming is set. Lifting the finger leaves the reticle where it is and
 * schedules getReady for the next round.
 */
#include "GameUI/emotion/games/KasmiArrow.h"

#include "Base/GameSize.h"
#include "engine/draw/sprite.h"

#include <cmath>
#include <numbers>

using namespace engine;

bool Aim::init()
{
    // Each holder turns its own x axis, so setArrowDis can move all four pointers outwards with
    // the same x value.
    for (float angle : { 0, 90, 180, 270 })
        if (auto* pointer = Sprite::createWithFrameName("msgtip.png")) {
            auto* holder = Node::create();
            holder->setRotation(angle);
            pointer->setRotation(90);
            holder->addChild(pointer);
            addChild(holder);
            m_pointers.emplace_back(pointer);
        }
    setArrowDis(100);
    return true;
}

void Aim::setArrowDis(float distance)
{
    for (auto& pointer : m_pointers)
        pointer->setPositionX(distance);
}

bool KasmiArrow::init()
{
    if (!loadScene("publish/story/play/arrow.ccbi"))
        return false;
    bind("btn_start", [this] { getReady(); });
    m_aim = make<Aim>();
    m_aim->setVisible(false);
    addChild(m_aim.get());
    return true;
}

void KasmiArrow::onEnter()
{
    Screen::onEnter();
    scheduleUpdate();
}

void KasmiArrow::getReady(float)
{
    scene()->setChildVisible("grp_start", false);
    scene()->setChildVisible("grp_aim", true);
    m_velocity = {};
    m_pulseClock = std::numbers::pi_v<float> / 4;
    m_aim->setPosition(kGameMiddle);
    m_aim->setVisible(false);
    setTouchEnabled(true);
}

bool KasmiArrow::ccTouchBegan(Touch* touch)
{
    m_isAiming = true;
    scene()->setChildVisible("grp_aim", false);
    m_aim->setVisible(true);
    m_touchPoint = toNodeSpace(touch->getLocation());
    return true;
}

void KasmiArrow::ccTouchMoved(Touch* touch)
{
    constexpr float kMoveScale = 0.15f;
    const auto point = toNodeSpace(touch->getLocation());
    // Moves add up instead of replacing the velocity: a swipe of 20 points adds 3 points per
    // frame.
    m_velocity = m_velocity + (point - m_touchPoint) * kMoveScale;
    m_touchPoint = point;
}

void KasmiArrow::ccTouchEnded(Touch*)
{
    m_isAiming = false;
    // Without this, a new touch could start aiming again in the second before getReady resets the
    // round.
    setTouchEnabled(false);
    scheduleOnce(&KasmiArrow::getReady, 1);
}

void KasmiArrow::update(float seconds)
{
    constexpr float kMargin = 10;
    if (!m_isAiming)
        return;
    m_pulseClock += seconds;
    // The absolute value keeps the distance between 15 and 95, so the pointers never cross the
    // centre. A round starts at about 72, from the sine of pi / 4.
    m_aim->setArrowDis(std::abs(std::sin(m_pulseClock) * 80) + 15);
    const auto next = m_aim->getPosition() + m_velocity;
    // A step beyond the margin is dropped whole, but the velocity stays, so the reticle rests near
    // the edge until the finger steers it back.
    if (next.x > kMargin && next.x < kGameSize.width - kMargin && next.y > kMargin
        && next.y < kGameSize.height - kMargin)
        m_aim->setPosition(next);
    // Friction: at 60 frames per second, about 38% of the velocity is left after one second.
    m_velocity = m_velocity * (1 - seconds * 0.95f);
}
