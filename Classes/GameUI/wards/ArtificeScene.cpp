/*
 * Lets the player mark souls and generals in two lists and asks the server to melt them. m_choice
 * holds the entries of both lists together with their marks, and the lists and the total yield are
 * drawn from it. Taps change the marks through choose(), refresh() rebuilds the entries from the
 * player's data, and updateResult() drops what was melted. Code that changes m_choice has to
 * redraw the lists and the yield itself.
 */
#include "GameUI/wards/ArtificeScene.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ResultTip.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/general.datalist.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureIds.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/SessionRequests.h"
#include "network/protocol/PlayerInfoMessages.h"
#include "network/protocol/ServerCommand.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kHeadsInRow = 2, kLegendaryStars = 5;
constexpr int64_t kLargestShownYield = 99999;

const char* meltingList(bool souls)
{
    return souls ? "lefttable" : "righttable";
}

void showMeltingHead(ZQCCBNode& head, const MeltingChoice::Entry& entry)
{
    constexpr int kHighestPractice = 10;
    showThingPicture(head, "face", Pictures::card(entry.face));
    showThingName(head, "namelabel", entry.name);
    head.setChildVisible("selectimg", entry.isChosen);
    head.setChildVisible("yuan", entry.isSoul);
    showOrHide(head, "num", entry.isSoul ? std::to_string(entry.count) : "");

    // Only generals are looked up, since a soul has a count instead of a practice level. The level
    // stays 0 if the general isn't found.
    auto* own = entry.isSoul ? nullptr : GeneralManager::Instance()->getGeneralDataByID(entry.id);
    const int practice = own ? own->practice_level() : 0;
    // Levels outside 1 to 10 show no number at all.
    const bool isPractised = practice >= 1 && practice <= kHighestPractice;
    showOrHide(head, "practice", isPractised ? format("+%d", practice) : "");
    head.setChildVisible("numbg", entry.isSoul || isPractised);
}

}

bool ArtificeScene::init()
{
    if (!loadScene("publish/Common/UI/jj_bg02.ccbi"))
        return false;
    placeButton("leftbtn", kShortButton, kTextWards,
        [] { CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kWardsView); });
    // A hidden feature gets no button here. One that is visible but not open yet does, so onShop()
    // checks again on each tap.
    if (!ButtonManager::Instance()->isNeedHidden(kMysticShopFeature))
        placeButton("rightbtn", kShortButton, kTextShop, &ArtificeScene::onShop);
    NoticeManager::Instance()->setArtificeNotice(&node("leftbtn"), 0);
    NoticeManager::Instance()->setArtificeNotice(&node("rightbtn"), 1);
    placeButton("updatenode", kWideButton, kTextMelt, &ArtificeScene::onUpgrade, ButtonLook::Red);
    // Both lists are built alike and differ only in their nodes and entries. The number of rows is
    // rounded up: 5 entries give (5 + 2 - 1) / 2 = 3 rows, the last of them with a single head.
    for (bool souls : { true, false })
        showList<SceneCell>(meltingList(souls),
            { .file = "publish/Common/UI/jj_touxiang_list.ccbi",
                .cellSize = { 280, 156 },
                .count = [=, this] { return (int(entries(souls).size()) + kHeadsInRow - 1) / kHeadsInRow; },
                .fill = [=, this](SceneCell& cell, int row) { fill(cell, souls, row); },
                .ifEmpty = &node(souls ? "no_souls" : "no_generals") });
    listenDebounced({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_USERGENERAL_FULLDATA }, &Screen::refresh);
    // Empties the choice, so entries that may have been melted already can't be sent a second
    // time.
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_ENCHANTMENT_ARTIFICE }, [this] { m_choice = {}; });
    tellGuideOnEnter();
    return true;
}

void ArtificeScene::onEnter()
{
    Screen::onEnter();
    NoticeManager::Instance()->updateArtificeNotice();
    NoticeManager::Instance()->chechClearFunctionFirstIn(kMeltingFeature);
}

void ArtificeScene::refresh()
{
    scene()->setLableTTF("wine_num", Character::Instance()->getYuanQiString());
    scene()->setLableTTF("green_num", Character::Instance()->getCrystalString());
    // Carries the marks over to the new entries. Otherwise each message from the server would undo
    // the player's choice.
    m_choice = MeltingChoice::ofPlayer(m_choice.chosen());
    for (bool souls : { true, false })
        reloadList(meltingList(souls));
    reloadUserAddData();
}

void ArtificeScene::fill(SceneCell& cell, bool souls, int row)
{
    for (int place = 0; place < kHeadsInRow; ++place) {
        const auto holder = format("slot%d", place + 1);
        // Row 2 and place 1 give index 5. In a list of 5 entries there's nothing at that index, so
        // the second place of the last row is hidden.
        auto* entry = atIndex(entries(souls), row * kHeadsInRow + place);
        cell.scene()->setChildVisible(holder, entry);
        if (!entry)
            continue;
        // Keeps the id and not the pointer, because refresh() and updateResult() replace or erase
        // entries, which would leave the pointer dangling.
        auto tapped = [this, souls, id = entry->id] { onArtificeBtn(souls, id); };
        showMeltingHead(
            cell.place(holder, "publish/Common/UI/jj_touxiang_all.ccbi", { { "iconbtn", tapped } }), *entry);
    }
}

void ArtificeScene::onArtificeBtn(bool souls, int id)
{
    // The entry may have disappeared since the row was drawn. Then the tap does nothing.
    auto* entry = firstWith(entries(souls), &MeltingChoice::Entry::id, id);
    if (!entry)
        return;
    // Only marking a five-star general needs a confirmation. Souls, and removing a mark, don't.
    // The answer goes through choose(), which searches for the id again, because the lists can
    // change while the question is open.
    if (!entry->isChosen && !souls && entry->stars == kLegendaryStars)
        confirm(StringManager::Format(kTextReallyMeltLegend, entry->name), [=, this] { choose(souls, id, true); });
    else
        choose(souls, id, !entry->isChosen);
}

void ArtificeScene::choose(bool souls, int id, bool chosen)
{
    if (auto* entry = firstWith(entries(souls), &MeltingChoice::Entry::id, id))
        entry->isChosen = chosen;
    reloadUserAddData();
    reloadList(meltingList(souls));
}

void ArtificeScene::reloadUserAddData()
{
    // Separates an empty choice, which shows no text, from chosen entries that yield nothing,
    // which show "+0". The limit of 99999 affects only the label, not what is melted.
    const bool any = !m_choice.chosen().empty();
    const auto yield = m_choice.yield();
    for (auto [label, gain] : { std::pair { "wine_add", yield.yuanqi }, { "green_add", yield.crystal } })
        showOrHide(*scene(), label, any ? format("+%d", std::min(gain, kLargestShownYield)) : "");
}

// Creates the request before asking the player to confirm. If the server adds souls while the question is open, the new
// souls aren't melted, because the player wasn't asked about them.
void ArtificeScene::onUpgrade()
{
    // The action owns its copy of the request and doesn't use the scene, so later changes to
    // m_choice don't affect what is sent.
    auto melt = [given = m_choice.request()] { handleUpgrade(given); };
    const auto warning = m_choice.warning();
    if (warning.empty())
        return melt();
    ask({ .text = warning,
        .left = { .text = kTextOk, .action = melt, .look = ButtonLook::Red },
        .right = { kTextCancel } });
}

void ArtificeScene::handleUpgrade(const std::vector<CProto::stArtifice>& given)
{
    // The check is here because both ways of melting, with and without a warning, pass through
    // this method.
    if (given.empty())
        tip(kTextChooseWhatToMelt);
    else
        DataPacketFactory::SendEnchantmentArtifice(given);
}

void ArtificeScene::updateResult(int result)
{
    // After a failure the marks stay, so the player can try again without choosing anew.
    if (result != 0)
        return;
    ResultTip::show(*this, ResultTip::create(kTextMelted));
    // Removes the melted entries here, because the server may take a moment to send the new lists.
    for (bool souls : { true, false }) {
        std::erase_if(entries(souls), [](auto& entry) { return entry.isChosen; });
        // Starts from the top, because the old scroll position may lie beyond the end of the
        // shortened list.
        reloadListFromStart(meltingList(souls));
    }
    // No entry is marked any more, so this clears both yield labels.
    reloadUserAddData();
}

void ArtificeScene::onShop()
{
    if (ButtonManager::Instance()->isOpened(kMysticShopFeature, true))
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kMysticShopView);
}
