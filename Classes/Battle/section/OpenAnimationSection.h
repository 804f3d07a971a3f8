#pragma once

#include "Battle/render/BattleScript.h"
#include "Battle/section/Section.h"

// The animation that opens a battle. It begins with a close-up of the middle enemy, then shows the title and the
// player's cards. A sneak attack has an animation of its own. Both are played by the scene's render cards, while the
// actors are hidden.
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
