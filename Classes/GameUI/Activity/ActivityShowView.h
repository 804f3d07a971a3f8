#pragma once

#include "GameUI/common/Hub.h"

// The announcements of the activities. Each has a title, a time, a text and a tip, and its height depends on its texts.
class ActivityShowView : public HubPanel {
public:
    bool init() override;
    void refresh() override;

private:
    // The announcements' nodes, which are laid out only once. Cells are reused, so each shows the node of its present
    // row.
    std::vector<engine::Ref<engine::Node>> m_entries;
};
