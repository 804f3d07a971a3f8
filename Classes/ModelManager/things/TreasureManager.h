#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace treasuerBox {
class box_review_info;
class treasure_box_item;
class treasureboxlist;
}

enum BOXTYPE { kBoxItem = 1, kAwardList = 2 };

// What the preview of a gift bag shows.
struct GiftBagData {
    struct Entry {
        int type = 0; // RewardKind
        int id = 0;
        int num = 0;
    };
    std::string title;
    int gold = 0, silver = 0;
    std::vector<Entry> entries; // at most four
};

// What treasure boxes and gift bags hold.
class TreasureManager : public ModelBaseManager {
public:
    static TreasureManager* Instance();

    const treasuerBox::box_review_info* getBoxPreviewInfoById(int itemId) const;
    const treasuerBox::treasure_box_item* getTreasureBoxByID(int id) const;
    std::optional<std::string> getTreasureBoxDesByID(int id) const; // a format for an affection level and a name

    void setGiftBoxData(BOXTYPE kind, int id); // before the preview is opened
    const GiftBagData& getGiftBoxData() const { return m_preview; }

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    TreasureManager();
    ~TreasureManager() override;

    std::unique_ptr<treasuerBox::treasureboxlist> m_table;
    GiftBagData m_preview;
};
