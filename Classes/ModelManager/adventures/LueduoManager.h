#pragma once

#include "engine/base/object.h"
#include "ModelManager/Countdown.h"
#include "network/protocol/FragmentMessages.h"

#include <optional>
#include <set>
#include <string>
#include <utility>
#include <vector>

// A piece of a skill, and how many of it the player has.
struct stFragInfo {
    uint16_t id = 0; // skill * 8 + piece
    uint16_t count = 0;

    int getSkillID() const { return id >> 3; }
    int getFragID() const { return id & 7; }
    int getFragCnt() const; // the number of different pieces that make the skill; 0 if the skill is unknown
};

// A player or an NPC who has the wanted piece.
struct stVictim {
    CProto::eVictimType kind = CProto::eVictimType::none;
    int npcId = 0;
    uint64_t guid = 0;
    int level = 0, vipLevel = 0;
    int rate = 0; // a grade that says how easily the piece can be won; always 0 if the victim is a player
    std::vector<int> lineup = {}; // ids of the victim's fighters (generals or NPCs), the best first
    std::string name = {};

    bool isPlayer() const { return kind == CProto::eVictimType::player; }
};

// Implemented by the panel on which the player makes skills from pieces.
class ComposeListener : public engine::Delegate {
public:
    virtual void onComposed() = 0;
    virtual bool canMix() const = 0; // whether the player has all pieces of the skill that the panel shows
};

// The pieces of skills. A skill consists of several different pieces, and the player needs one of each to make it.
// Missing pieces can be won in fights against players or NPCs who have them.
class LueduoManager {
public:
    static constexpr int kMostPieces = 6; // how many pieces of one skill the panel has room for
    enum Payment { kByToken, kByGold };

    static LueduoManager* Instance();
    void ReleaseData() { m = {}; }

    // The pieces that the player has.
    int getFragCount(int skill, int piece) const;
    // The skills of which the player has a piece, and those that the server always wants shown, sorted by grade.
    std::vector<int> getListedSkills() const;
    void requestFragList();
    void requestFragCompose(); // makes the current skill from its pieces
    void parseFragData(const CProto::ZQCMD_CSC_FRAGMENT_LISTSC& reply);
    void parseFragCompose(const CProto::ZQCMD_CSC_FRAGMENT_COMPOSESC& reply);

    // What the panel shows, kept here while the panel is closed: the current skill, the skill's index in the list, and
    // how far the list is scrolled.
    void setScene(ComposeListener* panel) { m.scene = panel; }
    int getCurSkillID() const { return m.skillId; }
    int getCurFragIdx() const { return m.skillIndex; }
    std::optional<float> getChipTableOffSet() const { return m.listOffset; }
    void setCurSkillID(int id) { m.skillId = id; }
    void setCurFragIdx(int index) { m.skillIndex = index; }
    void setChipTableOffSet(float y) { m.listOffset = y; }

    // The piece to rob: the one that was tapped last. It needn't belong to the current skill, which changes if somebody
    // steals the player's last piece of it.
    void setCurChipID(int piece) { m.wanted = { uint16_t(m.skillId << 3 | (piece & 7)) }; }
    const stFragInfo& getWantedPiece() const { return m.wanted; }

    // A truce protects the player from being robbed. It ends early if the player robs someone.
    int getPeaceTimeLeft() const { return m.truce.left(); } // the remaining seconds of the truce
    void requestUsePeaceToken(Payment payment);
    void parseUsePeacetoken(const CProto::ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKENSC& reply);

    // The victims who have the current piece. The screen shows a few of them at a time. Such a group is called a turn.
    const stVictim* getVictimInfoByIdx(int index) const; // null if there's none
    int getVictimTurnStart() const { return m.turn * kVictimsATurn; }
    int getVictimTurnCnt() const;
    bool nextVictimTurn(); // returns false if this was the last turn, after which a new list has to be requested
    void requestVictimList();
    void setRefresh(bool due) { m.refreshDue = due; } // called when the server says that the list is out of date
    void checkSendRefreshVictims();
    void parseFragVictimListData(const CProto::ZQCMD_CSC_FRAGMENT_ROBBERY_VICTIM_LISTSC& reply);

    // Robberies. `index` is the victim's index. An index outside the list is ignored.
    void checkPeaceRequestFragFight(int index); // starts the fight; if that would end a truce, asks the player first
    void requestLastFragFight();
    void requestFragFight(int index, bool tenTimes);
    void parseRobberyBat(const CProto::ZQCMD_CSC_FRAGMENT_ROBBERY_BATSC& reply);
    int getBatCnt() const { return m.batCount; } // fights in the last series: 10, or fewer if the piece was won
    // Whether the player won the piece in the last robbery. The flag stays set until the next robbery starts.
    bool getGainFrag() const { return m.gainFrag; }
    void setGainFrag(bool gained) { m.gainFrag = gained; }

    struct ShownFragment {
        int skill, piece, count;
    };
    // Opens the popup about a piece. The popup calls takeShownFragment to get the piece. If that returns no value, the
    // popup shows the current piece.
    void showSkillFragOriginDataViewByFullID(uint16_t id, int count);
    std::optional<ShownFragment> takeShownFragment() { return std::exchange(m.shownFragment, {}); }

private:
    static constexpr int kVictimsATurn = 4, kBatch = 10;

    LueduoManager() = default;
    void sortFragBySkillGrade();
    void rob(const stVictim& victim, bool tenTimes);

    struct State {
        std::vector<stFragInfo> fragments; // sorted like getListedSkills
        std::set<int> defaultShown;
        std::vector<stVictim> victims;
        std::optional<stVictim> lastVictim; // kept for another attempt, since the list may have changed by then
        engine::WeakRef<ComposeListener> scene;
        std::optional<ShownFragment> shownFragment;
        std::optional<float> listOffset;
        Countdown truce;
        stFragInfo wanted;
        int skillId = 0, skillIndex = 0;
        int turn = 0, batCount = kBatch;
        bool refreshDue = false, gainFrag = true;
    } m;
};
