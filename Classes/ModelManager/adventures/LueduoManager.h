#pragma once

#include "engine/base/object.h"
#include "ModelManager/Countdown.h"
#include "network/protocol/FragmentMessages.h"

#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

// A piece of a skill, and how many of it there are.
struct stFragInfo {
    uint16_t id = 0; // skill * 8 + piece
    uint16_t count = 0;

    int getSkillID() const { return id >> 3; }
    int getFragID() const { return id & 7; }
    int getFragCnt() const; // how many pieces its skill has; 0: unknown skill
};

// A player or an NPC who has the wanted piece.
struct stVictim {
    CProto::eVictimType kind = CProto::eVictimType::none;
    int npcId = 0;
    uint64_t guid = 0;
    int level = 0, vipLevel = 0;
    int rate = 0; // how easily the piece can be won, in grades; always 0 for a player
    std::vector<int> lineup = {}; // the best first: a player's generals, or battle NPCs
    std::string name = {};

    bool isPlayer() const { return kind == CProto::eVictimType::player; }
};

// The panel on which pieces are put together.
class ComposeListener : public engine::Delegate {
public:
    virtual void onComposed() = 0;
    virtual bool canMix() const = 0; // whether the panel shows a skill as complete
};

// The pieces of skills: one of each makes the skill, and a missing one is won in a fight against someone who has it.
class LueduoManager {
public:
    static constexpr int kMostPieces = 6; // the most pieces that are shown of one skill
    enum Payment { kByToken, kByGold };

    static LueduoManager* Instance();
    void ReleaseData() { m = {}; }

    // The pieces
    int getFragCount(int skill, int piece) const;
    // First those that the server always wants shown, then those of which the player has a piece, by grade.
    std::vector<int> getListedSkills() const;
    void requestFragList();
    void requestFragCompose(); // puts the current skill together
    void parseFragData(const CProto::ZQCMD_CSC_FRAGMENT_LISTSC& reply);
    void parseFragCompose(const CProto::ZQCMD_CSC_FRAGMENT_COMPOSESC& reply);

    // What the panel shows, kept for the next time: a skill with its place in the list, and the piece last tapped.
    void setScene(ComposeListener* panel) { m.scene = panel; }
    int getCurSkillID() const { return m.skillId; }
    int getCurFragIdx() const { return m.skillIndex; }
    int getCurChipID() const { return m.chipId; }
    int getCurFullFragID() const { return uint16_t(m.skillId << 3) | (m.chipId & 7); }
    std::optional<float> getChipTableOffSet() const { return m.listOffset; }
    void setCurSkillID(int id) { m.skillId = id; }
    void setCurFragIdx(int index) { m.skillIndex = index; }
    void setCurChipID(int piece) { m.chipId = piece; }
    void setChipTableOffSet(float y) { m.listOffset = y; }

    // The truce
    int getPeaceTimeLeft() const { return m.truce.left(); } // seconds
    void requestUsePeaceToken(Payment payment);
    void parseUsePeacetoken(const CProto::ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENSC& reply);

    // The victims who have the current piece. They're shown in turns, a few at a time.
    const stVictim* getVictimInfoByIdx(int index) const; // or null
    int getVictimTurnStart() const { return m.turn * kVictimsATurn; }
    int getVictimTurnCnt() const;
    int increaseVictimTurn() { return ++m.turn; }
    void requestVictimList();
    void setRefresh(bool due) { m.refreshDue = due; } // the server says that the list is out of date
    void checkSendRefreshVictims();
    void parseFragVictimListData(const CProto::ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTSC& reply);

    // Robbing, by the index of a victim. Nothing is sent for an index outside the list.
    void checkPeaceRequestFragFight(int index); // asks the player before the fight breaks a truce
    void requestLastFragFight();
    void requestFragFight(int index, bool tenTimes);
    void parseRobberyBat(const CProto::ZQCMD_CSC_FRAGMENT_ROBBERY_BATSC& reply);
    int getBatCnt() const { return m.batCount; } // how many of the ten fights the last robbery took
    // Whether the last robbery won its fragment. Only starting another one clears it.
    bool getGainFrag() const { return m.gainFrag; }
    void setGainFrag(bool gained) { m.gainFrag = gained; }

    // Opens the popup about any piece. The popup takes it from takeShownFragment; if there's none, it shows the current
    // piece.
    struct ShownFragment {
        int skill, piece, count;
    };
    void showSkillFragOriginDataViewByFullID(uint16_t id, int count);
    std::optional<ShownFragment> takeShownFragment() { return std::exchange(m.shownFragment, {}); }

private:
    static constexpr int kVictimsATurn = 4, kBatch = 10;

    LueduoManager() = default;
    void sortFragBySkillGrade();
    void rob(const stVictim& victim, bool tenTimes);

    struct State {
        std::vector<stFragInfo> fragments; // skill by skill, as they're listed
        std::set<int> defaultShown;
        std::vector<stVictim> victims;
        std::optional<stVictim> lastVictim; // kept for another attempt, when the list may have changed
        engine::WeakRef<ComposeListener> scene;
        std::optional<ShownFragment> shownFragment;
        std::optional<float> listOffset;
        Countdown truce;
        int skillId = 0, skillIndex = 0, chipId = 0;
        int turn = 0, batCount = kBatch;
        bool refreshDue = false, gainFrag = true;
    } m;
};
