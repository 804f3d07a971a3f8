/*
 * Fills one row of the server list and handles taps on it. show is called once for each half; it
 * places a server panel there and derives the name, icon and marks from the partition's record. A
 * tap leads to enterPartition, which looks the server up again, records it as the choice and asks
 * the LoginManager to log in there.
 */
#include "GameUI/Login/LoginServerCell.h"

#include "engine/base/log.h"
#include "ModelManager/LoginManager.h"
#include "network/protocol/LoginRecords.h"

using namespace engine;
using CProto::stPartInfo;

namespace {

constexpr float kHalfNameWidth = 172; // leaves room for the icon

std::string shownName(const stPartInfo& partition)
{
    constexpr size_t kLongest = 49; // in bytes; if the last character is cut in two, the label doesn't draw it
    return std::string(std::string_view(partition.name).substr(0, kLongest));
}

const char* stateIcon(const stPartInfo& partition)
{
    // The order matters when several flags are set: skip_flag wins over pick_flag, that over
    // new_flag, and the state counts only if none of them is 1.
    if (partition.skip_flag == 1)
        return "fwq_icon4.png";
    if (partition.pick_flag == 1)
        return "fwq_icon5.png";
    if (partition.new_flag == 1)
        return "fwq_icon2.png";
    return partition.state == 1 || partition.state == 2 ? "fwq_icon3.png" : "fwq_icon1.png";
}

void enterPartition(int id)
{
    auto* login = LoginManager::Instance();
    auto* partition = login->partitionWithId(id); // null if the server has been removed from the list
    if (!partition)
        return;
    log("dispatchPart[id = %d, name = %s]", partition->part_id, std::string_view(partition->name));
    login->setPartInfoFind(partition);
    login->dispatchPart(int16_t(partition->part_id));
}

}

void LoginServerCell::show(const char* half, const stPartInfo* partition)
{
    scene()->setChildVisible(half, partition);
    if (!partition)
        return;
    auto& p = *partition;
    // The button keeps the id rather than the pointer, because the record may be gone by the time
    // of the tap.
    auto& server = place(
        half, "publish/Login/UI/dl_fuwuqi_list.ccbi", { { "btn_server", [id = p.part_id] { enterPartition(id); } } });
    server.setLableTTF("label_servername", shownName(p));
    server.fitChildWidth("label_servername", kHalfNameWidth);
    server.setSpriteFrame("sprite_state", stateIcon(p));
    // With state 0 and no flags, stateIcon still returns fwq_icon1.png, but the icon is hidden.
    // With state 3 and no flags, the same icon is visible.
    server.setChildVisible("sprite_state", p.state || p.new_flag || p.pick_flag || p.skip_flag);
    server.setChildVisible("sprite_tag", p.tag_flag == 1);
}
