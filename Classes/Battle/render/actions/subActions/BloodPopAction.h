#pragma once

#include "Battle/DelayedCalls.h"
#include "engine/node/node.h"

#include <string>
#include <vector>

class ZQCCBNode;

enum HurtType { kOneNumber, kManyNumbers };

// Shows what pops up over a card: the change of its hit points, the word for a critical hit, or the name of a lasting
// effect. The change is shown as one number, or as several small ones beside a total that counts up. The owner can call
// `play` any number of times. Despite its name, the class isn't one of the engine's actions.
class BloodPopAction : public engine::Object {
public:
    static constexpr float kWidth = 170; // numbers that would be wider than this are drawn smaller

    static BloodPopAction* create() { return engine::make<BloodPopAction>(); }
    bool init() { return true; }

    // The parent for what pops up; without it, nothing is shown.
    void setTargetAndType(engine::Node* target, HurtType type);
    void setPostion(engine::Point position); // also moves what is already shown
    void setNum(int change) { m_number = change; } // above 0: the hit points increase
    void setDelaytime(float seconds) { m_delay = seconds; }
    void setDurationTime(float seconds); // makes several numbers pop up, as many as fit into this time
    int getHitCount() const { return m_many_bloodCount; }
    void setCritical(bool critical) { m_critical = critical; }
    void setSkill(bool skill) { m_skill = skill; } // critical hits by a skill have a word of their own

    void play();
    void showBuffString(const std::string& text, bool damageFont, float delay);
    void doSkip(); // cancels what is pending and removes what is shown

private:
    void showNumber();
    int share() const;
    void showHit(int hit); // `hit` counts from 1
    void countHit(int hit);
    void createCriticalFont(bool many);
    void later(float seconds, std::function<void()> action);
    ZQCCBNode* pop(const char* file, int z, const engine::Callback<void()>& then = {});

    engine::WeakRef<engine::Node> m_target;
    HurtType m_type = kOneNumber;
    engine::Point m_position;
    int m_number = 0;
    float m_delay = 0;
    int m_many_bloodCount = 4;
    bool m_critical = false;
    bool m_skill = false;

    DelayedCalls m_delayedCalls;
    std::vector<engine::WeakRef<engine::Node>> m_pops;
    engine::WeakRef<ZQCCBNode> m_total;
};
