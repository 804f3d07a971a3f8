#pragma once

#include "ModelManager/BitString.h"
#include "ModelManager/campaign/PveTree.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/PveMessages.h"

#include <array>

// The player's progress in the campaign: what the server has sent, and what the player hasn't looked at yet. It's kept
// in memory only. PveManager owns it, and builds its tree from it.
class PveProgress {
public:
    // Flags and stars lie in a grid of 16 maps to a chapter and 16 stages to a map.
    static constexpr int kSlots = 16;
    static int64_t mapSlot(int chapter, int map); // -1: outside the grid
    static int64_t stageSlot(int chapter, int map, int stage);

    void take(const CProto::ZQCMD_CSC_USEREXPLORE_FULLDATASC& all);
    void take(const CProto::ZQCMD_CSC_USEREXPLORE_SYNSC& change);
    bool take(const CProto::ZQCMD_CSC_USEREXPLORE_SYN_BATCHSC& batch); // false: the progress has no stages of that kind

    int openChapterCount() const;
    int starsOfStage(int chapter, int map, int stage) const;
    int starsOfMap(int chapter, int map, int stageCount) const;

    // The server's record of an elite, boss, hidden or award stage; null: none.
    const CProto::stExploreStageDataEx* typedStage(PveStageType type, int chapter, int map, int stage) const;
    void updateFightExMaxByVipAdd(int add, PveStageType type); // `add` more fights than usual, for all stages of a type

    // The server's
    BitString stages; // set: the stage is finished
    BitString sectionflags, mapflags; // set: the chapter or the map is open

    // What only the client keeps. These flags begin set, and are cleared as the player sees things.
    BitString stagesfirstin, mapfirstinflags, mapnewbrandflags, sectionfirstfinish;

private:
    struct TypedStages {
        std::vector<CProto::stExploreStageDataEx> records;
        PositionIndex<int64_t> bySlot;

        void reindex();
        void apply(const CProto::stExploreStageSynData& change);
    };

    TypedStages* typedStages(int type); // null: the server keeps no records of that type
    void apply(const CProto::stExploreStageSynData& change);
    void growClientFlags();

    std::vector<int8_t> m_stars; // by slot
    std::array<TypedStages, kAwardStage + 1> m_typed; // by type
};
