/*
 * Handles the touches on a board of places and the pieces on them. A touch picks up the piece
 * under the finger, movement beyond the threshold turns it into a drag, and the end of the touch
 * swaps the piece, returns it or reports a tap. m_held connects these steps: it is kNowhere while
 * no piece is held, and the move and end handlers then do nothing. Places stay where they are,
 * while pieces and their sizes move between them. A swap also changes the edited formation in the
 * BattleArrayManager.
 */
#include "GameUI/BattleArray/SwapBoard.h"

#include "Base/AudioManager.h"
#include "engine/base/format.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/Lookup.h"

#include <algorithm>
#include <cmath>
#include <utility>

using namespace engine;

namespace {
constexpr int kCarriedZOrder = 10;
}

bool SwapBoard::init(const BoardTouchStyle& feel)
{
    if (!Layer::init())
        return false;
    // Has to be set before pieces are added, because putHome() scales them by restScale, which is
    // 0 until then.
    m_feel = feel;
    setTouchEnabled(true);
    return true;
}

void SwapBoard::setPlaces(const std::vector<Place>& places)
{
    // The pieces must be removed before the list is cleared. The list holds the pointers to them,
    // and without it they would stay on the board as children.
    for (int position = 0; position < getMapType(); ++position)
        setPiece(position, nullptr, {});
    m_spots.clear();
    for (auto& place : places)
        m_spots.push_back({ place });
}

void SwapBoard::setPiece(int position, Node* piece, Size size)
{
    auto* spot = atIndex(m_spots, position);
    if (!spot)
        return;
    // Replacing the held piece ends its touch, so later moves of the finger don't affect the new
    // piece.
    if (position == m_held)
        m_held = kNowhere;
    if (spot->piece)
        spot->piece->removeFromParent();
    spot->piece = piece;
    spot->pieceSize = size;
    if (piece)
        addChild(piece);
    putHome(position);
}

Node* SwapBoard::getPiece(int position) const
{
    auto* spot = atIndex(m_spots, position);
    return spot ? spot->piece : nullptr;
}

void SwapBoard::bringToFront(int position)
{
    if (auto* piece = getPiece(position))
        piece->setZOrder(kCarriedZOrder);
}

void SwapBoard::putHome(int position)
{
    auto* piece = getPiece(position);
    if (!piece)
        return;
    auto& place = m_spots[size_t(position)].place;
    // The name follows the position, so after a swap the two pieces have exchanged names as well.
    piece->setName(format("piece%d", position));
    piece->setPosition(place.home);
    piece->setZOrder(place.zOrder);
    piece->setScale(m_feel.restScale);
}

void SwapBoard::swap(int from, int to)
{
    auto &one = m_spots[size_t(from)], &other = m_spots[size_t(to)];
    // Either piece may be null. A drop on an empty position simply moves the piece, as putHome()
    // skips the empty one.
    std::swap(one.piece, other.piece);
    std::swap(one.pieceSize, other.pieceSize);
    putHome(from);
    putHome(to);
    BattleArrayManager::Instance()->exChangeBattleGeneralData(
        columnAt(from, getMapType()), columnAt(to, getMapType()), false);
    AudioManager::Instance()->PlayEffect("shangzhendizuo");
}

Rect SwapBoard::hitBox(Point point, Size size) const
{
    const float width = size.width * m_feel.reach, height = size.height * m_feel.reach;
    // For a size of 100 x 100 at point (200, 100), a portrait with reach 0.8 reacts from 160 to
    // 240 across and 60 to 140 up. A figure with reach 0.5 reacts from 175 to 225 and 100 to 150,
    // because its box starts at the foot.
    return { point.x - width / 2, m_feel.figures ? point.y : point.y - height / 2, width, height };
}

int SwapBoard::pieceAt(Point point) const
{
    auto* hit = firstWhere(
        m_spots, [&](auto& spot) { return spot.piece && hitBox(spot.place.home, spot.pieceSize).contains(point); });
    return hit ? int(hit - m_spots.data()) : kNowhere;
}

int SwapBoard::targetAt(Point point) const
{
    // Tests the size of the place, not of a piece, so empty positions are found too. A piece must
    // be held, since its own place is ruled out as a target.
    auto* hit =
        firstWhere(m_spots, [&](auto& spot) { return hitBox(spot.place.home, spot.place.size).contains(point); });
    return hit && hit != &m_spots[size_t(m_held)] ? int(hit - m_spots.data()) : kNowhere;
}

Point SwapBoard::carriedTo(Point finger) const
{
    if (m_feel.figures)
        return finger + m_grip;
    const auto box = hitBox({}, m_spots[size_t(m_held)].pieceSize);
    // Keeps the touch box on the board, not the whole picture. On a board 560 wide, a piece 100
    // wide with reach 0.8 has its centre kept between 40 and 520.
    return { std::max(box.maxX(), std::min(finger.x, getContentSize().width - box.maxX())),
        std::max(box.maxY(), std::min(finger.y, getContentSize().height - box.maxY())) };
}

bool SwapBoard::ccTouchBegan(Touch* touch)
{
    if (m_held != kNowhere || !hasAllowTouchParents())
        return false;
    const auto finger = toNodeSpace(touch->getLocation());
    const int hit = pieceAt(finger);
    on.pressed(hit);
    // The piece is looked up again after the callback, which may have changed the board. If pieces
    // aren't movable, the touch is accepted but m_held stays kNowhere, so no further callback
    // follows.
    if (!m_movable || !getPiece(hit))
        return getPiece(hit);
    m_held = hit;
    m_dragging = false;
    m_grip = m_spots[size_t(hit)].place.home - finger;
    getPiece(hit)->setScale(m_feel.heldScale);
    return true;
}

void SwapBoard::ccTouchMoved(Touch* touch)
{
    const auto way = touch->getLocation() - touch->getStartLocation();
    // With a threshold of 16, a move of 16 is still a tap and 17 starts a drag. Once started, it
    // stays a drag even if the finger returns.
    if (m_held == kNowhere || (!m_dragging && std::max(std::abs(way.x), std::abs(way.y)) <= m_feel.threshold))
        return;
    m_dragging = true;
    const auto finger = toNodeSpace(touch->getLocation());
    on.dragged(targetAt(finger));
    getPiece(m_held)->setPosition(carriedTo(finger));
    getPiece(m_held)->setScale(m_feel.heldScale);
    bringToFront(m_held);
}

void SwapBoard::ccTouchEnded(Touch* touch)
{
    if (m_held == kNowhere)
        return;
    // The target must be found before m_held is cleared, because targetAt() uses it. Clearing it
    // before the callbacks lets them replace pieces or start from a board with nothing held.
    const int to = m_dragging ? targetAt(toNodeSpace(touch->getLocation())) : kNowhere;
    const int from = std::exchange(m_held, kNowhere);
    if (to != kNowhere) {
        swap(from, to);
        return on.swapped(from, to);
    }
    putHome(from);
    (m_dragging ? on.putBack : on.tapped)(from);
}

void SwapBoard::ccTouchCancelled(Touch* touch)
{
    // Layer::ccTouchCancelled ends the touch at a point far away from the board. At the end of a drag, the piece then
    // returns to its place. So the touch is marked as a drag here. Otherwise it would count as a tap.
    m_dragging = true;
    Layer::ccTouchCancelled(touch);
}
