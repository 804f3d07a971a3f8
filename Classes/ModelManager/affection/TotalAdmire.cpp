/*
 * Turns a total of affection into a record of bonuses. It walks through the table's levels and
 * adds up the bonuses of those below the total, until the first level that isn't below it supplies
 * the next bonuses. This needs the levels in order of rising thresholds.
 */
#include "ModelManager/affection/TotalAdmire.h"

#include "Model/generalAdmire.pb.h"
#include "ModelManager/Power.h"

#include <algorithm>

_TotalAdmireAdd _TotalAdmireAdd::of(int total, const generalAdmire::generalAdmirelist& table)
{
    using Level = generalAdmire::generalAdditionAddition;
    // The sum is made as a double, so it can't overflow before it's clamped.
    auto add = [](int& sum, int more) { sum = clampToInt(double(sum) + more); };
    auto& levels = table.generaladditionadditions();

    _TotalAdmireAdd record;
    record.total = total;
    for (auto level = levels.begin(); level != levels.end(); ++level) {
        record.level = int(level - levels.begin());
        record.lower = record.upper;
        record.upper = level->admiresum();
        // With thresholds 100 and 300, a total of 100 is still level 0. A total of 150 is level 1
        // with `lower` 100 and `upper` 300, so progress() is 0.25.
        if (record.upper >= total) {
            auto coming = [&](int (Level::*bonus)() const) {
                bool later = std::any_of(level, levels.end(), [&](auto& row) { return (row.*bonus)() > 0; });
                int now = (*level.*bonus)();
                // 0 means that the bonus pauses at this level but rises later, and -1 that it's
                // finished.
                return now == 0 && !later ? -1 : now;
            };
            record.next = { level->attack(), level->energy(), coming(&Level::chatcountadd),
                coming(&Level::askdatecountadd) };
            break;
        }
        add(record.gained.attack, level->attack());
        add(record.gained.energy, level->energy());
        add(record.gained.chats, level->chatcountadd());
        add(record.gained.dates, level->askdatecountadd());
        // Stays only if no further level stops the loop, which is how isAtTheTop recognizes the
        // top.
        record.next = { -1, -1, -1, -1 };
    }
    return record;
}

float _TotalAdmireAdd::progress() const
{
    // Equal thresholds, as with an empty table, would divide by zero. The 64-bit differences can't
    // overflow.
    return upper == lower ? 0 : float(int64_t(total) - lower) / float(int64_t(upper) - lower);
}
