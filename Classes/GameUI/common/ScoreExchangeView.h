#pragma once

#include "Framework/Screen.h"
#include "ModelManager/things/ContentKinds.h"

// A popup in which points buy things: the arena's prestige, the score of appraisals. A derived class says what is on
// offer, fills the window's heading, and calls `showExchanged` on the server's reply.
class ScoreExchangeView : public Screen {
public:
    bool init() override;
    void refresh() override; // the points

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

    void showExchanged(); // reloads everything, with the requested row in the middle

private:
    void fillRow(SceneCell& cell, int row);

    int m_askedRow = -1;
};
