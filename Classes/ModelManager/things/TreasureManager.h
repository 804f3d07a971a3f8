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

// The contents of the preview of a gift bag.
struct GiftBagData {
    struct Entry {
        int type = 0; // a RewardKind
        int id = 0;
        int num = 0;
    };
    std::string title;
    int gold = 0, silver = 0;
    std::vector<Entry> entries; // at most four
};

// The contents of treasure boxes and gift bags.
class TreasureManager : public ModelBaseManager {
public:
    static TreasureManager* Instance();

    const treasuerBox::box_review_info* getBoxPreviewInfoById(int itemId) const;
    const treasuerBox::treasure_box_item* getTreasureBoxByID(int id) const;
    // Returns the text for a player who can't get this box yet, because a general's affection is too low. The text has
    // placeholders for a level and for the general's name.
    std::optional<std::string> getTreasureBoxDesByID(int id) const;

    void setGiftBoxData(BOXTYPE kind, int id); // call this before opening the preview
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
