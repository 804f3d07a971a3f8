#pragma once

#include "engine/node/node.h"
#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/ContestMessages.h"
#include "network/protocol/PrestigeMessages.h"

#include <algorithm>
#include <vector>

using PinjianRankItem = CProto::stFightUserInfo;
using PinjianWuBangItem = CProto::stTopUserInfo;
using PinjianExchangeItem = CProto::stExchangeInfo;

// The arena: the player's rank and its reward, the day's fights, four rivals, the top list, and what prestige buys.
class PinjianManager : public ModelBaseManager {
public:
    static constexpr int kRivals = 4;

    static PinjianManager* Instance();

    int getPlayerRank() const { return m.rank; } // 0 if the player has no rank
    int getLastRank() const { return m.lastRank; } // the player's rank when rewards were last determined
    int getRankAward() const { return m.award; }
    bool IsRankAward() const { return m.isAwardPending; }

    int getPlayTotalCount() const { return m.fightsAllowed; }
    int getPlayCount() const { return m.fightsUsed; }
    int getRemainPlayCount() const { return std::max(0, m.fightsAllowed - m.fightsUsed); }
    void setPlayCounts(int used, int allowed);

    // These functions return null if there's no such entry. Rival 0 has the worst rank of the four. The top list and
    // the list of exchanges are in reverse: index 0 is the last entry of the server's list.
    const PinjianRankItem* getRival(int slot) const;
    int getTopListCount() const { return int(m.topList.size()); }
    const PinjianWuBangItem* getTopListItemByIndex(int index) const;
    int getExchangeListCount() const { return int(m.exchangeList.size()); }
    const PinjianExchangeItem* getExchangeItemByIndex(int index) const;

    void queryRivalList();
    void queryWuBang(); // requests the top list
    void queryExchange();
    void getAward();
    void exchangeItem(int id);
    void pvpBattle(int slot);
    void battleComplete(); // goes back to the arena's panel, which requests new rivals

    // Sets the arena's panel. While the panel isn't on screen, the server's list of rivals is ignored.
    void setScene(engine::Node* panel) { m.panel = panel; }
    void parseZQCMD_CSC_PINJIAN_OPEN(const CProto::ZQCMD_CSC_PINJIAN_OPENSC& reply);
    void parseZQCMD_CSC_PINJIAN_TOPLIST(const CProto::ZQCMD_CSC_PINJIAN_TOPLISTSC& reply);
    void parseZQCMD_CSC_PINJIAN_AWARD(const CProto::ZQCMD_CSC_PINJIAN_AWARDSC& reply);
    void parseZQCMD_CSC_PRESTIGE_EXCHANGE_LIST(const CProto::ZQCMD_CSC_PRESTIGE_EXCHANGE_LISTSC& reply);
    void parseZQCMD_CSC_PRESTIGE_EXCHANGE(const CProto::ZQCMD_CSC_PRESTIGE_EXCHANGESC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override { m = {}; }

private:
    PinjianManager() = default;

    struct Standing {
        engine::WeakRef<engine::Node> panel;
        int rank = 0, lastRank = 0, award = 0;
        bool isAwardPending = false;
        int fightsUsed = 0, fightsAllowed = 0;
        std::vector<PinjianRankItem> rivals;
        std::vector<PinjianWuBangItem> topList;
        std::vector<PinjianExchangeItem> exchangeList;
    };
    Standing m;
};
