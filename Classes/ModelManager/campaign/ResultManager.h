#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/BattleResultMessages.h"

#include <string_view>
#include <vector>

namespace CProto {
struct dateReward;
struct stItemInfo;
struct ZQCMD_CSC_ITEM_BAT_OPER_RETSC;
struct ZQCMD_CSC_ITEM_LISTSC;
}
namespace stage {
class awardinfo;
}

// A story that interrupts a fight. It's only shown if its id is above 0 and its turn isn't negative.
struct _stStoryInBattle {
    int turn = -1; // before which it's shown
    int story = -1;
};

// What the last battle, date or batch of items has brought, for the screens that show it, and what the playback must
// know about the next battle. It isn't cleared at a logout.
class ResultManager : public ModelBaseManager {
public: // nothing in the game uses setReputation, getResultGeneralArrayLen or getRewardItemArrayLen
    static constexpr auto kNoBattle = CProto::eBattleType(0xffff);

    static ResultManager* Instance();

    // The outcome
    CProto::eBattleType getBattleType() const { return m_outcome.type; }
    int getResultFlag() const { return m_outcome.result; } // 1 to 3: won with so many stars; else lost
    int getStageID() const { return m_stageId; }
    int getTotalScore() const { return int(m_outcome.total_score); }
    int getTotalDamage() const { return m_totalDamage; }
    bool getHasReceived() const { return m_received; } // the outcome is that of the battle that's being played back
    bool getRcvDateResult() const { return m_dateReceived; }
    void setBattleType(CProto::eBattleType type) { m_outcome.type = type; }
    void setResultFlag(int flag) { m_outcome.result = int8_t(flag); }
    void setStageID(int id) { m_stageId = id; }
    void setHasReceived(bool received) { m_received = received; }
    void setRcvDateResult(bool received) { m_dateReceived = received; }

    // What the player has gained
    int getRewardExp() const { return int(m_outcome.reward_exp); }
    int getRewardMoney() const { return int(m_outcome.reward_money); }
    int getRewardGenExpAdd() const { return m_outcome.general_exp_add; }
    int getAdmire() const { return m_admire; } // the affection gained by a date
    int getReputation() const { return m_reputation; }
    void setReputation(int reputation) { m_reputation = reputation; }
    const CProto::LevelUpRelated& getUserExpRelated() const { return m_outcome.player_level; }
    int getGeneralsNum() const { return m_outcome.generals.size(); }
    int getResultGeneralArrayLen() const { return getGeneralsNum(); }
    const CProto::BattleReslutGeneral* getResultGeneralByIdx(int index) const; // or null
    const stage::awardinfo* getCurExAwardInfo() const; // the extra award of the stage, or null
    bool needShowVipAdd() const; // whether the screens point out what a membership has added

    // The drops of a battle, or what a batch of used items has brought. Both lists share one count, which is that of
    // the latest message. Null beyond it.
    int getRewardItemsNum() const { return m_rewardItemCount; }
    int getRewardItemArrayLen() const { return m_rewardItemCount; }
    const CProto::DropItem* getRewardItemByIdx(int index) const;
    const CProto::stItemInfo* getBaobeiBatchItemByIdx(int index) const; // for silver and gold, the id is the amount

    // The drops of a won battle fall from the enemies in pieces, and the player picks them up.
    int getDropLeftCnt() const { return int(m_dropQueue.size()); } // pieces that have yet to fall
    std::vector<CProto::DropItem> getDropsByRatio(float ratio); // takes out that share of the pieces, from the front
    int getDropUnpicked() const { return m_unpickedDrops; }
    void onPickDrop() { --m_unpickedDrops; }
    void clearDrop();

    // The battle to come
    int getStageLogicType() const { return m_stageLogicType; } // a PveStageType
    bool isCurStageFinished() const { return m_curStageFinished; } // the stage was finished before the fight began
    bool getFightStageFinished() const { return m_fightStageFinished; } // the stage was finished when its detail opened
    int getSweepTimes() const { return m_sweepTimes; }
    void setStageLogicType(int type) { m_stageLogicType = type; }
    void setCurStageFinished(bool finished) { m_curStageFinished = finished; }
    void setFightStageFinished(bool finished) { m_fightStageFinished = finished; }
    void setSweepTimes(int times) { m_sweepTimes = times; }

    // The stories of that battle; 0 and below: none
    int getStoryIDBeforeBattle() const { return m_storyBefore; }
    int getStoryIDAfterBattle() const { return m_storyAfter; }
    const _stStoryInBattle* getStoryInBattleByFight(int fight) const; // or null
    void setStoryIDBeforeBattle(int story) { m_storyBefore = story; }
    void setStoryIDAfterBattle(int story) { m_storyAfter = story; }
    void setStoryInBattle(std::string_view turns, std::string_view stories); // one of each for a fight: "2|0", "31|32"
    void addStoryInBattle(int turn, int story) { m_storiesInBattle.push_back({ turn, story }); }
    void clearStoryInBattle() { m_storiesInBattle.clear(); }

    // The server
    void parseResultData(const CProto::ZQCMD_SC_BATTLE_RESULTSC& result); // a playback waiting for the result goes on
    void setDateResultDate(const CProto::dateReward& reward);
    void setBatchUseResultData(const CProto::ZQCMD_CSC_ITEM_BAT_OPER_RETSC& used);
    void setJianbaoBatchResultData(const CProto::ZQCMD_CSC_ITEM_LISTSC& appraised);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override; // clears only the battle's type and the lists

private:
    ResultManager();
    ~ResultManager() override;

    void keep(const CProto::BattleOutcome& outcome);
    void keepBatch(std::vector<CProto::stItemInfo> lines);
    void queuePieces(const CProto::DropItem& drop);
    void endPlayback() const;

    CProto::BattleOutcome m_outcome;
    int m_stageId = 0, m_totalDamage = 0, m_reputation = 0, m_admire = 0;
    bool m_received = false, m_dateReceived = false;
    int m_rewardItemCount = 0;
    std::vector<CProto::stItemInfo> m_batch;
    std::vector<CProto::DropItem> m_dropQueue;
    int m_unpickedDrops = 0;

    int m_stageLogicType = -1, m_sweepTimes = 0;
    bool m_curStageFinished = false, m_fightStageFinished = false;
    int m_storyBefore = 0, m_storyAfter = 0;
    std::vector<_stStoryInBattle> m_storiesInBattle;
};
