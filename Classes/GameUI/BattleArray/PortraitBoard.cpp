/*
 * Builds a board from a map's scene file and puts generals' heads on it. The scene file contains
 * marker nodes, whose positions and sizes become the places of the SwapBoard. Heads are then added
 * as pieces, which the base class moves and swaps. A map must be added before heads are shown,
 * because the number of places decides how many heads there are.
 */
#include "GameUI/BattleArray/PortraitBoard.h"

#include "Extensions/ZQCCBNode.h"
#include "GameUI/common/GeneralCard.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"

using namespace engine;

bool PortraitBoard::init(int mapId, const BoardTouchStyle& feel)
{
    auto* maps = BattleMapManager::Instance();
    std::vector<std::string> marks;
    for (int position = 0; position < maps->getBattleMapType(mapId); ++position)
        marks.push_back(maps->getMapNodeName(mapId, position));
    // The base is initialised first, since it stores the touch style whose scale is applied to
    // each piece.
    return SwapBoard::init(feel) && addMap(maps->getMapccbName(mapId), marks);
}

bool PortraitBoard::addMap(const std::string& name, const std::vector<std::string>& marks)
{
    auto* map = name.empty() ? nullptr : ZQCCBNode::create(Pictures::commonScene(name));
    if (!map)
        return false;
    // With its anchor at the origin, the map's coordinates equal the board's, so marker positions
    // can be used unchanged.
    map->setAnchorPoint({});
    addChild(map, -1);
    // SwapBoard keeps dragged portraits within this size.
    setContentSize(map->getContentSize());

    constexpr Place kOutOfSight { { -1e5f, -1e5f }, {} }; // for positions that the scene file doesn't contain
    std::vector<Place> places;
    for (auto& markName : marks) {
        auto* mark = map->member(markName);
        // A missing marker still gets an entry. Otherwise later positions would move down by one
        // and show the generals of the wrong columns.
        places.push_back(mark ? Place { mark->getPosition(), mark->getContentSize() } : kOutOfSight);
    }
    setPlaces(places);
    return true;
}

void PortraitBoard::showHeads(std::span<const int> generalsByColumn, EmptyPlaces empty)
{
    for (int position = 0; position < getMapType(); ++position) {
        const int id = numberAt(generalsByColumn, columnAt(position, getMapType()));
        // With kBare, a position gets a head only if its id belongs to a known general. With
        // kFramed, it gets one in any case.
        const bool shown = empty == kFramed || GeneralManager::Instance()->getGeneralInfoByID(id);
        auto* head = shown ? ZQCCBNode::create(Pictures::commonScene("buzhen_touxiang")) : nullptr;
        if (head)
            GeneralCard::showHead(*head, id);
        // A null head is passed on too, which removes the head shown there before.
        setPiece(position, head, head ? head->getContentSize() : Size {});
    }
}

ZQCCBNode* PortraitBoard::getHead(int position) const
{
    return as<ZQCCBNode>(getPiece(position));
}

void PortraitBoard::lightHead(int lit)
{
    // kNowhere is -1 and equals no position, so it turns the light off on every head.
    for (int position = 0; position < getMapType(); ++position)
        if (auto* head = getHead(position))
            head->setChildVisible("chose_light", position == lit);
}

bool BattleArray_MapLayer::init(int)
{
    // The map id is ignored: this board has the same five places for any id.
    if (!SwapBoard::init(kFormationHeads) || !addMap("gkxq_zx01", { "node0", "node1", "node2", "node3", "node4" }))
        return false;
    setTouchEnabled(false);
    showHeads({}, kFramed);
    return true;
}
