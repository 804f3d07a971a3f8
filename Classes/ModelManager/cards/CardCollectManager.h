#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace CProto {
struct ZQCMD_CSC_USERINFO_SYNSC;
}
namespace card_gallery {
class cardgallerylist;
class collectawardinfo;
class seriesinfo;
}
namespace cardCollectRewardProgress {
class cardRewardProgressArray;
}

// The album: series of cards, each with a chain of awards for collecting a certain number of them. A general counts
// once the player has had it, even if it's gone again.
//
// There are three categories, 0 and 1 of generals and 2 of equipment, with ten slots each. A series' id is
// 100 * (category + 1) + slot.
class CardCollectManager : public ModelBaseManager {
public:
    static constexpr int kCategories = 3, kEquipmentCategory = 2, kSeriesSlots = 10;
    static constexpr int kEmptyCell = int(0xFEFEFEFE);
    static CardCollectManager* Instance();

    // Rows of the table, or null. A category shows its enabled series.
    int getSeriesNum(int category) const;
    const card_gallery::seriesinfo* getCardSeriesinfoByShowListIndex(int category, int position) const;
    const card_gallery::seriesinfo* getCardSeriesinfoById(int seriesId) const;
    const card_gallery::collectawardinfo* getCardRewardinfoById(int awardId) const;
    std::string getbgFullName(int seriesId) const; // names of pictures; empty: none
    std::string getseriesNumFullPath(int seriesId) const;

    // The series that the player has opened.
    struct Place {
        int category = 0, position = 0;
    };
    void setCardCollectDetailData(int category, int position) { m_opened = { category, position }; }
    Place getCardCollectDetailData() const { return m_opened; }

    void initCardCollectNum(); // recounts the player's cards
    int getCardCollectNum(int category, int slot) const; // the result of the last initCardCollectNum
    int getSameSeriesGeneralCollectNum(int seriesId) const; // counted now; 0 for equipment

    // A series' page: the id of each card that is collected, ~id of each that isn't. Generals come best first. Each
    // class begins a new row, and rows are filled up to `width` with kEmptyCell. Equipment has no rows, and 0 for its
    // number of cells.
    std::vector<int> getCardItemsIdArrayByQuality(int seriesId, int width) const;
    int getCardTotalNumByQuality(int category, int slot, int width);

    // A series' next award. -1, false or empty when there's none.
    int getRewardProgressID(int seriesId) const;
    int getCardNextNum(int seriesId) const; // how many cards the next award takes
    bool isSeriesAwardAvailable(int seriesId) const;
    std::string getRewardItemNameStr(int seriesId) const;

    // How many awards of each series are claimed; kept in the player's file.
    void setCardColletRewardInfo(const CProto::ZQCMD_CSC_USERINFO_SYNSC& info);
    void refreshKapaipuNoticeStatus() const; // the album's badge; only the first category lights it here

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    CardCollectManager();
    ~CardCollectManager() override;
    void rebuildCardSeriesInfo();
    const card_gallery::collectawardinfo* nextAward(int seriesId) const;

    std::unique_ptr<card_gallery::cardgallerylist> m_table;
    std::array<std::vector<const card_gallery::seriesinfo*>, kCategories> m_shown;
    std::unique_ptr<cardCollectRewardProgress::cardRewardProgressArray> m_claimed;
    std::map<int, int> m_collected; // by series
    std::map<std::pair<int, int>, int> m_cellCounts; // by series and width
    Place m_opened;
};
