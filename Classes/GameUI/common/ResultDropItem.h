#pragma once

#include "engine/node/node.h"
#include "ModelManager/things/ContentKinds.h"

namespace engine {
class Button;
}
class ZQCCBNode;

// A reward in a result or a list of prizes, with its picture, name, count and mark. It's centred on this node's origin.
// A tap opens its details if the player has reached level 6.
//
//     auto* drop = ResultDropItem::create(ResultDropItem::kSweep);
//     if (drop && drop->setItemBaseInfo(item.id, item.kind))
//         drop->setNum(item.count);
class ResultDropItem : public engine::Node {
public:
    enum Layout { kBattle, kSweep, kMail, kDivination, kVipAward, kTowerExchange, kBatchUse };
    // Where the reward comes from. Each source has its own numbers for the `type` of setItemBaseInfo; ThingLookup.h
    // describes them.
    enum INFO_TYPE { kAsDrop, kAsTowerExchange, kAsUsedUp };

    static ResultDropItem* create(Layout layout) { return engine::make<ResultDropItem>(layout); }
    using Node::init;
    bool init(Layout layout);

    // Returns false and changes nothing if the thing isn't in the game's tables. If `type` is unknown, returns true and
    // shows an empty icon.
    bool setItemBaseInfo(unsigned id, int type, INFO_TYPE info = kAsDrop, bool highlight = false);
    void setNum(int count); // hidden if less than 1
    void setName(const std::string& name);
    void setIconPath(const std::string& path);
    void playFallDownAnimation(); // also makes this node visible

    // The button that opens the details. Each call of setIconPath creates a new button. Null before the first call.
    engine::Button* getDetailBtn() const { return m_button; }
    void setBtnEnable(bool enable);
    void setBtnSwapEvent(bool swallow);
    void setBtnHighlighted(bool highlighted);

private:
    void showMark(Thing::Mark mark);
    void onShowInfoClick(engine::Object*, int);

    ZQCCBNode* m_scene = nullptr; // a child node
    engine::Button* m_button = nullptr;
    Thing m_thing;
};
