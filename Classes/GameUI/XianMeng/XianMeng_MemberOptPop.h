#pragma once

#include "Framework/Screen.h"

// The menu for a member of the league, beside the arrow in the member's row. Any touch closes it.
class XianMeng_MemberOptPop : public Screen {
public:
    // Does nothing if the member or the player's role in the league is unknown.
    static void open(uint64_t member, engine::Node& arrow);

    bool init() override;
    void onExit() override;

private:
    void setMember(uint64_t guid);
    void standBeside(engine::Node& arrow);

    // The scene file for the menu that opens next. It depends on the player's role in the league.
    static inline const char* s_file = "publish/xianmeng/liebiao_chengyuan_tip.ccbi";

    engine::WeakRef<engine::Node> m_arrow; // weak, because the arrow's row may be removed while the menu is open
};
