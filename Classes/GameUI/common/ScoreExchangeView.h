#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/ContentKinds.h"

// A popup in which the player exchanges points for things. The points are the prestige from the arena or the score from
// appraisals. The derived class lists the offers, fills in the window's heading, and calls `showExchanged` when the
// server has replied.
class ScoreExchangeView : public Screen {
public:
    bool init() override;
    void refresh() override; // updates the number of points that the player has

protected:
    struct Offer {
        int id = 0;
        Thing thing;
        int count = 0, price = 0;
        std::string timesLeft;
    };
    virtual int score() const = 0;
    virtual int offerCount() const = 0;
    virtual Offer offerAt(int row) const = 0; // row 0 is at the bottom
    virtual void exchange(int id) = 0;
    virtual void onRowFilled(ZQCCBNode&) const { }

    void showExchanged(); // reloads everything

private:
    void fillRow(SceneCell& cell, int row);
};
