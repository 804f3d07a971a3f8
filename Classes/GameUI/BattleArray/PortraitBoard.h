#pragma once

#include "GameUI/BattleArray/SwapBoard.h"

#include <span>

class ZQCCBNode;

// A formation's map, 560 x 220 points, with a general's portrait on each position.
//
//     auto* board = make<PortraitBoard>(mapId, kCompareHeads); // null if the map has no file
//     board->showHeads(formation->getBattleGeneralIndex(true), PortraitBoard::kBare);
class PortraitBoard : public SwapBoard {
public:
    enum EmptyPlaces { kBare, kFramed };

    using SwapBoard::init;
    bool init(int mapId, const BoardTouchStyle& feel);

    void showHeads(std::span<const int> generalsByColumn, EmptyPlaces empty);
    ZQCCBNode* getHead(int position) const; // null if the position is empty
    void lightHead(int position); // highlights this portrait and no other; with kNowhere, highlights none

protected:
    bool addMap(const std::string& name, const std::vector<std::string>& marks);
};

// A fixed map with five empty positions, which doesn't react to touches.
class BattleArray_MapLayer : public PortraitBoard {
public:
    static BattleArray_MapLayer* create(int mapId) { return engine::make<BattleArray_MapLayer>(mapId); }
    using PortraitBoard::init;
    bool init(int mapId);
};
