#pragma once

#include "Framework/Screen.h"

// The league's events, in the server's words, up to when the player opened the league. The first event is the lowest
// row.
class XianMeng_EventListView : public Screen {
public:
    bool init() override;
};
