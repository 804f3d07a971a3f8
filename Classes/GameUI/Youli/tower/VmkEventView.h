#pragma once

#include "Extensions/ZQTalkLabelTTF.h"
#include "Framework/SceneOwner.h"
#include "ModelManager/adventures/TowerRing.h"

struct AwardItem;

// Whatever the player meets in the maze, around this node's origin. Each reply of the server creates a new view of the
// same event.
class VmkEventView : public SceneOwner<engine::Node>, public ITalkLabelListener {
public:
    using Node::init;
    bool init(const VermoskaEvent& event);
    void play(TowerPhase phase);

private:
    struct Phase;
    enum JueseBk_Type { kNoOutline, kRedOutline, kGreenOutline, kBlackOutline };
    static const Phase& row(TowerPhase phase);

    // What the player meets
    void setUpEnemy();
    void setUpRival();
    void setUpStranger();
    void setUpChest();
    void setUpTalk(ZQCCBNode& file, const char* holder);
    void setJueseSprite(const std::string& card, JueseBk_Type outline);
    void setJueseBk(JueseBk_Type outline);
    ZQCCBNode& box();
    ZQCCBNode& candidate(int index);

    // The steps of a phase, in their order
    void begin();
    void speak();
    void onMsgOver() override;
    void onMsgClicked() override { }
    void goOn();
    void showDialog(bool show);
    std::string line() const;

    // What phases begin and end with
    void makePeace();
    void showVerdict();
    void offerFight();
    void offerChoice();
    void offerCandidates();
    void playAwardAnimation();
    void leave();
    std::vector<AwardItem> awards() const;

    VermoskaEvent m_event;
    const Phase* m_phase = nullptr;
    std::string m_voice; // the enemy's own sound; empty: the phase's
    engine::WeakRef<engine::Node> m_dialog;
    engine::WeakRef<ZQTalkLabelTTF> m_talk;
};
