#pragma once

#include "GameUI/BattleArray/SwapBoard.h"

#include <span>

class ZQCCBNode;

// A formation's map as its scene file draws it, 560 x 220, with a general's head on each position.
//
//     auto* board = make<HeadBoard>(mapId, kCompareHeads); // null: the map has no file
//     board->showHeads(formation->getBattleGeneralIndex(true), HeadBoard::kBare);
class HeadBoard : public SwapBoard {
public:
    enum EmptyPlaces { kBare, kFramed };

    using SwapBoard::init;
    bool init(int mapId, const BoardFeel& feel);

    void showHeads(std::span<const int> generalsByColumn, EmptyPlaces empty);
    ZQCCBNode* getHead(int position) const; // or null
    void lightHead(int position); // only this one; kNowhere: none

protected:
    bool addMap(const std::string& name, const std::vector<std::string>& marks);
};

// Five empty heads on a fixed map, only to look at.
class BattleArray_MapLayer : public HeadBoard {
public:
    static BattleArray_MapLayer* create(int mapId) { return engine::make<BattleArray_MapLayer>(mapId); }
    using HeadBoard::init;
    bool init(int mapId);
};
