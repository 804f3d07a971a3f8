#pragma once

#include "Battle/DelayedCalls.h"
#include "Battle/Slots.h"
#include "engine/node/node.h"

#include <string>
#include <vector>

namespace engine {
class BitmapLabel;
class Sprite;
}
class BattleCard;
class BattleProgressBar;
class ZQCCBNode;

// What an actor's card is made of. Pictures are given by their paths; an empty path leaves the picture out.
struct BATTLE_ACTOR_INIT {
    std::string model = {}; // model and bottom must be among the pictures that BattleMovie has loaded
    std::string bottom = {};
    std::string crack1 = {}, crack2 = {}; // the base with small and with large cracks
    std::string icon = {}; // picture of the general's element, such as fire; shown on the base
    std::string crackFile = "publish/Card/dizuo_p_lie.ccbi";
    int assist = -1; // id of the general who can be called to assist; -1: none
    float ratio = 1; // scale of the card
    int zOrder = 0;
    bool mirror = false;
    int formation = -1; // id of the formation map that gives the actor's position; -1: the map that its side uses now
};

enum EMIT_TYPE { kOneDart, kThreeDarts }; // what an actor throws for each hit
enum ACTOR_BUFF_OP { kAddBuff, kRemoveBuff };
enum ACTOR_FONT_TYPE {
    kComboFont,
    kDodgeFont,
    kParryFont,
    kStrikeBackFont,
    kCriticalFont,
    kBareCriticalFont, // the two "Bare" types have no afterimage
    kBareStrikeBackFont,
};

// A combatant: its values, its card on the field, and everything that the card does. The sections of a battle start its
// moves, and wait until it's no longer busy. Delays are in seconds.
//
// Moves are timed by delayed calls, not by animations. So a move ends even if the scene, a timeline or the whole card
// is missing.
//
// The actor's nodes (parent > children):
//
//     root > back layer, move node, front layer
//            move node > back dart layer, card, front dart layer
//                        card > body node > body; bottom node > base, bars, icons
class BattleActor : public engine::Object {
public:
    enum State { kIdle, kBusy, kDead };

    static BattleActor* create(int slot, int id) { return engine::make<BattleActor>(slot, id); }
    // `id` is the id of a general or, from 10000 on, of an NPC.
    bool init(int slot, int id);
    // Adds the actor's card to the battle's scene. Until then, the actor is invisible.
    void InitCard(const BATTLE_ACTOR_INIT& init);
    BattleActor();
    ~BattleActor() override; // removes the actor's nodes from the field

    int getSlot() const { return m_pos; }
    int getId() const { return m_id; }
    bool IsEnemy() const { return isEnemySlot(m_pos); }
    engine::Point GetPosition() const { return m_position; } // the position of its slot on the field

    // Despite its name, `SetMaxHp` sets the health that the bar shows, in percent. `SetHp` sets a running total of the
    // damage and healing, which isn't shown.
    void SetAttributes(float hp, float rescue);
    void SetHp(float hp);
    float getHp() const { return m_hp; }
    void SetMaxHp(float percent, bool sync); // `sync` also updates the render card
    float getMaxHp() const { return m_maxHp; }
    // Sets the gauge that must be full before the assist general can be called.
    void SetRescue(float percent, float delay);
    float getRescue() const { return m_rescue; }
    int getAssist() const { return assist_cardid; }
    void setAssist(int general) { assist_cardid = general; }

    void SetState(State state) { m_state = state; }
    bool IsFinished() const { return m_state != kBusy; }
    bool IsDie() const { return m_state == kDead; }
    bool IsDodge() const { return m_dodge; }
    void busyFor(float seconds); // keeps the actor busy for `seconds`, then calls DoEnd
    void DoEnd(); // ends a move; the actor becomes idle, or it begins to die if `setWillDie` was called
    void stopAllActions(); // also cancels the actor's pending delayed calls

    // What the actor does when its current move ends.
    void setWillDie(bool willDie) { m_willDie = willDie; }
    bool willDie() const { return m_willDie; }
    void needPlayPet() { m_playPet = true; }
    void needPlayExpose() { m_expose = true; } // the actor blows itself up when it dies
    void setBackToLife(int health, int rescue);
    bool willRevive() const { return m_backToLife; }

    // Each of the next three functions starts an attack. If `struckBack` is true, the target hits back after the last
    // blow.
    void Attack(BattleActor& target, const std::string& timeline, int hits, const std::string& sound, bool struckBack);
    void Emit(const BattleActor& target, const std::string& dartFile, int hits, EMIT_TYPE type, bool struckBack);
    void Chant(float crouch, float hold);
    bool isAway() const { return m_host; } // whether the actor has left its place to attack a target
    void goHome();

    // The actor flashes red and trembles. If `ends` is true, the actor counts as busy until the trembling is over.
    void Hurt(float delay, float shake, float rate, bool ends);
    // The actor is knocked back, away from `source`.
    void hurt02(engine::Point source, float delay, const std::string& timeline, bool hitBack);
    void Dodge(float delay);
    void Parry(float delay);
    void Strikeback(float delay) { showFont(kStrikeBackFont, delay); }

    void Assist(float delay, int skillId);
    void SmallSkill(const std::string& name);
    void playSkillTitle(const std::string& title, const std::string& fontFile);
    void runPetAnim(float delay); // only for the actor that shows the pets
    void playVoice() const;
    void playDieVoice(float delay) const;

    // Effects, icons and words over the card.
    void setBuffParticle(const std::string& sceneFile, ACTOR_BUFF_OP op);
    void setBuffIcon(int iconId, ACTOR_BUFF_OP op);
    void clearBuffs();
    void showFont(ACTOR_FONT_TYPE type, float delay);
    void showShadow(ACTOR_FONT_TYPE type, float delay);

    // The render card, which replaces the actor's own card in the battle's opening and in joint attacks. The first call
    // creates it.
    void syncRender(bool stroke);
    int getRenderCardIndex() const; // -1 if there is no render card

    void showCard(bool show); // shows or hides the card's body and base
    // These nodes exist even if the card's scene file couldn't be loaded. In that case they aren't part of the battle's
    // scene, so actions on them don't run.
    engine::Node* getRoot() const { return m_root; }
    engine::Node* getBackLayer() const { return m_backLayer; }
    engine::Node* getFrontLayer() const { return m_frontLayer; }
    engine::Node* getMoveNode() const { return m_moveNode; }
    engine::Node* getBodyNode() const { return m_bodyNode; }
    engine::Node* getBottomNode() const { return m_bottomNode; }
    engine::Sprite* getBody() const { return m_body; }
    engine::Sprite* getBottom() const { return m_bottom; }
    engine::Sprite* getIcon() const { return m_icon; }
    engine::BitmapLabel* getSkillTitle() const { return m_skillTitle; }

private:
    struct Melee {
        engine::WeakRef<BattleActor> target;
        engine::Point offset; // where the attacker stands, relative to the target
        std::string timeline, sound;
    };
    struct Throw {
        engine::Point target;
        std::string dartFile;
        EMIT_TYPE type = kOneDart;
    };
    struct Dart;
    enum class Life { kAlive, kDying, kGone };

    // Defined in BattleActor.cpp.
    bool loadCard();
    void buildBase(const BATTLE_ACTOR_INIT& init);
    void buildAssist(engine::Node& front);
    void showDizuoLie(bool cracked);
    void UpdateRescueBar();
    void settle();
    void DoActionEnd();
    void after(float seconds, void (BattleActor::*step)());
    bool playTimeline(const std::string& name, void (BattleActor::*then)() = nullptr);

    // Defined in BattleActorMoves.cpp.
    void stand();
    void JumpUp();
    void JumpDown();
    void AttackEnd();
    void Back();
    void EmitOnce();
    void EmitAction();
    void EmitDart(const Dart& dart);
    void showCombo();
    void StartHurt(const std::string& timeline);
    void HurtEnd();
    void lunge();
    void sideStep();
    void ParryHit();
    void recoil();

    // Defined in BattleActorSkills.cpp.
    void playRescueFlash();
    void DoAssistShanEnd(ZQCCBNode*, const std::string&);
    void DoAssistBoonEnd();
    void AssistCall();
    void AssistGeneral();
    void AssistName();
    void DoAssistEnd();
    void ShowTitle();
    void CloseTitle();
    void DoSmallSkillEnd();

    // Defined in BattleActorDeath.cpp.
    void Die();
    void breakBase();
    void throwDrops();
    void DoDieEnd();
    void runAnimBackToLife();
    void showSignsOfLife(bool show);

    // Defined in BattleActorBuffs.cpp.
    void sortBuffIcons();
    void removeFont();

    int m_pos = 0;
    int m_id = 0;
    int assist_cardid = -1;
    engine::Point m_position;
    float m_hp = 0;
    float m_maxHp = 0;
    float m_rescue = 0;

    State m_state = kIdle;
    Life m_life = Life::kAlive;
    DelayedCalls m_delayedCalls;
    // Calls a function when the card's current timeline ends.
    DelayedCalls m_timelineEnd;
    bool m_willDie = false;
    bool m_playPet = false;
    bool m_expose = false;
    bool m_backToLife = false;
    int m_reviveHp = 50;
    int m_reviveRescue = 60;

    Melee m_melee;
    Throw m_throw;
    int m_hitsLeft = 1;
    bool m_struckBack = false;
    bool m_emitStruckBack = false;
    // The target in front of which this actor stands to attack, or null. Meanwhile, this actor's nodes are children of
    // the target's nodes.
    engine::WeakRef<BattleActor> m_host;
    std::vector<engine::WeakRef<BattleActor>> m_guests;
    engine::Point m_hurtSource;
    bool m_hitBack = false;
    bool m_dodge = false;
    int m_assistSkillId = -1;

    engine::Ref<engine::Node> m_root, m_backLayer, m_frontLayer;
    engine::Ref<engine::Node> m_moveNode, m_dartLayerBack, m_dartLayerFront;
    engine::Ref<engine::Node> m_bodyNode, m_bottomNode, m_buffIconNode;
    engine::Ref<engine::Sprite> m_body, m_bottom, m_icon;
    engine::Ref<engine::BitmapLabel> m_skillTitle;
    std::vector<engine::Ref<ZQCCBNode>> m_buffParticles;
    float m_cardScale = 0;
    int m_zOrder = 0;
    bool m_lieShown = false;
    bool m_showsRescue = false;

    // These may be null.
    engine::Ref<ZQCCBNode> m_card, m_lieNode;
    engine::Ref<BattleProgressBar> m_hpBar, m_ptBar;
    engine::Ref<ZQCCBNode> m_skillEffect, m_skillBubble;
    engine::Ref<ZQCCBNode> m_rescueFlash, m_rescueBoon, m_assistCallEffect, m_assistPanel, m_assistBubble;
    engine::WeakRef<BattleCard> m_renderCard;
};
