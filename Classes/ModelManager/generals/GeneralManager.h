#pragma once

#include "ModelManager/generals/GeneralChoices.h"
#include "ModelManager/ModelBaseManager.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace CProto {
struct ZQCMD_CSC_SUMMON_GENERALSC;
struct ZQCMD_SC_USERGENERAL_FULLDATASC;
}
namespace engine {
class Sprite;
}
namespace general {
class additionfateinfo;
class datalist;
class fixfateinfo;
class generaldata;
class generaldialogarray;
class generalinfo;
class generallist;
class practiceinfo;
class practicerebuildinfo;
class souldata;
class soulinfo;
class traininginfo;
}
namespace lostgeneral {
class lostgenerallist;
}

// Which partners a fixed fate asks for: its relation_type.
enum FateRelation { kFateOfGenerals, kFateOfEquipment, kFateOfSkills };

// The generals, which players collect: their table, and the player's own generals and souls as last sent by the server.
//
// What doesn't exist is null, -1 or an empty text. Records are valid until the next reply, so keep ids instead.
class GeneralManager : public ModelBaseManager {
public:
    static GeneralManager* Instance();

    // The table
    const general::generallist& getStaticList() const;
    const general::generalinfo* getGeneralInfoByID(int id) const;
    const general::soulinfo* getSoulInfoByID(int id) const;
    const general::generaldialogarray* getDialogArrayByID(int generalId) const;
    int getTrainingSize() const; // nothing in the game uses these two
    const general::traininginfo* getTrainingInfo(int position) const;
    const general::practiceinfo* getPractiseInfo(int id) const;
    const general::practicerebuildinfo* getPractiseRebuildInfo(int id) const;
    int getAssistAdditionLevel() const; // the level from which an assist lends a share of its attributes
    int getAssistAdditionRate(int practiceLevel) const; // that share, in percent
    struct TransmitCost {
        int normal = 1, special = 1; // items
    };
    TransmitCost getTransmitCost(int practiceLevel) const;

    // The player's own generals and souls
    const general::datalist& getDynamicList() const;
    const lostgeneral::lostgenerallist& getLostList() const; // generals once owned, which the card album still counts
    int getGeneralCount() const;
    const general::generaldata* getGeneralDataByID(int id) const;
    bool isGeneralLost(int id) const;
    int getSoulCount() const; // how many generals the player has souls of
    const general::souldata* getSoulDataByIndex(int generalId) const;
    const general::souldata* getSoulDataByArrayIndex(int position) const;
    bool canSummon(int generalId) const; // enough souls of a general whom the player lacks

    // Fates. A general's row names its fixed ones by their positions in the table.
    const general::fixfateinfo* getFateInfoByID(int position) const;
    const general::additionfateinfo* getAdditionFateByTypeAndQuality(int type, int quality) const;
    bool isFixFateOpen(int generalId, int n) const; // the n-th fate in the general's row
    std::string getFateDescStr(int position) const; // rich text
    int getBestFateEquipGridIdIsNotOn(int generalId, int equipType) const;
    bool isEquipAlreadyBestFateEquip(int generalId, int gridId, int equipType) const;

    // Practice
    bool canGeneralPractise(int generalId) const; // there's a next step, and the items and souls for it
    bool isBattlePractise(int generalId) const; // the general matters enough to the formation for a badge
    bool canBattleGeneralPractise(int generalId) const;
    int getGeneralPracticeForBottom(int generalId) const; // which of three pedestals the general has earned, 0 to 2

    // Pictures, as paths
    std::string getFaceFullPath(int id) const; // -1: the heroine's; -2 and unknown ids: the hero's
    std::string getModelFullPath(int id) const;
    std::string getModelMaskFullPath(int id) const;
    std::string getSpeedbarHeadFullPath(int id) const; // nothing in the game uses it
    std::string getBottomFullPath(int id) const; // the pedestal
    std::string getBottomLieFullPath(int id, int crack) const;
    std::string getBottomIconFullPath(int id) const;
    engine::Sprite* getFaceSprite(int id) const; // nothing in the game uses these two
    engine::Sprite* getModelSprite(int id) const;
    static std::string getGeneralDefaultImgFullPath(); // a silhouette
    static std::string getTxDefaultkuangFullPath(); // the sprite frame of an empty portrait

    // Sorted lists: sort, then read by position. The lowest comes first, and equals keep the order of the player's
    // list. Each sort replaces the last one that filled the same lists.
    static constexpr int kAnyQuality = -1;
    void sort() { filterSort({}); }
    void filterSort(std::span<const int> excluded);
    void sortDynamicGeneralByLevelOnlyAtQuality(int quality, bool excludeUsed); // used: fighting or assisting
    void sortStaticeGeneralsByQuality(); // the whole table; leaves the order by level alone
    int getGeneralIdBySortIndex_level(int position) const;
    int getGeneralIdBySortIndex_quality(int position) const;

    void sort_except(int generalId); // leaves out one general, but still counts it
    int getGeneralIdBySortIndex_level_expect(int position) const;
    int getGeneralIdBySortIndex_quality_expect(int position) const;

    void sortSouls(bool markSummonable); // marked ones, which can be summoned, come last
    void sortDynamicSoulsByLevelOnlyAtQuality(int quality);
    int getSortedSoulIndexBySortIndex(int position) const; // for getSoulDataByArrayIndex

    // All three return the same count: that of the last sort.
    int getSortDynamicGeneralCount() const { return m_sortCount; }
    int getFilterGeneralCount() const { return m_sortCount; }
    int getSortDynamicSoulsCount() const { return m_sortCount; }

    std::vector<int> getLvLowerGenIndex(int level) const; // ids of the player's generals up to that level
    static int isIDinList(std::span<const int> list, int id); // the position of the id; -1: none

    // The player's best general for a row of the formation
    int getDefenceBestGeneralId(std::span<const int> excluded) const;
    int getZhandouliBestGeneralId(std::span<const int> excluded) const;
    int getLingBestGeneralId(std::span<const int> excluded) const;

    // A general's detail: set which one, then open it in one of three ways. A logout resets nothing from here on.
    void setGeneralDetailData(int general, generalDetailType type = kDetailOfGeneral,
        eGeneralDetailFrom from = kDetailFromList, generalDetailTab tab = kDetailAttributes);
    const GeneralDetailData& getGeneralDetailData() const { return m_detail; }
    void showMyGeneralDetailView() { showDetail(kDetailOwn); }
    void showGeneralOriginDetailView() { showDetail(kDetailOrigin); }
    void showOthersGeneralDetailView(const TGeneralDetailShowData& values);
    const TGeneralDetailShowData& getGeneralDetailViewData() const { return m_detailShowData; }

    // The generals list shares its `from` and its tab with the detail.
    void setGenerallistType(eGeneralDetailFrom from, generalDetailType tab);
    eGeneralDetailFrom getGenerallistType() const { return m_detail.from; }
    void setGenerallistTabType(generalDetailType tab) { m_detail.type = tab; }
    generalDetailType getGenerallistTabType() const { return m_detail.type; }
    void setSortType(SORTTYPE type) { m_sortType = type; }
    SORTTYPE getSortType() const { return m_sortType; }

    // The generals that the popups about a summoned and about a gained general show
    void setGeneralJuhunData(int generalId, std::string message);
    int getGeneralJuhunID() const { return m_juhunGeneralId; }
    const std::string& getGeneralJuhunMsg() const { return m_juhunMsg; }
    void SetGainGeneralID(int id) { m_gainGeneralId = id; }
    int GainGeneralID() const { return m_gainGeneralId; }

    void parseGeneralList(const CProto::ZQCMD_SC_USERGENERAL_FULLDATASC& list); // generals missing from the list stay
    void dropMissing(); // after a reconnect, drops what the server hasn't sent again
    void parseSummonResult(const CProto::ZQCMD_CSC_SUMMON_GENERALSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Records;
    struct Orders {
        std::vector<int> byLevel, byQuality; // ids
    };

    GeneralManager();
    ~GeneralManager() override;
    void takeLostGenerals(const CProto::ZQCMD_SC_USERGENERAL_FULLDATASC& list);
    void takeGenerals(const CProto::ZQCMD_SC_USERGENERAL_FULLDATASC& list);
    void takeSouls(int generalId, int count);
    template <class Fits>
    Orders orderGenerals(Fits fits) const;
    void orderSouls(int quality, bool markSummonable);
    std::string pedestal(int id, const std::string& crack) const;
    void showDetail(GeneralDetailMode mode);

    std::unique_ptr<Records> m_records;

    Orders m_sorted, m_sortedExcept;
    std::vector<int> m_sortedSouls; // positions in the player's list
    int m_sortCount = 0;

    GeneralDetailData m_detail;
    TGeneralDetailShowData m_detailShowData;
    SORTTYPE m_sortType = kByLevel;
    int m_juhunGeneralId = 0, m_gainGeneralId = 0;
    std::string m_juhunMsg;
};
