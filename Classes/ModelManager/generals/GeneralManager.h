#pragma once

#include "engine/base/object.h"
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

// What a general's fixed fate requires: certain other generals, equipment or skills. The table of fates has these
// values in the column `relation_type`.
enum FateRelation { kFateOfGenerals, kFateOfEquipment, kFateOfSkills };

// Implemented by the list of generals.
class SummonListener : public engine::Delegate {
public:
    virtual void onSummoned() = 0;
};

// The generals that players collect: the table of all generals, and the player's own generals and souls as last sent by
// the server. A player who has enough souls of a general can summon that general.
//
// Functions that find nothing return null, -1 or an empty string. Returned pointers are only valid until the next reply
// from the server, so store ids, not pointers.
class GeneralManager : public ModelBaseManager {
public:
    static GeneralManager* Instance();

    // Rows of the generals' table.
    const general::generallist& getStaticList() const;
    const general::generalinfo* getGeneralInfoByID(int id) const;
    const general::soulinfo* getSoulInfoByID(int id) const;
    const general::generaldialogarray* getDialogArrayByID(int generalId) const;
    int getTrainingSize() const;
    const general::traininginfo* getTrainingInfo(int position) const;
    const general::practiceinfo* getPractiseInfo(int id) const;
    const general::practicerebuildinfo* getPractiseRebuildInfo(int id) const;
    // The level from which on assistants add a part of their attributes to those of the fighting general.
    int getAssistAdditionLevel() const;
    int getAssistAdditionRate(int practiceLevel) const; // how much of their attributes assistants add, in percent
    struct TransmitCost {
        int normal = 1, special = 1; // the number of items that normal and special teaching cost
    };
    TransmitCost getTransmitCost(int practiceLevel) const;

    // The player's own generals and souls.
    const general::datalist& getDynamicList() const;
    // The generals that the player once had and no longer has. The card album still counts them.
    const lostgeneral::lostgenerallist& getLostList() const;
    int getGeneralCount() const;
    const general::generaldata* getGeneralDataByID(int id) const;
    bool isGeneralLost(int id) const;
    int getSoulCount() const; // the number of different generals of whom the player has souls
    const general::souldata* getSoulDataByIndex(int generalId) const;
    const general::souldata* getSoulDataByArrayIndex(int position) const;
    bool canSummon(int generalId) const; // whether the player has enough souls, and doesn't own the general yet

    // Fates: bonuses that a general gets together with certain other generals, equipment or skills. `position` is a
    // fate's position in the table.
    const general::fixfateinfo* getFateInfoByID(int position) const;
    const general::additionfateinfo* getAdditionFateByTypeAndQuality(int type, int quality) const;
    bool isFixFateOpen(int generalId, int n) const; // `n` is the fate's position in the general's row
    std::string getFateDescStr(int position) const; // returns rich text
    int getBestFateEquipGridIdIsNotOn(int generalId, int equipType) const;
    bool isEquipAlreadyBestFateEquip(int generalId, int gridId, int equipType) const;

    // Whether the general's practice has a next step, and the player has the items and souls for it.
    bool canGeneralPractise(int generalId) const;
    bool isBattlePractise(int generalId) const; // whether a badge should remind the player of this general's practice
    bool canBattleGeneralPractise(int generalId) const;
    // Which of three pedestals the general stands on: 0 to 2. More practice leads to a higher number.
    int getGeneralPracticeForBottom(int generalId) const;

    // The paths of pictures.
    std::string getFaceFullPath(int id) const; // -1 is the heroine; -2 and unknown ids are the hero
    std::string getModelFullPath(int id) const;
    std::string getModelMaskFullPath(int id) const;
    std::string getSpeedbarHeadFullPath(int id) const;
    std::string getBottomFullPath(int id) const; // the pedestal under the general
    std::string getBottomLieFullPath(int id, int crack) const;
    std::string getBottomIconFullPath(int id) const;
    engine::Sprite* getFaceSprite(int id) const;
    engine::Sprite* getModelSprite(int id) const;
    static std::string getGeneralDefaultImgFullPath(); // the path of a silhouette
    static std::string getTxDefaultkuangFullPath(); // the empty frame that's shown where a portrait is missing

    // Sorted lists. Call a sort function first, then get the ids by position. The lowest level or quality comes first,
    // and equal generals keep the order of the player's list. A new sort replaces the result of the previous one.
    static constexpr int kAnyQuality = -1;
    void sort() { filterSort({}); }
    void filterSort(std::span<const int> excluded);
    // `excludeUsed` leaves out fighting generals and assistants.
    void sortDynamicGeneralByLevelOnlyAtQuality(int quality, bool excludeUsed);
    void sortStaticeGeneralsByQuality(); // sorts all generals of the game, but only by quality
    int getGeneralIdBySortIndex_level(int position) const;
    int getGeneralIdBySortIndex_quality(int position) const;

    void sort_except(int generalId); // lists all generals except this one; the count functions still include it
    int getGeneralIdBySortIndex_level_expect(int position) const;
    int getGeneralIdBySortIndex_quality_expect(int position) const;

    // Sorts the souls. If `markSummonable` is true, souls that can summon a general come last.
    void sortSouls(bool markSummonable);
    void sortDynamicSoulsByLevelOnlyAtQuality(int quality);
    int getSortedSoulIndexBySortIndex(int position) const; // returns a position for getSoulDataByArrayIndex

    // These three functions return the same number: the count that the latest sort has set.
    int getSortDynamicGeneralCount() const { return m_sortCount; }
    int getFilterGeneralCount() const { return m_sortCount; }
    int getSortDynamicSoulsCount() const { return m_sortCount; }

    std::vector<int> getLvLowerGenIndex(int level) const; // the player's generals with this level or a lower one
    static int isIDinList(std::span<const int> list, int id); // the position of the id; -1 if there's none

    // Each of these functions chooses the player's best general for one row of the formation: by defence, by combat
    // power or by spirit. They return -1 if there's none.
    int getDefenceBestGeneralId(std::span<const int> excluded) const;
    int getZhandouliBestGeneralId(std::span<const int> excluded) const;
    int getLingBestGeneralId(std::span<const int> excluded) const;

    // The details of a general. First choose the general with setGeneralDetailData, then open the popup with one of the
    // show functions. A logout resets neither this choice nor the settings below.
    void setGeneralDetailData(int general, generalDetailType type = kDetailOfGeneral,
        eGeneralDetailFrom from = kDetailFromList, generalDetailTab tab = kDetailAttributes);
    const GeneralDetailData& getGeneralDetailData() const { return m_detail; }
    void showMyGeneralDetailView() { showDetail(kDetailOwn); }
    void showGeneralOriginDetailView() { showDetail(kDetailOrigin); }
    void showOthersGeneralDetailView(const TGeneralDetailShowData& values);
    const TGeneralDetailShowData& getGeneralDetailViewData() const { return m_detailShowData; }

    // The settings of the generals list. The popup about a general uses the same `from` and `tab`, so setting them here
    // also changes them for the popup.
    void setGenerallistType(eGeneralDetailFrom from, generalDetailType tab);
    eGeneralDetailFrom getGenerallistType() const { return m_detail.from; }
    void setGenerallistTabType(generalDetailType tab) { m_detail.type = tab; }
    generalDetailType getGenerallistTabType() const { return m_detail.type; }
    void setSortType(SORTTYPE type) { m_sortType = type; }
    SORTTYPE getSortType() const { return m_sortType; }

    // "Juhun" is the general whom the popup about a summon shows. "Gain" is the one whom the popup about a new general
    // shows.
    void setGeneralJuhunData(int generalId, std::string message);
    int getGeneralJuhunID() const { return m_juhunGeneralId; }
    const std::string& getGeneralJuhunMsg() const { return m_juhunMsg; }
    void SetGainGeneralID(int id) { m_gainGeneralId = id; }
    int GainGeneralID() const { return m_gainGeneralId; }

    // Adds and updates generals. Generals that aren't in the message stay.
    void parseGeneralList(const CProto::ZQCMD_SC_USERGENERAL_FULLDATASC& list);
    void dropMissing(); // called after a reconnect; drops the generals that the server hasn't sent again
    void parseSummonResult(const CProto::ZQCMD_CSC_SUMMON_GENERALSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    struct Records;
    struct Orders {
        std::vector<int> byLevel, byQuality; // the generals' ids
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
    std::vector<int> m_sortedSouls; // positions in the list of the player's souls
    int m_sortCount = 0;

    GeneralDetailData m_detail;
    TGeneralDetailShowData m_detailShowData;
    SORTTYPE m_sortType = kByLevel;
    int m_juhunGeneralId = 0, m_gainGeneralId = 0;
    std::string m_juhunMsg;
};
