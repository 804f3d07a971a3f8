#pragma once

#include "Extensions/SceneFileNode.h"

// A scene file played once: after a delay its "Default Timeline" runs, then the node is removed. If a callback is set,
// the node stays and the callback decides. Used for the effects of fights and of many screens.
class CardCCBNode : public SceneFileNode {
public: // nothing in the game uses playTimeLine or getCCBNode
    using Finished = engine::Callback<void(engine::Node*)>;

    static CardCCBNode* create(const std::string& file, float delay = 0) // null if the file can't be read
    {
        return engine::make<CardCCBNode>(file, delay);
    }
    using Node::init;
    virtual bool init(const std::string& file, float delay);

    void setTargetCallBack(const Finished& callback) { m_finished = callback; }
    void playTimeLine(const std::string& name); // at once
    bool isPlayed() const { return m_played; } // the default timeline was started
    void freeMe(); // removes it from its parent, and the loaded scene from it

    engine::Node* getCCBNode() const { return m_ccbNode; }
    // "particle01" and "particle02" aren't kept as members: their particles are set to move with the emitter's parent.
    bool onAssignCCBMemberVariable(engine::Object* target, const std::string& name, engine::Node* node) override;

private:
    void playCCB(float);
    void attach();
    void callBack(engine::Node* root, const std::string& timeline);

    engine::Ref<engine::Node> m_ccbNode; // added to this node when the first timeline starts
    Finished m_finished;
    bool m_played = false;
};
