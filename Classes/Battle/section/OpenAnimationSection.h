#pragma once

#include "Battle/render/BattleScript.h"
#include "Battle/section/Section.h"

// The animation that opens a battle. The scene's render cards play it while the actors are hidden. It shows the enemy
// in the middle close up, then the title and the player's cards. A sneak attack has an animation of its own.
class OpenAnimationSection : public Section {
public:
    enum OpenType { kNormal, kSneakAttack };

    explicit OpenAnimationSection(OpenType type);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    std::vector<BattleScript> scripts() const; // the scripts for the actors who are on the field now

private:
    OpenType m_type;
    ScriptTicket m_lastScript = kNoScript;
};
