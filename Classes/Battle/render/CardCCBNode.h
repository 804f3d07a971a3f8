#pragma once

#include "Extensions/SceneFileNode.h"

// A scene file played once: after a delay its "Default Timeline" runs, then the node is gone. With a target it stays,
// and the target decides. Effects of a fight and many screens are made of these.
class CardCCBNode : public SceneFileNode {
public: // nothing in the game uses playTimeLine or getCCBNode
    using Finished = engine::Callback<void(engine::Node*)>;

    static CardCCBNode* create(const std::string& file, float delay = 0) // null: not readable
    {
        return engine::make<CardCCBNode>(file, delay);
    }
    using Node::init;
    virtual bool init(const std::string& file, float delay);

    void setTargetCallBack(const Finished& callback) { m_finished = callback; }
    void playTimeLine(const std::string& name); // at once
    bool isPlayed() const { return m_played; } // the default timeline was started
    void freeMe(); // off the stage, with all that was loaded

    engine::Node* getCCBNode() const { return m_ccbNode; }
    // "particle01" and "particle02" move with their emitter's parent, and are no members.
    bool onAssignCCBMemberVariable(engine::Object* target, const std::string& name, engine::Node* node) override;

private:
    void playCCB(float);
    void attach();
    void callBack(engine::Node* root, const std::string& timeline);

    engine::Ref<engine::Node> m_ccbNode; // on this node from the first timeline on
    Finished m_finished;
    bool m_played = false;
};
