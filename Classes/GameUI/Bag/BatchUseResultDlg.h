#pragma once

#include "Framework/Screen.h"

#include <vector>

// The results of using ten items at once, or of appraising several treasures: the ResultManager's batch, four to a
// line.
class BatchUseResultDlg : public Screen {
public:
    bool init() override;

private:
    struct Gain {
        int type, id;
        int count; // for silver and gold, the id is the amount
        bool shines;
    };

    void fillLine(engine::TableCell& cell, int line) const;

    std::vector<Gain> m_gains; // a copy: the next batch has its own dialog
};
