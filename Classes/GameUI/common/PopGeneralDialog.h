#pragma once

#include "engine/node/node.h"

class ZQCCBNode;
namespace general {
class generaldialoginfo;
}

// A speech bubble in which a general says a line for two and a half seconds. It covers 55 points to the left of its
// origin, 215 to the right, and 55 above and below. Its tail points to the lower left. It's hidden until showDialog is
// called.
class PopGeneralDialog : public engine::Node {
public:
    enum Type {
        kChatter = 0, // a random line; type 1 has the same effect
        // A line that fits the player's progress. It's chosen from the lines with the highest requirements that the
        // player meets. All types except 0 and 1 have this effect.
        kProgress = 2,
    };
    static constexpr int kNobody = -1, kSameText = -2;

    static PopGeneralDialog* create() { return engine::make<PopGeneralDialog>(); }
    bool init() override;

    void setType(int type) { m_nType = type; }
    void showDialog(int generalId); // if the same general spoke last, hides the bubble instead
    void hideDialog();
    void clearGeneralID(); // hides the bubble and lets the same general speak again

private:
    using Line = general::generaldialoginfo;

    std::vector<const Line*> linesToSay() const;
    bool checkLimit(const Line& line) const;
    static int isDialogThan(const Line& a, const Line& b); // 1 if `a` has higher requirements, -1 if `b` has
    void fitBackground();
    void onTimeOver();
    void onAnimationCompleted(ZQCCBNode*, const std::string& timeline);

    ZQCCBNode* m_bubble = nullptr;
    int m_nType = kChatter;
    int m_generalId = kNobody;
    bool m_shown = false;
};
