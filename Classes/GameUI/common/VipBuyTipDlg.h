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
        kPurchase, // `numbers` are the cost, followed by the numbers of kLimit
        kLimit, // `numbers` are the uses, the limit, the next VIP level with a higher limit, and that limit
        kRecharge, // `numbers` is the gold that is missing for the next VIP level; the popup shows that level's gifts
    };

    // Opens the popup for the limit on dates. Returns false if the limit isn't reached yet.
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
    bool showWhetherFull(); // returns true if the player has the highest VIP level
};
