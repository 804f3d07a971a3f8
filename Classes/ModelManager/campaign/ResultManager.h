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

// A story that interrupts a fight. It's only shown if `story` is above 0 and `turn` isn't negative.
struct _stStoryInBattle {
    int turn = -1; // the story is shown before this turn
    int story = -1;
};

// The results of the last battle, the last date with a general and the last batch of used items. Also has what the
// playback needs to know about the next battle. A logout clears only part of this data.
class ResultManager : public ModelBaseManager {
public:
    static constexpr auto kNoBattle = CProto::eBattleType(0xffff);

    static ResultManager* Instance();

    // The outcome of the last battle.
    CProto::eBattleType getBattleType() const { return m_outcome.type; }
    // How many stars the player has won: 1 to 3. Other values stand for a defeat.
    int getResultFlag() const { return m_outcome.result; }
    int getStageID() const { return m_stageId; }
    int getTotalScore() const { return int(m_outcome.total_score); }
    int getTotalDamage() const { return m_totalDamage; }
    bool getHasReceived() const { return m_received; } // whether the current battle's result has arrived
    bool getRcvDateResult() const { return m_dateReceived; }
    void setBattleType(CProto::eBattleType type) { m_outcome.type = type; }
    void setResultFlag(int flag) { m_outcome.result = int8_t(flag); }
    void setStageID(int id) { m_stageId = id; }
    void setHasReceived(bool received) { m_received = received; }
    void setRcvDateResult(bool received) { m_dateReceived = received; }

    // The player's rewards.
    int getRewardExp() const { return int(m_outcome.reward_exp); }
    int getRewardMoney() const { return int(m_outcome.reward_money); }
    int getRewardGenExpAdd() const { return m_outcome.general_exp_add; }
    int getAdmire() const { return m_admire; } // the affection gained on a date
    int getReputation() const { return m_reputation; }
    void setReputation(int reputation) { m_reputation = reputation; }
    const CProto::LevelUpRelated& getUserExpRelated() const { return m_outcome.player_level; }
    int getGeneralsNum() const { return m_outcome.generals.size(); }
    int getResultGeneralArrayLen() const { return getGeneralsNum(); }
    const CProto::BattleReslutGeneral* getResultGeneralByIdx(int index) const; // null if there's none
    const stage::awardinfo* getCurExAwardInfo() const; // the stage's extra award; null if there's none
    bool needShowVipAdd() const; // whether the result screens mention the bonus for members of the publisher's club

    // Two lists: the drops of the last battle (getRewardItemByIdx), and what the player got from the last batch of used
    // items (getBaobeiBatchItemByIdx). The first two functions return the length of the list that arrived last. From
    // both lists, indexes beyond that length return null.
    int getRewardItemsNum() const { return m_rewardItemCount; }
    int getRewardItemArrayLen() const { return m_rewardItemCount; }
    const CProto::DropItem* getRewardItemByIdx(int index) const;
    const CProto::stItemInfo* getBaobeiBatchItemByIdx(int index) const; // for silver and gold, `id` is the amount

    // When a battle is won, its drops fall from the enemies in pieces, and the player picks them up.
    int getDropLeftCnt() const { return int(m_dropQueue.size()); } // the number of pieces that have yet to fall
    // Removes a share of the pieces from the queue and returns them. `ratio` is from 0 to 1.
    std::vector<CProto::DropItem> getDropsByRatio(float ratio);
    int getDropUnpicked() const { return m_unpickedDrops; }
    void onPickDrop() { --m_unpickedDrops; }
    void clearDrop();

    // Facts about the next battle, set before it begins.
    int getStageLogicType() const { return m_stageLogicType; } // returns a PveStageType
    // Whether the stage was finished before the fight began.
    bool isCurStageFinished() const { return m_curStageFinished; }
    // Like isCurStageFinished, but about the last fight on a stage. Sweeps don't change it.
    bool getFightStageFinished() const { return m_fightStageFinished; }
    int getSweepTimes() const { return m_sweepTimes; }
    void setStageLogicType(int type) { m_stageLogicType = type; }
    void setCurStageFinished(bool finished) { m_curStageFinished = finished; }
    void setFightStageFinished(bool finished) { m_fightStageFinished = finished; }
    void setSweepTimes(int times) { m_sweepTimes = times; }

    // The stories of the next battle. An id of 0 or less means that there's none.
    int getStoryIDBeforeBattle() const { return m_storyBefore; }
    int getStoryIDAfterBattle() const { return m_storyAfter; }
    const _stStoryInBattle* getStoryInBattleByFight(int fight) const; // null if there's none
    void setStoryIDBeforeBattle(int story) { m_storyBefore = story; }
    void setStoryIDAfterBattle(int story) { m_storyAfter = story; }
    // A battle can have several fights. Both lists have one number for each fight, for example "2|0" and "31|32".
    void setStoryInBattle(std::string_view turns, std::string_view stories);
    void addStoryInBattle(int turn, int story) { m_storiesInBattle.push_back({ turn, story }); }
    void clearStoryInBattle() { m_storiesInBattle.clear(); }

    // Messages from the server. A battle's result also continues a playback that waits for it.
    void parseResultData(const CProto::ZQCMD_SC_BATTLE_RESULTSC& result);
    void setDateResultDate(const CProto::dateReward& reward);
    void setBatchUseResultData(const CProto::ZQCMD_CSC_ITEM_BAT_OPER_RETSC& used);
    void setJianbaoBatchResultData(const CProto::ZQCMD_CSC_ITEM_LISTSC& appraised);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override; // clears only the battle's type, the drops, the used items and stories during battles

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
