#pragma once

#include "engine/node/node.h"

namespace CProto {
struct DropItem;
}
class ZQCCBNode;

// A reward that an enemy has dropped. It lies on the field until the player taps it or the battle clears it away.
class BattleDrop : public engine::Node {
public:
    static BattleDrop* create(const CProto::DropItem& item); // null if the item isn't in the tables
    using Node::init;
    bool init(const CProto::DropItem& item);

    void onPick(bool byPlayer); // removes the drop after a second; further calls do nothing

private:
    bool setDropInfo(const CProto::DropItem& item);

    engine::Ref<ZQCCBNode> m_scene;
    bool m_pickable = true;
};
