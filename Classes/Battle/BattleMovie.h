#pragma once

#include "Battle/DelayedCalls.h"
#include "Battle/Slots.h"
#include "ModelManager/StoryListener.h"

#include <array>
#include <bitset>
#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace CProto {
enum class eBattleType : uint16_t;
struct ProtoBattleField;
struct ZQCMD_SC_BATTLESC;
}
namespace engine {
struct Point;
class Texture;
}
class BattleActor;
class BattleScene;
class BattleUI;
class Section;

// Plays a battle back. It splits the server's record into sections, plays them one at a time on the logic tick, and
// owns the actors on the field. Then it waits for the result, shows what comes after the battle, and returns the player
// to where they came from.
class BattleMovie : public IStoryListener {
public:
    enum State { kIdle, kPlaying, kFinished }; // kFinished: waits for the result, or shows what comes after the battle
    enum Flag { kMaySkip = 0, kSneakAttack = 1, kShowsScore = 3 };
    static constexpr auto kNoBattle = CProto::eBattleType(0xffff);

    static BattleMovie* Instance();

    // The server's record of the battle.
    void ParseBattleDataPacket(const CProto::ZQCMD_SC_BATTLESC& record); // replaces any battle that is playing
    CProto::eBattleType GetBattleType() const { return m_record.type; }
    int GetStage() const { return m_record.stage; }
    bool GetFlag(int flag) const { return size_t(flag) < m_record.flags.size() && m_record.flags[size_t(flag)]; }
    bool IsSneakAttack() const { return GetFlag(kSneakAttack); }
    // Whether the viewer is on the record's first side; if not, the battle is shown mirrored.
    bool isOwnSide() const { return m_ownSide; }
    const std::vector<std::unique_ptr<Section>>& getSections() const { return m_record.sections; }

    // These functions start the first battle of a new account. The battle's record is built into the client, while all
    // other records come from the server.
    void LocalFightDelay(float seconds);
    void LocalFight();

    // Playback.
    State getState() const { return m_state; }
    void Update(); // called on each logic tick
    void Replay();
    void playStarter(); // called when the HUD has appeared; sets up its skip button
    bool CanSkipBattle() const { return m_replaying || GetFlag(kMaySkip); }
    void DoSkipBattle(); // jumps to the final state
    void reset(bool full); // cancels everything that is pending; `full` also drops the record
    void ReleaseData(); // called at logout; if a new account's first battle is about to start, it's cancelled

    // True from the arrival of a server's record until the player leaves the battle. Always false for a stage that is
    // only a story.
    bool isInBattle() const { return m_inBattle; }
    void setInBattle(bool inBattle) { m_inBattle = inBattle; }
    void setCachePveCharacterLevel(int level) { m_levelBefore = level; }
    // Returns the player's level. In a battle of the campaign, returns the level from before the battle, because the
    // battle's reward may already have raised it.
    int getCharacterLevelForBattle() const;

    // The battlefield.
    BattleScene* getScene() const; // null if there is none
    BattleUI* getUI() const; // null if there is none
    // Creates an actor, which replaces any other in its slot. Returns null if the slot is invalid. The position comes
    // from the formation map `mapId`. If `mapId` is -1, it comes from the current wave's formation map.
    BattleActor* CreateBattleActor(const BattleGeneralInfo& general, int mapId = -1, bool stroke = false);
    BattleActor* GetBattleActor(int slot) const; // null if there is none
    void RemoveBattleActor(int slot);
    void ShowAllBattleActor(); // shows only living actors
    void HideAllBattleActor();
    bool isAllEnemyDie() const; // whether the final wave is on the field and all its enemies are dead or dying
    static int ChangePosForPVP(int slot) { return mirroredSlot(slot); }
    static engine::Point GetPositionByFamation(int position, bool ownSide, int mapId); // `position` is 0 to 14

    // Called by sections and actors.
    void SetRound(int round) { m_round = round; }
    int GetRound() const { return m_round; }
    void SetTurn(int turn);
    // Shows the action of the pet on this slot's side. With `noAnimation`, only loads the pet's pictures.
    void setPetAnim(int slot, bool noAnimation);
    BattleActor* getPetActor() const { return m_petActor; } // the actor that shows a pet's action, or null
    void shock(float seconds);
    void ShockCallback(); // restores the field after it was shaken
    void PlaySound(const std::string& name, float delay = 0);
    // Returns a picture that was loaded with the record, or null.
    engine::Texture* getGeneralModel(const std::string& path) const;
    engine::Texture* getGeneralBottom(const std::string& path) const { return getGeneralModel(path); }
    // The parents for the four layers of a particle effect: the scene's back card root, the actor's back and front
    // layer (null without an actor), and the scene's front card root. Empty if there's no scene.
    std::optional<std::array<engine::Node*, 4>> GetBattleActorNode(const BattleActor* actor) const;

    // After the battle.
    void SkipBattle(float); // continues with what comes after the battle
    void CancleWaitForResult();
    void returnBackward(CProto::eBattleType type); // returns the player to the feature that started the battle
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override;

    // For battles that aren't shown.
    void playDrama(int stage); // plays a stage's story in place of a fight
    void setBatState(); // sets the state to kFinished; the next call of `reset` keeps this state
    void BatchBattle();

    // The buttons of the result and defeat dialogs.
    void onResultClose();
    void onAgain();
    void onNext();
    void onReplay();
    void onPartten(); // opens the formation screen
    void onEquipOpt(); // opens the bag
    void onXiulian(); // opens the screen where generals practise
    void onJiejie(); // opens the screen of magic wards

private:
    // The parts of the server's record that are kept until the next record arrives.
    struct Record {
        CProto::eBattleType type = kNoBattle;
        int stage = 0;
        std::bitset<32> flags;
        int totalWaves = 1, totalTurns = 8;
        int enemies = 0; // number of enemies in all waves
        std::vector<std::unique_ptr<Section>> sections;
        std::unique_ptr<Section> finalState; // played only when the player skips the battle
        std::array<std::optional<int>, 2> pets; // id of the lower side's first pet, then that of the upper side's
        std::map<std::string, engine::Ref<engine::Texture>> pictures; // pictures by path
    };

    BattleMovie();
    ~BattleMovie() override;

    // Defined in BattleMovie.cpp.
    void takeRecord(const CProto::ZQCMD_SC_BATTLESC& record);
    void parseBattleSectionData(const CProto::ZQCMD_SC_BATTLESC& record);
    void setAllGeneralRes(const CProto::ProtoBattleField& field);
    void keepPicture(const std::string& path);
    void DreamCallback();
    void StartBattle();
    void setStage();
    void Play();
    bool UpdateSections();
    void stopSections();
    void DoClearParticles();

    // Defined in BattleMovieField.cpp.
    void showPets();

    // Defined in BattleMovieEnd.cpp.
    bool checkDropSkip();
    void StartWaitForResult();
    void setStory(int story, STORY_COMPLETE_TYPE type, bool canSkip);
    bool CheckPlayStoryBeforeBattle();
    bool playStoryAfterBattle();
    void ShowGainGeneral();
    void onScore();
    bool isDefence(CProto::eBattleType type) const;
    void leaveFor(unsigned view);

    Record m_record;
    bool m_ownSide = false; // kept after the record is dropped, because returnBackward needs it
    State m_state = kIdle;
    bool m_keepFinished = false;
    bool m_inBattle = false;
    int m_levelBefore = -1;

    engine::WeakRef<BattleScene> m_scene;
    std::array<engine::Ref<BattleActor>, kSlots> m_actors;
    engine::Ref<BattleActor> m_petActor;
    size_t m_current = 0; // index of the current section
    int m_round = 1;
    bool m_replaying = false;
    bool m_skipping = false;

    std::deque<int> m_gainedGenerals; // the player's new generals that a popup still has to show
    DelayedCalls m_dropCue, m_resultCue, m_localFightCue;
};
