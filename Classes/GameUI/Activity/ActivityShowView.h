#pragma once

#include "GameUI/common/Hub.h"

// The announcements of the activities. Each has a title, a time, a text and a tip, and its height depends on its texts.
class ActivityShowView : public HubPanel {
public:
    bool init() override;
    void refresh() override;

private:
    // One node for each announcement. The announcement's texts are laid out only once, when the node is created. A cell
    // of the list shows the node that belongs to its row.
    std::vector<engine::Ref<engine::Node>> m_entries;
};
