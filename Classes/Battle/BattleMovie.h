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

// Plays a battle back. It cuts the server's record into sections, plays them one at a time on the logic tick, and keeps
// the actors that they drive. Then it waits for the result, shows what follows, and returns the player to where they
// came from. Nothing in the game uses isAllEnemyDie, ChangePosForPVP or BatchBattle.
class BattleMovie : public IStoryListener {
public: // nothing in the game uses isOwnSide, getSections, GetRound or getPetActor either
    enum State { kIdle, kPlaying, kFinished }; // finished: it waits for the result, or shows what follows
    enum Flag { kMaySkip = 0, kSneakAttack = 1, kShowsScore = 3 };
    static constexpr auto kNoBattle = CProto::eBattleType(0xffff);

    static BattleMovie* Instance();

    // The record
    void ParseBattleDataPacket(const CProto::ZQCMD_SC_BATTLESC& record); // replaces the battle that is playing
    CProto::eBattleType GetBattleType() const { return m_record.type; }
    int GetStage() const { return m_record.stage; }
    bool GetFlag(int flag) const { return size_t(flag) < m_record.flags.size() && m_record.flags[size_t(flag)]; }
    bool IsSneakAttack() const { return GetFlag(kSneakAttack); }
    bool isOwnSide() const { return m_ownSide; } // the viewer is on the record's first side; if not, all is mirrored
    const std::vector<std::unique_ptr<Section>>& getSections() const { return m_record.sections; }

    // The first battle of a new account, whose record is built into the client
    void LocalFightDelay(float seconds);
    void LocalFight();

    // Playing
    State getState() const { return m_state; }
    void Update(); // called on each logic tick
    void Replay();
    void playStarter(); // called when the HUD has started: sets up its skip button
    bool CanSkipBattle() const { return m_replaying || GetFlag(kMaySkip); }
    void DoSkipBattle(); // jumps to the final state
    void reset(bool full); // cancels everything that is pending; `full`: drops the record, too
    void ReleaseData(); // when the login ends: cancels the first battle, too

    bool isInBattle() const { return m_inBattle; } // from the arrival of a server's record until the player leaves
    void setInBattle(bool inBattle) { m_inBattle = inBattle; }
    void setCachePveCharacterLevel(int level) { m_levelBefore = level; }
    int getCharacterLevelForBattle() const; // for a stage, the level before its reward

    // The field
    BattleScene* getScene() const; // or null
    BattleUI* getUI() const; // or null
    // Replaces the actor in that slot. Null for an invalid slot. Map -1 is the current wave's.
    BattleActor* CreateBattleActor(const BattleGeneralInfo& general, int mapId = -1, bool stroke = false);
    BattleActor* GetBattleActor(int slot) const; // or null
    void RemoveBattleActor(int slot);
    void ShowAllBattleActor(); // shows only those alive
    void HideAllBattleActor();
    bool isAllEnemyDie() const; // whether all enemies of the last wave are dead
    static int ChangePosForPVP(int slot) { return mirroredSlot(slot); }
    static engine::Point GetPositionByFamation(int position, bool ownSide, int mapId); // position: 0 to 14

    // For sections and actors
    void SetRound(int round) { m_round = round; }
    int GetRound() const { return m_round; }
    void SetTurn(int turn);
    void setPetAnim(int slot, bool noAnimation); // the pet of that slot's side; `noAnimation`: only its pictures change
    BattleActor* getPetActor() const { return m_petActor; } // the card that shows a pet's action, or null
    void shock(float seconds);
    void ShockCallback(); // resets the field after it was shaken
    void PlaySound(const std::string& name, float delay = 0);
    engine::Texture* getGeneralModel(const std::string& path) const; // loaded with the record, or null
    engine::Texture* getGeneralBottom(const std::string& path) const { return getGeneralModel(path); }
    // Where the four layers of a particle effect go: the scene's back card root, the actor's back and front layer (null
    // without an actor), the scene's front card root. Empty without a scene.
    std::optional<std::array<engine::Node*, 4>> GetBattleActorNode(const BattleActor* actor) const;

    // The end
    void SkipBattle(float); // goes on to what follows the battle
    void CancleWaitForResult();
    void returnBackward(CProto::eBattleType type); // to the feature that started the fight
    void onStoryCompleted(STORY_COMPLETE_TYPE type, bool failed) override;

    // Battles that aren't shown
    void playDrama(int stage); // a stage of the current map: plays its story in place of a fight
    void setBatState(); // marks the battle as finished; the next reset keeps that
    void BatchBattle();

    // The buttons of the result and defeat dialogs
    void onResultClose();
    void onAgain();
    void onNext();
    void onReplay();
    void onPartten(); // opens the formation
    void onEquipOpt(); // opens the bag
    void onXiulian(); // opens the practice of generals
    void onJiejie(); // opens the wards

private:
    // The parts of a record that are kept until the next one.
    struct Record {
        CProto::eBattleType type = kNoBattle;
        int stage = 0;
        std::bitset<32> flags;
        int totalWaves = 1, totalTurns = 8;
        int enemies = 0; // how many enemies all waves have
        std::vector<std::unique_ptr<Section>> sections;
        std::unique_ptr<Section> finalState; // played only after a skip
        std::array<std::optional<int>, 2> pets; // the first pet of the lower and of the upper side
        std::map<std::string, engine::Ref<engine::Texture>> pictures; // by path
    };

    BattleMovie();
    ~BattleMovie() override;

    // BattleMovie.cpp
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

    // BattleMovieField.cpp
    void showPets();

    // BattleMovieEnd.cpp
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
    bool m_ownSide = false; // kept after the record is dropped, as the way back depends on it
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

    std::deque<int> m_gainedGenerals; // still to be shown
    DelayedCalls m_dropCue, m_resultCue, m_localFightCue;
};
