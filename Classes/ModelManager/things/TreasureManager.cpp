/*
 * Looks up treasure boxes in a table and builds the preview of a box or an award list. There's a
 * single preview: setGiftBoxData replaces it and getGiftBoxData returns a reference to it, so a
 * reader sees the latest contents. Award lists come from GiftManager's table, so that one must be
 * loaded too. Pointers to rows are valid until the table is cleared or loaded again.
 */
#include "ModelManager/things/TreasureManager.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Model/item.pb.h"
#include "Model/reward.pb.h"
#include "Model/treasuerBox.pb.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/trade/GiftManager.h"

namespace {

// Entries without a reward don't use up a place. With five real rewards, the fifth is left out.
void addToPreview(GiftBagData& preview, const auto& content)
{
    constexpr size_t kPlaces = 4;
    if (content.type() > kRewardNothing && preview.entries.size() < kPlaces)
        preview.entries.push_back({ content.type(), content.id(), content.num() });
}

GiftBagData previewOfBox(int itemId)
{
    GiftBagData preview;
    // The title and the contents come from different tables, so either can be missing without
    // affecting the other.
    if (auto* info = ItemManager::Instance()->getItemInfo(itemId))
        preview.title = info->name() + StringManager::GetString(kTextContents);
    if (auto* box = TreasureManager::Instance()->getBoxPreviewInfoById(itemId)) {
        preview.gold = box->gold();
        preview.silver = box->silver();
        for (auto& content : box->content())
            addToPreview(preview, content);
    }
    return preview;
}

GiftBagData previewOfAwards(int listId)
{
    GiftBagData preview;
    auto* list = GiftManager::Instance()->getRewardItemListByRewardId(listId);
    if (!list)
        return preview;
    preview.title = StringManager::GetString(kTextRewards);
    for (auto& award : list->award()) {
        // Gold and silver have their own fields and take none of the four places. The amount is
        // assigned, not added up.
        if (award.type() == kRewardGold)
            preview.gold = award.num();
        else if (award.type() == kRewardSilver)
            preview.silver = award.num();
        else
            addToPreview(preview, award);
    }
    return preview;
}

}

TreasureManager* TreasureManager::Instance()
{
    static TreasureManager manager;
    return &manager;
}

TreasureManager::TreasureManager()
    : m_table(std::make_unique<treasuerBox::treasureboxlist>())
{
}

// Defined here because the header only declares the table's class, and unique_ptr needs the full
// type to delete it.
TreasureManager::~TreasureManager() = default;

const treasuerBox::box_review_info* TreasureManager::getBoxPreviewInfoById(int itemId) const
{
    return firstWith(m_table->box_reviews(), &treasuerBox::box_review_info::id, itemId);
}

const treasuerBox::treasure_box_item* TreasureManager::getTreasureBoxByID(int id) const
{
    return firstWith(m_table->treasureboxes(), &treasuerBox::treasure_box_item::id, id);
}

// An empty optional means that there's no such box, which differs from a box with an empty text.
std::optional<std::string> TreasureManager::getTreasureBoxDesByID(int id) const
{
    auto* box = getTreasureBoxByID(id);
    return box ? std::optional(box->box_des()) : std::nullopt;
}

void TreasureManager::setGiftBoxData(BOXTYPE kind, int id)
{
    // Any other kind clears the preview, so the contents of an earlier one don't remain.
    m_preview = kind == kBoxItem ? previewOfBox(id) : kind == kAwardList ? previewOfAwards(id) : GiftBagData();
}

int TreasureManager::readLocalData()
{
    return ModelParseUtil::loadTable(*m_table);
}

void TreasureManager::ReleaseData()
{
    m_table->Clear();
}
