#pragma once

#include "GameUI/common/Hub.h"

// The announcements of the activities: a title, a time, a text and a tip each, as tall as they need.
class ActivityShowView : public HubPanel {
public:
    bool init() override;
    void refresh() override;

private:
    std::vector<engine::Ref<engine::Node>> m_entries; // laid out once; the list's cells carry them in turn
};
