#pragma once

#include "Framework/Screen.h"

#include <vector>

// Shows what the player has gained by using ten items at once or by appraising several treasures, four gains on a line.
// The ResultManager holds the gains.
class BatchUseResultDlg : public Screen {
public:
    bool init() override;

private:
    struct Gain {
        int type, id; // for silver and gold, `id` holds the amount, and `count` isn't used
        int count;
        bool shines;
    };

    void fillLine(engine::TableCell& cell, int line) const;

    // Copied from the ResultManager, which may replace its results while this dialog is open.
    std::vector<Gain> m_gains;
};
