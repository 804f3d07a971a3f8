/*
 * Lists the activities' announcements in rows of different heights. `refresh` builds one finished
 * node for each message and keeps it in `m_entries`. The table takes the number of rows and their
 * sizes from these nodes, and a cell only borrows the node of its row as a child.
 */
#include "GameUI/Activity/ActivityShowView.h"

#include "Extensions/ZQTalkLabelTTF.h"
#include "ModelManager/activities/ActivityManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// Returns a node that is just high enough for the announcement's texts. In the scene file everything is below the
// origin, so the file is placed at the node's upper edge.
Node* makeAnnouncement(const CProto::ActivityMessage& message)
{
    constexpr int kGreen = 0x00e043, kWhite = 0xffffff;
    constexpr float kWidth = 390;
    auto* entry = Node::create();
    auto* file = ZQCCBNode::create("publish/ui/youli/flhd_cell.ccbi");
    // Without the scene file, the row stays but is empty.
    if (!file)
        return entry;
    // Sets the text before it measures the label, because the height depends on the text.
    auto say = [&](const char* label, const std::string& text, int color) {
        file->setLableTalkCheck(label, text, color);
        return file->getChildContentSize(label).height;
    };
    file->setLableTTF("title", std::string(message.title));
    file->fitChildWidth("title", kWidth - 20);
    const float content = say("content", message.content, kWhite), tip = say("tip", message.tip, kGreen);
    // Title, time and content of 30, 20 and 100 give a height of 300. A tip of 40 raises it to
    // 390. The tip's group moves down by the height of the content.
    float height = file->getChildContentSize("title").height + say("time", message.time, kGreen) + content + 150;
    file->setChildPosY("grp_tip", -223 - content);
    file->setChildVisible("grp_tip", !message.tip.empty());
    if (!message.tip.empty())
        height += tip + 50;
    file->setPositionY(height);
    entry->addChild(file);
    entry->setContentSize({ kWidth, height });
    return entry;
}

}

bool ActivityShowView::init()
{
    if (!loadScene("publish/ui/youli/flhd_view.ccbi"))
        return false;
    showList<TableCell>("table",
        { .sizeOf = [this](int index) { return m_entries[index]->getContentSize(); },
            .count = [this] { return int(m_entries.size()); },
            .fill =
                [this](TableCell& cell, int index) {
                    cell.removeAllChildren();
                    // A node can have only one parent, and this one may still be in the cell that
                    // showed the row before. The reference in `m_entries` keeps it alive in
                    // between.
                    m_entries[index]->removeFromParent();
                    cell.addChild(m_entries[index].get());
                },
            .ifEmpty = &node("empty") });
    listen({ ZQCMD_SC_ACTIVITY_MESSAGE }, &Screen::refresh);
    return true;
}

void ActivityShowView::refresh()
{
    // From here until the reload, the table's rows don't match `m_entries`, whose elements the
    // functions above access without a range check.
    m_entries.clear();
    for (auto& message : ActivityManager::Instance()->getVecActInfos())
        m_entries.emplace_back(makeAnnouncement(message));
    reloadList("table");
}
