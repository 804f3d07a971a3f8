#pragma once

#include "Framework/Screen.h"

// What the player can do about a member, beside the arrow of that member's row. Any touch closes it.
class XianMeng_MemberOptPop : public Screen {
public:
    static void open(uint64_t member, engine::Node& arrow); // does nothing for an unknown member or post

    bool init() override;
    void onExit() override;

private:
    void setMember(uint64_t guid);
    void standBeside(engine::Node& arrow);

    // The file that the next popup loads.
    static inline const char* s_file = "publish/xianmeng/liebiao_chengyuan_tip.ccbi";

    engine::WeakRef<engine::Node> m_arrow; // the arrow's row may be removed, or the whole list
};
