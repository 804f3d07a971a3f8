#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/WorldBossMessages.h"

#include <memory>
#include <string>
#include <vector>

namespace battlemap {
class battlenpcinfo;
}
namespace sscg {
class sscglist;
class SscgSkill;
}

// The boss challenge: while the event runs, all players wear down up to five bosses, with a rest between their
// fights, and are ranked by the damage that they deal. Nothing in the game uses getBossItemsArraylen.
class ChuangGongManager : public ModelBaseManager {
public:
    static constexpr size_t kBosses = 5; // at most

    static ChuangGongManager* Instance();

    // The event. Times are in seconds, as last sent by the server.
    bool isActive() const { return m.timeout > 0; }
    int getTimeout() const { return m.timeout; } // until it ends; 0 and below: until it begins, negated
    int getResttime() const { return m.restTime; }
    int getCount() const { return m.fightCount; } // fights used
    int getMaxCount() const { return m.maxFightCount; }
    int getPrice() const { return m.price; } // the price of one more fight; 0 and below: not for sale
    void setCount(int used) { m.fightCount = used; }
    void setMaxCount(int allowed) { m.maxFightCount = allowed; }
    float getUpdataTime() const; // how often the screens ask for the list

    // The bosses. Each new list is written over the last one, and the selection keeps its position.
    int getBossItemsArraylen() const { return m.bosses.size(); }
    const CProto::BossItem* getBossItemByIndex(int index) const; // or null
    const CProto::BossItem* getSelectBoss() const { return m.selected < 0 ? nullptr : &m.bosses[m.selected]; }
    void setSelectBoss(const CProto::BossItem* boss);
    std::string getBossIconById(int bossId) const; // the name of a picture; empty: none
    std::string getBossAvatarById(int bossId) const;
    const sscg::SscgSkill* getSkillInfoById(int skillId) const;

    // The first five rankings that came are kept until they're cleared.
    const CProto::RankList* getRankList(int bossId) const; // or null
    int latestRanking() const { return m.latestRanking; } // the boss whose ranking came with the last list; -1: none
    void clearRankList() { m.rankings.clear(); }

    void requestBOSS_LIST_SC(int bossId, bool awaitReply); // `bossId`: the boss whose ranking is wanted, too; 0: none
    void requestBOSS_BATTLE(int bossId);
    void requestBOSS_CNT(); // buys a fight
    void requestBOSS_REST_CLEAR();
    void parseBOSS_LIST_SC(const CProto::ZQCMD_CSC_BOSS_LISTSC& reply);
    void parseBOSS_BATTLE_SC(const CProto::ZQCMD_CSC_BOSS_BATTLESC& reply);
    void parseBOSS_CNT(const CProto::ZQCMD_CSC_BOSS_CNTSC& reply);
    void parseBOSS_REST_CLEAR(const CProto::ZQCMD_CSC_BOSS_REST_CLEARSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    ChuangGongManager();
    ~ChuangGongManager() override;
    int slotOf(int bossId) const; // -1: none
    const battlemap::battlenpcinfo* npcOf(int bossId) const;
    void keep(const CProto::RankList& ranking);

    std::unique_ptr<sscg::sscglist> m_sscgTable;
    struct {
        CProto::Array<CProto::BossItem, kBosses> bosses; // after a shorter list, the old ones remain behind its end
        int selected = -1;
        std::vector<CProto::RankList> rankings;
        int latestRanking = -1;
        int timeout = 0, restTime = 0, fightCount = 0, maxFightCount = 0, price = 0;
    } m;
};
