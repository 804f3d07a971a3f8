/*
 * Lists the titles of the chosen tab and describes one of them in a panel. The selection lives in
 * the TitleManager as an id: a tap on an icon stores it and calls refresh, which redraws the panel
 * and the list's selection mark together. titleInPanel turns the id back into a title, both for
 * the panel and for the button that asks to wear it, so the button acts on the title that is
 * described. init resets the selection.
 */
#include "GameUI/Character/CharacterTitle_ListView.h"

#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Extensions/ZQText.h"
#include "GameUI/Character/TitleBonus.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/title.dynamic.pb.h"
#include "Model/title.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/TitleManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

constexpr int kTitlesInARow = 4;

// Searches both tabs, so the panel keeps its title when the player switches between them. Without
// a match it falls back to the worn title. The callers have to expect null, for a player who wears
// none.
const title::titledata* titleInPanel()
{
    auto* titles = TitleManager::Instance();
    for (auto* tab : { &titles->getGameTitle(), &titles->getSpecTitle() })
        if (auto* tapped = firstWith(*tab, &title::titledata::id, titles->getDefaultSelTitleID()))
            return tapped;
    return titles->getTitleDataInUse();
}

void wearTitleInPanel()
{
    if (auto* title = titleInPanel())
        DataPacketFactory::SendUseTitle(1, title->index());
}

bool isEarned(const title::titledata& title)
{
    return title.use_state() == kTitleObtained || title.use_state() == kTitleInUse;
}

// A type of 0 gives no text. Earned titles show the time they have left, titles not yet obtained
// the period from the table, and other states, such as expired, nothing.
std::string validityOf(const title::titledata& title, const title::titleinfo& row)
{
    if (row.timeouttype() == 0)
        return "";
    if (isEarned(title))
        return TitleManager::getTimeRemainStr(uint32_t(title.time()));
    if (title.use_state() == kTitleNotObtained)
        return TitleManager::getTimeOutStr(int(row.timeouttype()), row.timeoutvalue());
    return "";
}

std::string stateOf(const title::titledata& title)
{
    constexpr int kTexts[] = { kTextNoneYet, kTextEarned, kTextWorn, kTextExpired }; // indexed by TitleUseState
    auto* text = atIndex(kTexts, title.use_state());
    return text ? StringManager::GetString(*text) : "";
}

}

bool CharacterTitle_ListView::init()
{
    if (!loadScene("publish/Common/UI/chenghao_bg.ccbi"))
        return false;
    bind({ { "closebtn", &Screen::close }, { "action_btn", wearTitleInPanel } });
    scene()->setLableBMFont("content_str", kTextWear);
    // The list's callbacks ask the tab strip for the selected tab, so it's set up before the list.
    m_tabs.setUp(
        *this, { { "title_tab1", kTextCommonTitles }, { "title_tab2", kTextSpecialTitles } },
        [this] { reloadListFromStart("title_list"); }, kWindowTab);

    auto* titles = TitleManager::Instance();
    // Expired titles are brought up to date before the list and the panel read their states.
    titles->refreshExpiredState();
    titles->setDefaultSelTitleID(-1); // the panel begins with the worn title
    // The row count is rounded up: 9 titles give (9 + 3) / 4 = 3 rows, the last with a single
    // title.
    showList<SceneCell>("title_list",
        { .file = "publish/Common/UI/chenghao_list.ccbi",
            .cellSize = { 550, 180 },
            .count = [this] { return (int(titlesOfTab().size()) + kTitlesInARow - 1) / kTitlesInARow; },
            .fill = [this](SceneCell& row, int index) { showRow(row, index); },
            .ifEmpty = &node("no_titles") });
    listen({ ZQCMD_SC_HIGHLIGHT_TIP }, [] { ZQTipManager::Instance()->ShowHighlightTip(); });
    return true;
}

void CharacterTitle_ListView::onEnter()
{
    Screen::onEnter();
    TitleManager::Instance()->clearNewGainedTitleArray(); // the list shows all new titles, so they needn't be announced
}

void CharacterTitle_ListView::refresh()
{
    showPanel();
    reloadList("title_list");
}

const std::vector<title::titledata>& CharacterTitle_ListView::titlesOfTab() const
{
    auto* titles = TitleManager::Instance();
    return m_tabs.selected() == 0 ? titles->getGameTitle() : titles->getSpecTitle();
}

void CharacterTitle_ListView::showRow(SceneCell& row, int index)
{
    for (int slot = 0; slot < kTitlesInARow; ++slot) {
        const auto holder = format("chenghaolist_item%d", slot + 1);
        // Past the last title this is null and the holder is hidden. With 9 titles, row 2 shows
        // index 8 in slot 0 and hides slots 1 to 3.
        auto* title = atIndex(titlesOfTab(), index * kTitlesInARow + slot);
        row.scene()->setChildVisible(holder, title);
        if (title)
            showIcon(row.place(holder, "publish/Common/UI/chenghao_icon.ccbi"), *title);
    }
}

void CharacterTitle_ListView::showIcon(ZQCCBNode& icon, const title::titledata& title)
{
    auto* titles = TitleManager::Instance();
    if (auto* row = titles->getTitleInfoById(title.id())) {
        showThingPicture(icon, "titleicon_changhao", titles->getTitleIconFullPath(title.id()));
        showThingPicture(icon, "grayImgNode", titles->getTitleIconFullPath(title.id()));
        showThingName(icon, "titleicon_name", row->name());
    }
    // Both sprites have the same picture and just one is shown: the normal one for earned titles,
    // the grey one for the rest.
    icon.setChildVisible("titleicon_changhao", isEarned(title));
    icon.setChildVisible("grayImgNode", !isEarned(title));
    auto* worn = titles->getTitleDataInUse();
    icon.setChildVisible("titleicon_curFlag", worn && worn->id() == title.id());
    icon.setChildVisible("titleicon_sel", title.id() == titles->getDefaultSelTitleID());
    // Copies the id, because the reference to the title may be out of date by the time of the tap.
    auto choose = [this, id = title.id()] {
        TitleManager::Instance()->setDefaultSelTitleID(id);
        refresh();
    };
    icon.bind(this, { { "titleRewardIcon_btn", choose } });
}

void CharacterTitle_ListView::showPanel()
{
    auto* title = titleInPanel();
    scene()->setChildVisible("title_curinfoNode", title);
    if (!title)
        return showDescription(
            format("<S><C>0xFFFFFFFF</C>%s</S>", StringManager::GetString(kTextTapATitle)), 24, "descnode1");
    // The button is offered only for a title that is earned but not worn.
    for (auto* part : { "action_btn", "content_str" })
        scene()->setChildVisible(part, title->use_state() == kTitleObtained);
    showOrHide(*scene(), "title_useStateStr", stateOf(*title));
    if (auto* row = TitleManager::Instance()->getTitleInfoById(title->id()))
        showFacts(*title, *row);
}

void CharacterTitle_ListView::showFacts(const title::titledata& title, const title::titleinfo& row)
{
    showThingPicture(*scene(), "curTitleIcon", TitleManager::Instance()->getTitleIconFullPath(title.id()));
    scene()->setLableTTF("name", row.name());
    scene()->fitChildWidth("name", 380);
    showOrHide(*scene(), "title_timeStr", validityOf(title, row));
    const auto first = TitleBonus::first(row), second = TitleBonus::second(row);
    showOrHide(*scene(), "title_reward1", first ? first->attribute + first->value : "");
    showOrHide(*scene(), "title_reward2", second ? second->attribute + second->value : "");
    scene()->setChildVisible("noAtt_default", !first && !second);
    showDescription(row.getdesc(), 22, "descnode2");
}

// A text with a single line is centred vertically in its holder.
void CharacterTitle_ListView::showDescription(const std::string& markup, int fontSize, const char* place)
{
    constexpr float kOneLine = 30;
    const auto room = scene()->getChildContentSize("title_desc");
    auto* text = fillPlaceholder(*scene(), "title_desc", ZQText::Create(markup, int(room.width), fontSize, -1));
    // In a holder 100 high, a text 28 high is placed at 50 and one 56 high at 100, the upper edge.
    text->setPosition(0, text->getContentSize().height > kOneLine ? room.height : room.height / 2);
    // The node named by `place` only marks a height: one for the prompt, another for a title's
    // description.
    scene()->setChildPosY("descnode", node(place).getPositionY());
}
