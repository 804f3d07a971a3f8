#pragma once

#include "ModelManager/BitString.h"
#include "ModelManager/campaign/PveTree.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/PveMessages.h"

#include <array>

// The player's progress in the campaign: what the server has sent, and what the player hasn't seen yet. It's kept in
// memory only. PveManager owns it and builds the tree of chapters from it.
class PveProgress {
public:
    // Flags and stars are stored by slot. Each chapter has slots for 16 maps, and each map for 16 stages.
    static constexpr int kSlots = 16;
    static int64_t mapSlot(int chapter, int map); // -1 if there's no such slot
    static int64_t stageSlot(int chapter, int map, int stage);

    void take(const CProto::ZQCMD_CSC_USEREXPLORE_FULLDATASC& all);
    void take(const CProto::ZQCMD_CSC_USEREXPLORE_SYNSC& change);
    // Sets the number of used fights for all stages of the batch's type. Returns false if there are no such stages.
    bool take(const CProto::ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC& batch);

    int openChapterCount() const;
    int starsOfStage(int chapter, int map, int stage) const;
    int starsOfMap(int chapter, int map, int stageCount) const;

    // The server's record of an elite, boss, hidden or award stage. Null if there's none.
    const CProto::stExploreStageDataEx* typedStage(PveStageType type, int chapter, int map, int stage) const;
    // Raises the limit of fights on each stage of this type. `add` is the number of extra fights.
    void updateFightExMaxByVipAdd(int add, PveStageType type);

    // Flags from the server.
    BitString stages; // set if the stage is finished
    BitString sectionflags, mapflags; // set if the chapter or the map is open

    // Flags that only the client keeps. They start out set, and are cleared when the player has seen the stage, map or
    // chapter.
    BitString stagesfirstin, mapfirstinflags, mapnewbrandflags, sectionfirstfinish;

private:
    struct TypedStages {
        std::vector<CProto::stExploreStageDataEx> records;
        PositionIndex<int64_t> bySlot;

        void reindex();
        void apply(const CProto::stExploreStageSynData& change);
    };

    TypedStages* typedStages(int type); // null if the server keeps no records of that type
    void apply(const CProto::stExploreStageSynData& change);
    void growClientFlags();

    std::vector<int8_t> m_stars; // the index is the stage's slot
    std::array<TypedStages, kAwardStage + 1> m_typed; // the index is a PveStageType
};
