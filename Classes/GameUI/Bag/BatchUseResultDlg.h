#pragma once

#include "Framework/Screen.h"

#include <vector>

// The results of using ten items at once, or of appraising several treasures, with four results on each line. They come
// from the ResultManager.
class BatchUseResultDlg : public Screen {
public:
    bool init() override;

private:
    struct Gain {
        int type, id;
        int count; // for silver and gold, `id` is the amount
        bool shines;
    };

    void fillLine(engine::TableCell& cell, int line) const;

    // A copy, because the ResultManager may get new results while this dialog is open. They open another dialog.
    std::vector<Gain> m_gains;
};
