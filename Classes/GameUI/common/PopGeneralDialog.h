#pragma once

#include "engine/node/node.h"

class ZQCCBNode;
namespace general {
class generaldialoginfo;
}

// A speech bubble in which a general says one of its lines, for two and a half seconds. It reaches from 55 points left
// of its origin to 215 right of it, and 55 up and down; its tail points to the lower left. Hidden until it speaks.
class PopGeneralDialog : public engine::Node {
public: // nothing in the game uses clearGeneralID
    enum Type {
        kChatter = 0, // type 1 means the same
        kProgress = 2, // and all other types: the lines with the highest requirements that are met
    };
    static constexpr int kNobody = -1, kSameText = -2;

    static PopGeneralDialog* create() { return engine::make<PopGeneralDialog>(); }
    bool init() override;

    void setType(int type) { m_nType = type; }
    void showDialog(int generalId); // for the general who spoke last, hides the bubble instead
    void hideDialog();
    void clearGeneralID(); // hides, and the same general may speak again

private:
    using Line = general::generaldialoginfo;

    std::vector<const Line*> linesToSay() const;
    bool checkLimit(const Line& line) const;
    static int isDialogThan(const Line& a, const Line& b); // 1: a requires more, -1: b does
    void fitBackground();
    void onTimeOver();
    void onAnimationCompleted(ZQCCBNode*, const std::string& timeline);

    ZQCCBNode* m_bubble = nullptr; // a child
    int m_nType = kChatter;
    int m_generalId = kNobody;
    bool m_shown = false;
};
