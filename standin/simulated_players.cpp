/*
 * Keeps one constant table of simulated players and offers it whole, sorted by closeness to a
 * level, or searched by guid. The sorted list is a copy, while the span and the pointer refer to
 * the table itself and stay valid.
 */
#include "standin/simulated_players.h"

#include "ModelManager/Lookup.h"

#include <cstdlib>

namespace standin {

namespace {
// Keep the rows in falling order of power, because simulatedPlayers() hands them out as they
// stand. Rows without a last number get face 0.
constexpr Person kSimulatedPlayers[] = {
    { 501, "Heron", 0, 60, 12, 98420, true, 121 },
    { 502, "Ironwood", 1, 58, 10, 87150, true, 85 },
    { 503, "Saffron", 0, 55, 8, 71900, false, 13 },
    { 504, "Thistle", 1, 52, 9, 63480, true, 12 },
    { 505, "Juniper", 0, 49, 6, 52310, false, 103 },
    { 506, "Marlow", 1, 46, 5, 44775, false, 22 },
    { 507, "Wren", 0, 43, 7, 37060, true, 95 },
    { 508, "Bramble", 1, 40, 3, 30590, false, 84 },
    { 509, "Tamsin", 0, 38, 4, 25840, false, 11 },
    { 510, "Oakley", 1, 36, 2, 21305, false, 15 },
    { 511, "Pepper", 0, 34, 3, 17720, true, 34 },
    { 512, "Corwin", 1, 32, 1, 14980, false, 17 },
    { 513, "Hazel", 0, 31, 2, 13110, false, 16 },
    { 514, "Fennick", 1, 30, 0, 11870, false, 33 },
    { 515, "Linnet", 0, 28, 1, 10240, false, 14 },
    { 516, "Tobias", 1, 27, 0, 8955, false, 10 },
    { 517, "Marigold", 0, 25, 2, 7430, false, 23 },
    { 518, "Rook", 1, 23, 0, 6120, false, 31 },
    { 519, "Dove", 0, 21, 1, 4985, false, 32 },
    { 520, "Alder", 1, 18, 0, 3660, false },
    { 521, "Poppy", 0, 15, 0, 2540, false, 20 },
    { 522, "Finch", 1, 12, 0, 1715, false },
    { 523, "Minnow", 0, 8, 0, 980, false },
    { 524, "Pip", 1, 4, 0, 560, false, 40 },
};
}

std::span<const Person> simulatedPlayers()
{
    return kSimulatedPlayers;
}

std::vector<Person> simulatedPlayersNear(int level)
{
    std::vector<Person> near(simulatedPlayers().begin(), simulatedPlayers().end());
    // Stable, so the stronger comes first among equally close players: for level 59, Heron (60)
    // precedes Ironwood (58).
    std::ranges::stable_sort(near, {}, [=](auto& one) { return std::abs(one.level - level); });
    return near;
}

const Person* person(uint64_t guid)
{
    return firstWhere(kSimulatedPlayers, [guid](auto& one) { return one.guid == guid; });
}

}
