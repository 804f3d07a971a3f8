#pragma once

#include "Framework/Screen.h"

// The league's events, as texts from the server. The list isn't updated until the player opens the league's home screen
// again. The first event is the lowest row.
class XianMeng_EventListView : public Screen {
public:
    bool init() override;
};
