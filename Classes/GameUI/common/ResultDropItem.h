#pragma once

#include "engine/node/node.h"
#include "ModelManager/things/ContentKinds.h"

namespace engine {
class Button;
}
class ZQCCBNode;

// One reward in a result or a list of prizes: picture, name, count and mark, around this node's origin. From level 6
// on a tap opens its detail.
//
//     auto* drop = ResultDropItem::create(ResultDropItem::kSweep);
//     if (drop && drop->setItemBaseInfo(item.id, item.kind))
//         drop->setNum(item.count);
class ResultDropItem : public engine::Node {
public: // nothing in the game uses getDetailBtn
    enum Layout { kBattle, kSweep, kMail, kDivination, kVipAward, kTowerExchange, kBatchUse };
    enum INFO_TYPE { kAsDrop, kAsTowerExchange, kAsUsedUp }; // how a type is numbered: ThingLookup.h

    static ResultDropItem* create(Layout layout) { return engine::make<ResultDropItem>(layout); }
    using Node::init;
    bool init(Layout layout);

    // False, and nothing changes, when the tables lack the thing. An unknown type shows nothing.
    bool setItemBaseInfo(unsigned id, int type, INFO_TYPE info = kAsDrop, bool highlight = false);
    void setNum(int count); // hidden below 1
    void setName(const std::string& name);
    void setIconPath(const std::string& path);
    void playFallDownAnimation(); // also makes the icon visible

    // Each picture brings a new button; there's none before the first.
    engine::Button* getDetailBtn() const { return m_button; }
    void setBtnEnable(bool enable);
    void setBtnSwapEvent(bool swallow);
    void setBtnHighlighted(bool highlighted);

private:
    void showMark(Thing::Mark mark);
    void onShowInfoClick(engine::Object*, int);

    ZQCCBNode* m_scene = nullptr; // children, both
    engine::Button* m_button = nullptr;
    Thing m_thing;
};
