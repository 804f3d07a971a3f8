#pragma once

#include "engine/node/layer.h"

#include <functional>
#include <vector>

// The formation's column to which a position on the map belongs. A map with three positions uses columns 1 to 3, larger
// maps start at column 0.
constexpr int columnAt(int position, int mapType)
{
    return mapType == 3 ? position + 1 : position;
}

// How the pieces of a board react to touches.
struct BoardTouchStyle {
    float reach; // the part of a piece's or place's size that reacts to touches, from 0 to 1
    float threshold; // a touch that moves further than this on either axis is a drag, not a tap; in points
    float restScale, heldScale;
    // True for standing figures, false for portraits. A figure's position is its foot. A dragged figure keeps its
    // distance to the finger, and may leave the board. A portrait's position is its centre. The centre of a dragged
    // portrait follows the finger, but stays on the board.
    bool figures;
};
inline constexpr BoardTouchStyle kFormationHeads { 0.8f, 16, 0.8f, 1.0f, false };
inline constexpr BoardTouchStyle kCompareHeads { 0.8f, 0, 0.8f, 1.0f, false };
inline constexpr BoardTouchStyle kMapFigures { 0.5f, 16, 0.8f, 0.9f, true };

// The positions of a formation's map, with a piece for the general on each. If the player drags a piece onto another
// position, the two pieces swap places, and so do their generals in the edited formation. The screen handles everything
// else, such as sending the change to the server.
class SwapBoard : public engine::Layer {
public:
    static constexpr int kNowhere = -1;

    struct Place {
        engine::Point home;
        engine::Size size;
        int zOrder = 0;
    };
    // Callbacks that the screen sets. Each touch on a piece ends with `tapped`, `swapped` or `putBack`.
    struct Actions {
        std::function<void(int position)> pressed = [](int) {}; // `position` is kNowhere if the touch hit no piece
        // `over` is the position with which the piece would swap if the player dropped it now, or kNowhere.
        std::function<void(int over)> dragged = [](int) {};
        std::function<void(int position)> tapped = [](int) {};
        std::function<void(int from, int to)> swapped = [](int, int) {};
        std::function<void(int position)> putBack = [](int) {};
    } on;

    using Layer::init;
    bool init(const BoardTouchStyle& feel);

    void setMovable(bool movable) { m_movable = movable; } // if false, pieces can be pressed but not dragged
    void setPlaces(const std::vector<Place>& places); // also removes all pieces from the board
    int getMapType() const { return int(m_spots.size()); }
    // Replaces the piece at this position. With null, the position becomes empty, but other pieces can still be dropped
    // on it.
    void setPiece(int position, engine::Node* piece, engine::Size size);
    engine::Node* getPiece(int position) const;
    void bringToFront(int position);
    void putHome(int position);

    bool ccTouchBegan(engine::Touch* touch) override;
    void ccTouchMoved(engine::Touch* touch) override;
    void ccTouchEnded(engine::Touch* touch) override;
    void ccTouchCancelled(engine::Touch* touch) override;

private:
    struct Spot {
        Place place;
        engine::Node* piece = nullptr;
        engine::Size pieceSize = {};
    };

    engine::Rect hitBox(engine::Point point, engine::Size size) const;
    int pieceAt(engine::Point point) const;
    int targetAt(engine::Point point) const;
    engine::Point carriedTo(engine::Point finger) const;
    void swap(int from, int to);

    BoardTouchStyle m_feel {};
    std::vector<Spot> m_spots;
    int m_held = kNowhere;
    engine::Point m_grip; // the offset from the finger to the position of the held piece
    bool m_movable = true;
    bool m_dragging = false;
};
