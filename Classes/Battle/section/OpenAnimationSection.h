#pragma once

#include "Battle/render/BattleScript.h"
#include "Battle/section/Section.h"

// The show that opens a battle, played by the scene's cards while the actors hide: the camera on the enemy in the
// middle, the title and the player's cards; or a sneak attack.
class OpenAnimationSection : public Section {
public:
    enum OpenType { kNormal, kSneakAttack };

    explicit OpenAnimationSection(OpenType type);

    void Prepare() override;
    bool Update() override;
    void DoEnd() override;
    std::vector<BattleScript> scripts() const; // for the actors now on the field

private:
    OpenType m_type;
    ScriptTicket m_lastScript = kNoScript;
};
