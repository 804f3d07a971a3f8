#pragma once

#include "Framework/Screen.h"
#include "ModelManager/ReplyViews.h"

// What a screen knows about a daily limit that may have been reached.
struct _stLocalVipBuyParam {
    int usedCount = 0; // today's uses
    int baseLimit = 0; // the limit without a VIP level
    int vipAddId = 0; // id of the VIP privilege that raises the limit
};

// Says that a daily limit is reached or that something costs gold, and how the next VIP level would help. The server
// opens it and sends commands for its two buttons (DialogCommands.h).
class VipBuyTipDlg : public Screen, public VipDialogView {
public:
    enum Kind {
        // Something costs gold. The `numbers` for `init` are the cost and then the same four as for kLimit.
        kPurchase,
        // A daily limit is reached. The `numbers` for `init` are today's uses, the limit, the next VIP level that has a
        // higher limit, and that higher limit.
        kLimit,
        // Shows the gifts of the next VIP level. `numbers` has one element: the gold that is missing for that level.
        kRecharge,
    };

    // Opens the popup if the player has used up today's dates with generals. Returns false if some are left.
    static bool showLocalVipBuyTip(const _stLocalVipBuyParam& param);

    using Screen::init;
    // `subKind` says what is limited. An unknown `kind` leaves the popup empty.
    bool init(int kind, int subKind, const std::string& okCommand, const std::string& cancelCommand,
        std::span<const int32_t> numbers, const std::string& content) override;

private:
    struct Figures;

    void bindCommand(const char* button, const std::string& command);
    void makeRoomToLeave();
    void showLimit(const Figures& figures, int subKind, const std::string& content);
    void showPurchase(const Figures& figures);
    void showRecharge(const Figures& figures);
    bool showWhetherFull(); // shows whether the player has the highest VIP level, and returns true if so
};
