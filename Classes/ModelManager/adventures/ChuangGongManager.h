#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/WorldBossMessages.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace battlemap {
class battlenpcinfo;
}
namespace sscg {
class sscglist;
class SscgSkill;
}

// The boss challenge. While the event runs, all players together fight up to five bosses, and have to rest between
// their fights. They are ranked by the damage that they deal.
class ChuangGongManager : public ModelBaseManager {
public:
    static constexpr size_t kBosses = 5; // how many bosses an event can have at most

    static ChuangGongManager* Instance();

    // The event, as the server's last reply described it. Times are in seconds.
    bool isActive() const { return m.timeout > 0; }
    // During the event, the seconds until it ends. Before the event, a negative number: -60 if it begins in a minute.
    int getTimeout() const { return m.timeout; }
    int getResttime() const { return m.restTime; }
    int getCount() const { return m.fightCount; } // how many fights the player has used
    int getMaxCount() const { return m.maxFightCount; }
    int getPrice() const { return m.price; } // the price of one more fight; 0 or less if the player can't buy one
    void setCount(int used) { m.fightCount = used; }
    void setMaxCount(int allowed) { m.maxFightCount = allowed; }
    float getUpdataTime() const; // the seconds between two requests for the list of bosses

    // The bosses. The selected boss stays selected after a new list, even if the list no longer contains it.
    int getBossItemsArraylen() const { return m.bosses.size(); }
    const CProto::BossItem* getBossItemByIndex(int index) const; // null if there's none
    const CProto::BossItem* getSelectBoss() const { return m.selected ? &*m.selected : nullptr; }
    void setSelectBoss(const CProto::BossItem* boss) { m.selected = boss ? std::optional(*boss) : std::nullopt; }
    std::string getBossIconById(int bossId) const; // the name of a picture; empty if there's none
    std::string getBossAvatarById(int bossId) const;
    const sscg::SscgSkill* getSkillInfoById(int skillId) const;

    // Rankings by damage, for up to five bosses. They're kept until clearRankList is called.
    const CProto::RankList* getRankList(int bossId) const; // null if there's none
    // The boss whose ranking came with the server's last list of bosses; -1 if that list came without a ranking.
    int latestRanking() const { return m.latestRanking; }
    void clearRankList() { m.rankings.clear(); }

    // Requests the bosses. If `bossId` isn't 0, the reply also has that boss's ranking.
    void requestBOSS_LIST_SC(int bossId, bool awaitReply);
    void requestBOSS_BATTLE(int bossId);
    void requestBOSS_CNT(); // buys one more fight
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
    const battlemap::battlenpcinfo* npcOf(int bossId) const;
    void keep(const CProto::RankList& ranking);

    std::unique_ptr<sscg::sscglist> m_sscgTable;
    struct {
        // If a new list is shorter, the unused slots keep their old bosses, whose pictures can still be found.
        CProto::Array<CProto::BossItem, kBosses> bosses;
        std::optional<CProto::BossItem> selected; // the server's latest description of this boss
        std::vector<CProto::RankList> rankings;
        int latestRanking = -1;
        int timeout = 0, restTime = 0, fightCount = 0, maxFightCount = 0, price = 0;
    } m;
};
