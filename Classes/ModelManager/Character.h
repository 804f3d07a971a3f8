#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Selects the player whose data the character screen shows. 0 is the player of this client.
struct TCharacterDetailData {
    int subject = 0;
};

// The player's own character, as last reported by the server. Numbers that screens often show are also cached as text.
class Character : public ModelBaseManager {
public:
    static Character* Instance();

    const std::string& getName() const { return m.name; } // empty before the login
    // -1 for the heroine's picture, -2 for the hero's; otherwise the id of a general.
    int getAvatarId() const { return m_kept.avatar; }
    int getSex() const { return m_kept.sex; } // 0 female, 1 male
    int getCombat() const { return m.combat; }
    int getPrestige() const { return m_kept.prestige; }
    void setName(std::string_view name);
    void setAvatarId(int avatar) { m_kept.avatar = avatar; }
    void setSex(int sex) { m_kept.sex = sex; }
    void setCombat(int power) { m.combat = power; }
    void setPrestige(int prestige) { m_kept.prestige = prestige; }

    int getLevel() const { return m.level; } // -1 before the login
    int getLastLevel() const { return m.lastLevel; } // the level before the last change; -1 if unknown
    int getExp() const { return m.exp; }
    int getExpMax() const { return atLeastOne(m_kept.expMax); } // the experience needed for the next level
    const std::string& getLevelString() const { return m.levelText; }
    void setLevel(int level);
    void setExp(int exp) { m.exp = exp; }
    void setExpMax(int exp) { m_kept.expMax = exp; }

    int getSilver() const { return m.silver; }
    int getGold() const { return m.gold; }
    int getYuanQi() const { return m_kept.yuanqi; }
    const std::string& getSilverString() const { return m.silverText; }
    const std::string& getGoldString() const { return m.goldText; }
    const std::string& getCrystalString() const { return m.crystalText; }
    const std::string& getYuanQiString() const { return m.yuanqiText; }
    void setSilver(int silver) { setMoney(m.silver, m.silverText, silver); }
    void setGold(int gold) { setMoney(m.gold, m.goldText, gold); }
    void setCrystal(int crystal) { setMoney(m_kept.crystal, m.crystalText, crystal); }
    void setYuanQi(int yuanqi) { setMoney(m_kept.yuanqi, m.yuanqiText, yuanqi); }

    int getVipLevel() const { return m.vipLevel; }
    int getChargeRMB() const { return m.charged; } // the total amount of money that the player has paid
    void setVipLevel(int level) { m.vipLevel = level < 0 ? 0 : level; }
    void setChargeRMB(int total) { m.charged = total; }

    // Energy and spirit refill by themselves. For each there's the amount, the seconds until the next point, and the
    // seconds until it's full.
    int getEnergy() const { return m.energy; }
    int getEnergyLast() const { return m.lastEnergy; } // the amount before the last call of setEnergy
    int getEnergyMax() const { return atLeastOne(m_kept.energyMax); }
    int getEnergyMax_last() const { return m_kept.lastEnergyMax; }
    int getEnergyNextRecoverTime() const { return m.energyNext; }
    int getEnergyFullRecoverTime() const { return m.energyFull; }
    void setEnergy(int energy);
    void setEnergyMax(int energy);
    void setEnergyNextRecoverTime(int seconds) { m.energyNext = seconds; }
    void setEnergyFullRecoverTime(int seconds) { m.energyFull = seconds; }
    int getSpirit() const { return m.spirit; }
    int getSpiritLast() const { return m.lastSpirit; }
    int getSpiritMax() const { return atLeastOne(m_kept.spiritMax); }
    int getSpiritMax_last() const { return atLeastOne(m_kept.lastSpiritMax); }
    int getSpiritNextRecoverTime() const { return m.spiritNext; }
    int getSpiritFullRecoverTime() const { return m.spiritFull; }
    void setSpirit(int spirit);
    void setSpiritMax(int spirit);
    void setSpiritNextRecoverTime(int seconds) { m.spiritNext = seconds; }
    void setSpiritFullRecoverTime(int seconds) { m.spiritFull = seconds; }
    // Whether the top bar should play an effect on the amount of energy or spirit. The bar clears the flag when it has
    // played the effect.
    bool getEnergyParticleShow() const { return m.energyEffect; }
    bool getSpriteParticleShow() const { return m.spiritEffect; }
    void setEnergyParticleShow(bool show) { m.energyEffect = show; }
    void setSpriteParticleShow(bool show) { m.spiritEffect = show; }

    // Whether the player belongs to the publisher's club as an ordinary or as a super member, and on which screens the
    // club's badges are shown.
    bool getHuiyuan() const { return m.member; }
    bool getSuperHuiyuan() const { return m.superMember; }
    bool getIsHuiyuanShow(unsigned badge) const { return badge < m.badges.size() && m.badges[badge]; }
    void setHuiyuan(bool member) { m.member = member; }
    void setSuperHuiyuan(bool member) { m.superMember = member; }
    void setHuiyuanShowFlag(unsigned badge, bool show);

    // The levels of the wards, in the server's order.
    const std::vector<int16_t>& getEnchantmentLevel() const { return m_kept.enchantments; }
    void setEnchantmentLevel(std::vector<int16_t> levels) { m_kept.enchantments = std::move(levels); }
    int getTimesToDrawCard() const { return m_kept.cardDraws; }
    void setTimesToDrawCard(int draws) { m_kept.cardDraws = draws; }

    // After sweeping a stage, the player has to rest until `end`, or pay gold for the next sweep. `end` is a server
    // time like CGame::GetTime.
    void setChallengeBatTime(int64_t end);
    bool isNeedWaitingChallengeBat() const;
    int getWaitingTime() const; // the seconds that the player still has to rest

    bool getShare() const { return m.share; } // whether the game offers to share pictures
    void setShare(bool share) { m.share = share; }
    // Timestamps that are stored in the player's file. The setters write the file at once.
    uint64_t getShareTime() const { return m.shareTime; }
    void setShareTime(uint64_t time);
    // Not used yet. The player's file has room for an end time for each friend who has returned to the game. 0 means
    // that the friend has no end time.
    uint64_t getRefluenceEndTime(const std::string& openId) const;
    void setRefluenceEndTime(const std::string& openId, uint64_t time);

    void showMyCharacterDetailView();
    void getCharacterDetailViewData(TCharacterDetailData& data) const { data.subject = m.detailSubject; }

    int saveLocalData() override;
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Returned {
        std::string openId;
        uint64_t endTime = 0;
    };
    // Values that are cleared at a logout.
    struct Values {
        std::string name, levelText, silverText, goldText, crystalText, yuanqiText;
        int level = -1, lastLevel = 0, exp = 0, vipLevel = 0, charged = 0, combat = 0;
        int silver = 0, gold = 0;
        int energy = 0, lastEnergy = 0, energyNext = 0, energyFull = 0;
        int spirit = 0, lastSpirit = 0, spiritNext = 0, spiritFull = 0;
        bool energyEffect = true, spiritEffect = true;
        bool member = true, superMember = false, share = true;
        std::array<bool, 9> badges {};
        int64_t challengeEnd = 0;
        uint64_t shareTime = 0;
        int detailSubject = 0;
    };
    // Values that stay after a logout, until the next login replaces them.
    struct KeptValues {
        int avatar = 0, sex = 0, prestige = 0, cardDraws = 0, crystal = 0, yuanqi = 0;
        int expMax = 0, energyMax = 0, lastEnergyMax = 0, spiritMax = 0, lastSpiritMax = 0;
        std::vector<int16_t> enchantments;
        std::vector<Returned> returned;
    };
    static void setMoney(int& money, std::string& text, int value);
    // Used for maximums, because screens divide by them.
    static int atLeastOne(int value) { return value > 0 ? value : 1; }

    Values m;
    KeptValues m_kept;
};
