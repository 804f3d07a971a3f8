#pragma once

#include "Extensions/SceneFileNode.h"

// Plays a scene file once: waits for the delay, plays its "Default Timeline", then removes the node. If a callback is
// set, it's called instead of removing the node. Used for the effects of fights and of many screens.
class CardCCBNode : public SceneFileNode {
public:
    using Finished = engine::Callback<void(engine::Node*)>;

    static CardCCBNode* create(const std::string& file, float delay = 0) // null if the file can't be read
    {
        return engine::make<CardCCBNode>(file, delay);
    }
    using Node::init;
    virtual bool init(const std::string& file, float delay);

    void setTargetCallBack(const Finished& callback) { m_finished = callback; }
    void playTimeLine(const std::string& name); // starts a timeline at once
    bool isPlayed() const { return m_played; } // whether the default timeline was started
    void freeMe(); // removes this node from its parent, and the loaded scene file from this node

    engine::Node* getCCBNode() const { return m_ccbNode; }
    // If the node is one of the emitters "particle01" and "particle02", makes its particles move along with the card.
    bool onAssignCCBMemberVariable(engine::Object* target, const std::string& name, engine::Node* node) override;

private:
    void playCCB(float);
    void attach();
    void callBack(engine::Node* root, const std::string& timeline);

    engine::Ref<engine::Node> m_ccbNode; // added to this node when the first timeline starts
    Finished m_finished;
    bool m_played = false;
};
