#include "GameUI/Login/LoginServerCell.h"

#include "engine/base/log.h"
#include "Extensions/ZQCCBNode.h"
#include "GameUI/Login/LoginManager.h"
#include "network/protocol/LoginRecords.h"

using namespace engine;
using CProto::stPartInfo;

namespace {

constexpr float kNameWidth = 172; // up to the icon

std::string shownName(const stPartInfo& partition)
{
    constexpr size_t kLongest = 49; // bytes; a label skips the rest of a character that is cut
    return std::string(std::string_view(partition.name).substr(0, kLongest));
}

const char* stateIcon(const stPartInfo& partition)
{
    if (partition.skip_flag == 1)
        return "fwq_icon4.png";
    if (partition.pick_flag == 1)
        return "fwq_icon5.png";
    if (partition.new_flag == 1)
        return "fwq_icon2.png";
    return partition.state == 1 || partition.state == 2 ? "fwq_icon3.png" : "fwq_icon1.png";
}

}

bool LoginServerCell::init()
{
    if (!TableCell::init())
        return false;
    setContentSize(kSize);
    for (int half : { 0, 1 }) {
        auto* node = ZQCCBNode::create("publish/Login/UI/dl_fuwuqi_list.ccbi");
        if (!node)
            continue;
        node->setPosition(kSize.width * (half ? 0.75f : 0.25f), kSize.height / 2);
        addChild(node);
        node->with<Control>("btn_server", [=, this](auto& button) {
            button.addTarget(Callback([=, this](Object*, int) { choose(half); }), kTouchUpInside);
        });
        m_halves[size_t(half)] = node;
    }
    return true;
}

void LoginServerCell::show(const Pair& partitions)
{
    for (size_t half : { 0, 1 }) {
        auto* node = m_halves[half];
        auto* partition = partitions[half];
        m_partitions[half] = partition ? partition->part_id : -1;
        if (node)
            node->setVisible(partition);
        if (!node || !partition)
            continue;
        auto& p = *partition;
        node->setLableTTF("label_servername", shownName(p));
        node->fitChildWidth("label_servername", kNameWidth);
        node->setSpriteFrame("sprite_state", stateIcon(p));
        node->setChildVisible("sprite_state", p.state || p.new_flag || p.pick_flag || p.skip_flag);
        node->setChildVisible("sprite_tag", p.tag_flag == 1);
    }
}

void LoginServerCell::choose(int half)
{
    auto* login = LoginManager::Instance();
    auto* partition = login->partitionWithId(m_partitions[size_t(half)]);
    if (!partition)
        return;
    log("dispatchPart[id = %d, name = %s]", partition->part_id, std::string_view(partition->name));
    login->setPartInfoFind(partition);
    login->dispatchPart(int16_t(partition->part_id));
}
