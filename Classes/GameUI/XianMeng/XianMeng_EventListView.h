#pragma once

#include "Framework/Screen.h"

// What had happened in the league when the player came, in the server's words. Its first event is the lowest row.
class XianMeng_EventListView : public Screen {
public:
    bool init() override;
};
