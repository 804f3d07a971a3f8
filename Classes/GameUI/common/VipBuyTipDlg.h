#pragma once

#include "Framework/Screen.h"
#include "ModelManager/ReplyViews.h"

// A screen's figures for a daily limit that may have been reached.
struct _stLocalVipBuyParam {
    int usedCount = 0; // today
    int baseLimit = 0; // without a VIP level
    int vipAddId = 0; // the privilege that raises it
};

// Says that a daily limit is reached or that something costs gold, and how the next VIP level would help. The
// server opens it, and gives its two buttons their commands (DialogCommands.h).
class VipBuyTipDlg : public Screen, public VipDialogView {
public:
    enum Kind {
        kPurchase, // its numbers: the cost, then the same as for kLimit
        kLimit, // used, limit, the VIP level that allows more, the limit there
        kRecharge, // the gold that is missing to the next level, whose gifts it shows
    };

    // The tip about dates. False, and no popup, while the limit isn't reached.
    static bool showLocalVipBuyTip(const _stLocalVipBuyParam& param);

    using Screen::init;
    // The sub-kind says what is limited. A kind that doesn't exist leaves the popup empty.
    bool init(int kind, int subKind, const std::string& okCommand, const std::string& cancelCommand,
        std::span<const int32_t> numbers, const std::string& content) override;

private:
    struct Figures;

    void bindCommand(const char* button, const std::string& command);
    void makeRoomToLeave();
    void showLimit(const Figures& figures, int subKind, const std::string& content);
    void showPurchase(const Figures& figures);
    void showRecharge(const Figures& figures);
    bool showWhetherFull(); // true: there's no higher level
};
