// The gifts that the player owns, and the gifts that a general accepts.

#include "ModelManager/affection/Presents.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "Model/generalAdmire.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/Lookup.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AffectionSyncMessages.h"

#include <algorithm>

namespace {

// A price of 0 means that the gift can't be bought with that coin, so one price other than 0 is
// enough.
bool isForSale(const generalAdmire::giftinfo& gift)
{
    return gift.price1() != 0 || gift.price2() != 0;
}

}

std::string GiftCellInfo::getName() const
{
    auto* gift = EmotionManager::Instance()->getGiftInfoByID(giftID);
    return gift ? gift->name() : "";
}

std::string GiftCellInfo::getIcon() const
{
    auto* gift = EmotionManager::Instance()->getGiftInfoByID(giftID);
    return gift ? gift->icon() : "";
}

GiftCellInfo::Price GiftCellInfo::getPrice() const
{
    auto* gift = EmotionManager::Instance()->getGiftInfoByID(giftID);
    // An unknown gift and a gift that isn't for sale give the same result: amount 0 and kFree.
    // Callers can't tell them apart by the price.
    if (!gift || !isForSale(*gift))
        return {};
    // Silver goes first: prices of 500 and 20 give 500 silver, while 0 and 20 give 20 gold.
    return gift->price1() ? Price { gift->price1(), kSilver } : Price { gift->price2(), kGold };
}

int GiftCellInfo::getAdmire() const
{
    // The value belongs to the pair of general and gift, so the same gift can bring different
    // affection with different generals.
    auto* opinion = EmotionManager::Instance()->getGenGiftInfoByID(generalID, giftID);
    return opinion ? int(opinion->admire()) : 0;
}

int GiftCellInfo::getAttitude() const
{
    auto* opinion = EmotionManager::Instance()->getGenGiftInfoByID(generalID, giftID);
    return opinion ? int(opinion->attitude()) : 0;
}

const PresentInfo* EmotionManager::getPresentInfoByID(int gift) const
{
    return firstWith(m_presents, &PresentInfo::presentID, gift);
}

int EmotionManager::getPresentById(int gift) const
{
    auto* present = getPresentInfoByID(gift);
    return present ? present->count : 0;
}

void EmotionManager::syncPresent(const CProto::stPresentInfo& report)
{
    PresentInfo present { report.table_index, int(report.present), report.count,
        USER_EMOTION_PRESENT_TYPE(report.type) };
    // The reported count replaces the old one and isn't added to it. Gifts with a count of 0 are
    // removed, so getPresentById can answer 0 for whatever isn't in the list.
    if (present.count > 0)
        replaceOrAppend(m_presents, present, &PresentInfo::presentID);
    else
        eraseFirstWith(m_presents, &PresentInfo::presentID, present.presentID);
}

// Each level names two gifts, one for a general of the player's sex and one for the other case. A
// general without settings counts as the other case.
bool EmotionManager::opensALevel(int general, int gift) const
{
    auto* settings = getGeneralAdmireInfoByID(general);
    bool sameSex = settings && settings->sex() == Character::Instance()->getSex();
    return std::ranges::any_of(admireTable().generaladmirelevels(),
        [=](auto& level) { return gift == (sameSex ? level.homobreaklevelid() : level.heterbreaklevelid()); });
}

std::vector<GiftCellInfo> EmotionManager::getGenGiftsInfo(int general, USER_EMOTION_PRESENT_TYPE tab) const
{
    // After the tip, this tab fails the next check too and gets an empty list.
    if (tab == kClosedPresentTab)
        tell(kTextNotOpenYet);
    if (tab != kOrdinaryPresent && tab != kBreakPresent)
        return {};

    std::vector<GiftCellInfo> rows;
    for (auto& opinion : admireTable().general_gifts()) {
        int id = opinion.gift_id();
        auto* gift = opinion.general_id() == general && id >= 0 ? getGiftInfoByID(id) : nullptr;
        // A gift for the next level is listed only if one of the levels asks for it, even if the
        // general has an opinion about it.
        if (!gift || int(gift->type()) != tab || (tab == kBreakPresent && !opensALevel(general, id)))
            continue;
        // A gift that the player neither owns nor can buy gets no row.
        if (int owned = getPresentById(id); owned > 0 || isForSale(*gift))
            rows.push_back({ general, id, owned });
    }
    // Owned gifts go first, sorted by id, and the others keep the order of the table. If the table
    // has 9, 5, 7, 3 and the player owns 5 and 3, the rows are 3, 5, 9, 7. The partition returns
    // the range of the others, so its start is where the sorting has to end.
    auto others = std::ranges::stable_partition(rows, [](auto& row) { return row.count > 0; });
    std::ranges::stable_sort(rows.begin(), others.begin(), {}, &GiftCellInfo::giftID);
    return rows;
}

// There are two kinds of "nothing": no value if no general is chosen, and the text "NIL" if
// there's a general but no record for today's gift.
std::optional<std::string> EmotionManager::getCurGenTodayGiftName() const
{
    if (m_general < 0)
        return {};
    auto* gift = getGiftInfoByID(getGenTodayGiftID(m_general));
    return gift ? gift->name() : "NIL";
}

void EmotionManager::showGiftOriginDataView(int gift)
{
    m_giftInDetail = gift;
    CGame::Instance()->ShowPopup(kGiftOriginView);
}

void EmotionManager::updateGiftScene(bool rowGone)
{
    withView<GiftListView>(kGiftView, [=](auto& view) { view.reloadGiftData(!rowGone); });
}

void EmotionManager::parseZQCMD_GENERAL_PRESENT(const CProto::ZQCMD_CSC_GENERAL_PRESENTSC& reply)
{
    // Here 0 means failure. The gifts stay unchanged, and the general says nothing.
    if (reply.result == 0)
        return tell(kTextGiftNotGiven);

    int id = int(reply.present);
    bool rowGone = false;
    // `left` is the new count, not a difference. If the gift isn't in the list, it isn't added.
    if (reply.left > 0) {
        if (auto* present = firstWith(m_presents, &PresentInfo::presentID, id))
            present->count = reply.left;
    } else if (eraseFirstWith(m_presents, &PresentInfo::presentID, id)) {
        auto* gift = getGiftInfoByID(id);
        // The row vanishes only if getGenGiftsInfo would now leave it out. A gift that's for sale
        // keeps its row with a count of 0.
        rowGone = gift && !isForSale(*gift);
    }
    // This has to come after the change of m_presents, because the counts in the rows are read
    // from there.
    updateGiftScene(rowGone);
    thankFor(id, reply.favourite != 0);
}

void EmotionManager::thankFor(int gift, bool favouriteOfTheDay)
{
    auto* screen = getEntryScene();
    auto* opinion = getGenGiftInfoByID(m_general, gift);
    if (!screen || !opinion)
        return;
    // The favourite of the day outranks the attitude, so a loved gift gets the day's message
    // instead of its usual one. An attitude other than loved or liked gets no answer.
    if (favouriteOfTheDay) {
        screen->showFaceBubble(kDelightedBubble);
        screen->showMsg(opinion->fav_oneday(), false);
    } else if (opinion->attitude() == kGiftLoved) {
        screen->showFaceBubble(kShyBubble);
        screen->showMsg(opinion->fav(), false);
    } else if (opinion->attitude() == kGiftLiked) {
        screen->showMsg(opinion->normal(), false);
    }
}
