#pragma once

#include "engine/node/layer.h"

#include <functional>
#include <vector>

// The column of a position. A map with three positions has the middle columns; a larger one begins with the first.
constexpr int columnAt(int position, int mapType)
{
    return mapType == 3 ? position + 1 : position;
}

// How the pieces of a board react to a finger.
struct BoardFeel {
    float reach; // the share of a piece's or a place's size that a finger hits
    float threshold; // points on either axis that a touch may stray and still be a tap
    float restScale, heldScale;
    // A figure's position is its foot; it's carried by the point where it was gripped, and may leave the board. A
    // head's position is its middle, which follows the finger within the board.
    bool figures;
};
inline constexpr BoardFeel kFormationHeads { 0.8f, 16, 0.8f, 1.0f, false };
inline constexpr BoardFeel kCompareHeads { 0.8f, 0, 0.8f, 1.0f, false };
inline constexpr BoardFeel kMapFigures { 0.5f, 16, 0.8f, 0.9f, true };

// The positions of a formation's map with a piece on each. Dragging one onto another position swaps the two, and their
// whole columns of the edited formation. The screen handles everything that follows from that.
class SwapBoard : public engine::Layer {
public:
    static constexpr int kNowhere = -1;

    struct Place {
        engine::Point home;
        engine::Size size;
        int zOrder = 0;
    };
    // All by position. Each touch on a piece ends in `tapped`, `swapped` or `putBack`.
    struct Actions {
        std::function<void(int position)> pressed = [](int) {}; // kNowhere: beside all pieces
        std::function<void(int over)> dragged = [](int) {}; // the other position under the finger, or kNowhere
        std::function<void(int position)> tapped = [](int) {};
        std::function<void(int from, int to)> swapped = [](int, int) {};
        std::function<void(int position)> putBack = [](int) {};
    } on;

    using Layer::init;
    bool init(const BoardFeel& feel);

    void setMovable(bool movable) { m_movable = movable; } // if false, pieces can only be pressed
    void setPlaces(const std::vector<Place>& places); // the new places are empty
    int getMapType() const { return int(m_spots.size()); }
    // Replaces the piece there. Null leaves the position empty; other pieces can still be dropped on it.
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
        engine::Node* piece = nullptr; // a child
        engine::Size pieceSize = {};
    };

    engine::Rect hitBox(engine::Point point, engine::Size size) const;
    int pieceAt(engine::Point point) const;
    int targetAt(engine::Point point) const;
    engine::Point carriedTo(engine::Point finger) const;
    void swap(int from, int to);

    BoardFeel m_feel {};
    std::vector<Spot> m_spots;
    int m_held = kNowhere;
    engine::Point m_grip; // the offset from the finger to the held piece's position
    bool m_movable = true;
    bool m_dragging = false;
};
