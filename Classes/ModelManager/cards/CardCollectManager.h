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

// The album. It groups cards into series, and the player gets awards for collecting the cards of a series. A general's
// card stays collected when the player no longer has the general.
//
// There are three categories: 0 and 1 have series of generals, and 2 has series of equipment. Each has up to ten
// series. A series' id is 100 * (category + 1) + slot.
class CardCollectManager : public ModelBaseManager {
public:
    static constexpr int kCategories = 3, kEquipmentCategory = 2, kSeriesSlots = 10;
    static constexpr int kEmptyCell = int(0xFEFEFEFE);
    static CardCollectManager* Instance();

    // The rows of the album's table, or null if there's no such row. `position` counts only the enabled series of a
    // category.
    int getSeriesNum(int category) const;
    const card_gallery::seriesinfo* getCardSeriesinfoByShowListIndex(int category, int position) const;
    const card_gallery::seriesinfo* getCardSeriesinfoById(int seriesId) const;
    const card_gallery::collectawardinfo* getCardRewardinfoById(int awardId) const;
    // These functions return the name of a picture, or an empty text if there's none.
    std::string getbgFullName(int seriesId) const;
    std::string getseriesNumFullPath(int seriesId) const;

    // The series whose page the player has opened.
    struct Place {
        int category = 0, position = 0;
    };
    void setCardCollectDetailData(int category, int position) { m_opened = { category, position }; }
    Place getCardCollectDetailData() const { return m_opened; }

    void initCardCollectNum(); // recounts the player's cards in all series
    int getCardCollectNum(int category, int slot) const; // the count from the last call of initCardCollectNum
    int getSameSeriesGeneralCollectNum(int seriesId) const; // counts the cards anew; always 0 for equipment

    // The cells of a series' page: the id of each collected card, and ~id of each card that's missing. The best
    // generals come first, and each quality class begins a new row. The rest of a row of `width` cells is filled with
    // kEmptyCell. Pages of equipment aren't divided into rows, and getCardTotalNumByQuality returns 0 for them.
    std::vector<int> getCardItemsIdArrayByQuality(int seriesId, int width) const;
    int getCardTotalNumByQuality(int category, int slot, int width);

    // The next award of a series. If there's none, these return -1, false or an empty text.
    int getRewardProgressID(int seriesId) const;
    int getCardNextNum(int seriesId) const; // how many cards of the series the next award requires in total
    bool isSeriesAwardAvailable(int seriesId) const;
    std::string getRewardItemNameStr(int seriesId) const;

    // Takes from the message how many awards of each series the player has claimed, and saves these numbers on the
    // device.
    void setCardColletRewardInfo(const CProto::ZQCMD_CSC_USERINFO_SYNSC& info);
    // Updates the album's badge, which appears if an award in the first category can be claimed.
    void refreshKapaipuNoticeStatus() const;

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
    std::map<int, int> m_collected; // the key is the series' id
    std::map<std::pair<int, int>, int> m_cellCounts; // the key is the series' id and the page's width
    Place m_opened;
};
