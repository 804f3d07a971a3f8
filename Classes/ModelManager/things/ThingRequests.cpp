// Requests about the bag and the shops.

#include "ModelManager/things/ThingRequests.h"

#include "ModelManager/things/MixManager.h"
#include "network/commands/Request.h"
#include "network/protocol/ItemMessages.h"
#include "network/protocol/StoreMessages.h"

using namespace CProto;

namespace {

// Appends all entries. If the list has a fixed size, entries that don't fit are dropped.
void appendAll(auto& list, const auto& entries)
{
    for (auto& entry : entries)
        list.push_back(entry);
}

// Sends an operation on one grid of the equipment bag. It sets the fields that these operations
// share, then lets `fill` add the rest. Because `fill` runs last, it can also overwrite a shared
// field. The final argument of `pay` is false for both ways of wearing equipment, and true for
// strengthening and refining.
void operateOnEquipment(eItemOperation operation, int grid, auto fill)
{
    pay<ZQCMD_CSC_ITEM_OPERCS>(
        [&](auto& body) {
            body.operation = operation;
            body.bag = 1;
            body.gridid = grid;
            fill(body);
        },
        operation != eItemOperation::wear);
}

}

#include "network/commands/defined.def"

#include "ModelManager/things/ThingRequests.def"

void DataPacketFactory::SendEquipChangeData(int grid, int count, int column, int listType)
{
    operateOnEquipment(eItemOperation::wear, grid, [&](auto& body) {
        body.count = count;
        body.position = column;
        body.listtype = listType;
    });
}

void DataPacketFactory::SendEquipChangeBatch(std::span<const int> grids, int column, int listType)
{
    // The grids go into a list, so the single grid is 0. The count is taken from the list after
    // filling it, so it's right even if some entries didn't fit: with room for 8, 10 grids give a
    // count of 8.
    operateOnEquipment(eItemOperation::wear, 0, [&](auto& body) {
        appendAll(body.grids, grids);
        body.count = body.grids.size();
        body.position = column;
        body.listtype = listType;
    });
}

void DataPacketFactory::SendEquipStrengthen(int grid, int times, bool automatic)
{
    operateOnEquipment(eItemOperation::strengthen, grid, [&](auto& body) {
        body.count = times;
        body.automatic = automatic;
    });
}

// The materials and their counts are sent as two parallel lists, so both spans must have the same
// order and length.
void DataPacketFactory::SendEquipUpgrade(int grid, std::span<const int> materialGrids, std::span<const int> counts)
{
    operateOnEquipment(eItemOperation::refine, grid, [&](auto& body) {
        body.count = 1;
        appendAll(body.materials, materialGrids);
        appendAll(body.material_counts, counts);
    });
}

void DataPacketFactory::SendEquipSold(std::span<const int> grids, bool equipment)
{
    pay<ZQCMD_CSC_ITEM_OPERCS>([&](auto& body) {
        body.operation = eItemOperation::sell;
        // The flag becomes the number of the bag: 1 for equipment, as in operateOnEquipment, and
        // otherwise 0.
        body.bag = equipment;
        appendAll(body.grids, grids);
        body.count = body.grids.size();
    });
}

void DataPacketFactory::Send_ZQCMD_CSC_EQUIP_PIECE_COMPOSE(int quality, std::span<const _stEquipSource> pieces)
{
    pay<ZQCMD_CSC_EQUIP_PIECE_COMPOSECS>([&](auto& body) {
        body.quality = quality;
        // Ids and counts must not be negative, because the conversion to unsigned would turn -1
        // into 4294967295.
        for (auto& piece : pieces)
            body.pieces.push_back({ uint32_t(piece.itemId), uint32_t(piece.count) });
    });
}

void DataPacketFactory::SendShopBuy(std::span<const stStoreBuyItem> items)
{
    // One request has at most 64 lines, and later ones are left out: 70 items send the first 64.
    // The minimum is needed because `first` must not be asked for more entries than the span has.
    constexpr size_t kMostLines = 64;
    pay<ZQCMD_CSC_BUYCS>([&](auto& body) { appendAll(body.items, items.first(std::min(items.size(), kMostLines))); });
}
