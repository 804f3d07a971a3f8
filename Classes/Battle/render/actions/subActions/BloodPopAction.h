#pragma once

#include "Battle/DelayedCalls.h"
#include "engine/node/node.h"

#include <string>
#include <vector>

class ZQCCBNode;

enum HurtType { kOneNumber, kManyNumbers };

// What pops up over a card when its hit points change: one number, or several small ones beside a total that counts up;
// the word for a critical hit; the name of a lasting effect. Each is a scene file that plays once and is removed. This
// isn't an engine action: its owner sets it up and calls `play`, as often as it likes.
class BloodPopAction : public engine::Object {
public: // nothing in the game uses setDelaytime or getHitCount
    static constexpr float kWidth = 170; // a longer number is drawn smaller

    static BloodPopAction* create() { return engine::make<BloodPopAction>(); }
    bool init() { return true; }

    void setTargetAndType(engine::Node* target, HurtType type); // the pops' parent; without one nothing is shown
    void setPostion(engine::Point position); // also moves the pops that are already shown
    void setNum(int change) { m_number = change; } // above 0 it's a gain
    void setDelaytime(float seconds) { m_delay = seconds; }
    void setDurationTime(float seconds); // makes several numbers pop up, as many as fit this time
    int getHitCount() const { return m_many_bloodCount; }
    void setCritical(bool critical) { m_critical = critical; }
    void setSkill(bool skill) { m_skill = skill; } // a critical skill has a word of its own

    void play();
    void showBuffString(const std::string& text, bool damageFont, float delay);
    void doSkip(); // cancels pending pops and removes those shown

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
