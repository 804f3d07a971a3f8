#pragma once

#include "Extensions/ZQTalkLabelTTF.h"
#include "Framework/SceneOwner.h"
#include "ModelManager/adventures/TowerRing.h"

struct AwardItem;

// An encounter in the maze: an enemy, a stranger or a chest. It's centred on this node's origin. Each reply from the
// server creates a new view of the same encounter.
class VmkEventView : public SceneOwner<engine::Node>, public ITalkLabelListener {
public:
    using Node::init;
    bool init(const VermoskaEvent& event);
    void play(TowerPhase phase);

private:
    struct Phase;
    enum JueseBk_Type { kNoOutline, kRedOutline, kGreenOutline, kBlackOutline };
    static const Phase& row(TowerPhase phase);

    // These functions set up the encounter.
    void setUpEnemy();
    void setUpRival();
    void setUpStranger();
    void setUpChest();
    void setUpTalk(ZQCCBNode& file, const char* holder);
    void setJueseSprite(const std::string& card, JueseBk_Type outline);
    void setJueseBk(JueseBk_Type outline);
    ZQCCBNode& box();
    ZQCCBNode& candidate(int index);

    // The steps of a phase, in the order in which they run.
    void begin();
    void speak();
    void onMsgOver() override;
    void onMsgClicked() override { }
    void goOn();
    void showDialog(bool show);
    std::string line() const;

    // These functions run at the beginning or the end of a phase.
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
    std::string m_voice; // the enemy's own sound; if empty, the phase's sound is played
    engine::WeakRef<engine::Node> m_dialog;
    engine::WeakRef<ZQTalkLabelTTF> m_talk;
};
