// Opens the links of rich texts, except those that belong to a single feature.

#include "Base/TextIds.h"
#include "Extensions/ZQTextLink.h"
#include "Framework/CGame.h"
#include "Framework/TabStrip.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/things/ContentKinds.h"

#include <algorithm>
#include <map>

namespace {

// Called before a link opens another screen. A dialog with such a link would cover that screen.
void leaveDialog()
{
    ZQTipManager::Instance()->CloseDialog();
}

void openFeature(int feature)
{
    // The dialog is closed only if the feature is open. Otherwise the player stays in it and is
    // told why the feature can't be used.
    if (ButtonManager::Instance()->isOpened(feature))
        leaveDialog();
    ButtonManager::Instance()->openOrTellWhyNot(feature);
}

void openGifts(int page)
{
    // The page number selects the screen and is also passed to openTab, so page 7 opens
    // kMonthlyCardView and then its tab 7. Pages 3 to 5 are popups without tabs. A page in neither
    // map just closes the dialog.
    static const std::map<int, unsigned> views { { 0, kRewardsView }, { 1, kOpeningGiftView }, { 2, kLimitedGiftView },
        { 7, kMonthlyCardView } };
    static const std::map<int, unsigned> popups { { 3, 95 }, { 4, 101 }, { 5, 101 } };
    leaveDialog();
    if (auto view = views.find(page); view != views.end()) {
        // The view has to be changed before withView looks for the screen whose tab is to be
        // opened.
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, view->second);
        withView<TabbedScreen>(view->second, [page](auto& gifts) { gifts.openTab(page); });
    } else if (auto popup = popups.find(page); popup != popups.end()) {
        CGame::Instance()->ShowPopup(popup->second);
    }
}

void openThing(int kind, int id)
{
    // Translates the kind numbers used in links to icon types. The two numberings are independent,
    // so a new kind needs a row here. A number without a row, such as 5, makes the link do
    // nothing.
    struct {
        int kind;
        _eIconTypeIndex content;
        bool needsPicture; // if true, a thing without a picture counts as unknown, and a tip says so
    } constexpr kThings[] = { { 1, kIconItem, false }, { 2, kIconEquipment, true }, { 3, kIconGeneral, true },
        { 4, kIconSoul, true }, { 6, kIconSkill, true }, { 7, kIconSkillFragment, false }, { 8, kIconGift, false } };
    auto* thing = std::ranges::find(kThings, kind, [](auto& known) { return known.kind; });
    if (thing == std::end(kThings))
        return;
    auto content = findContent(thing->content, id);
    // An unknown id leads to the tip only for kinds that need a picture. For the others, the id
    // goes to openLinkedContent unchecked, because `content` isn't looked at.
    if (thing->needsPicture && (!content || content->icon.ends_with("/t_weizhi.png")))
        ZQTipManager::Instance()->ShowCenterTip(kTextNothingKnown, 3);
    else
        openLinkedContent(thing->content, id);
}

void openWebPage(const std::string& mode, const std::string& address)
{
    // Modes that don't start with 0 are ignored. The scheme is added here, so the link has to
    // leave it out.
    if (mode.starts_with('0'))
        CGame::Instance()->OpenUrl("http://" + address);
}

// Joining needs the player's consent, so the request is sent from the left button's handler. For a
// league id of 0 the dialog still appears, but the button sends nothing.
void askToJoinLeague(uint64_t league, int level, const std::string& name)
{
    ZQTipManager::Instance()->ShowDialog({ .text = StringManager::Format(kTextReallyJoinLeague, level, name),
        .left = { kTextApply,
            [league] {
                if (league)
                    XianMengDPManager::Instance()->applyOption(league, CProto::eLeagueApplyOptType::apply);
            } },
        .right = { kTextCancel } });
}

void showPlayer(uint64_t player)
{
    DataPacketFactory::SendBasicUserInfo(player);
}

void sendBack(const std::string& command)
{
    if (!command.empty())
        DataPacketFactory::SendRecycleCheck(command);
}

}

void addTextLinks()
{
    // These keys are part of the format of the texts, so changing one breaks the links that use
    // it. Key "2" covers several sorts of things, which openThing tells apart by its first
    // argument.
    ZQTextLink::add("1:1", openFeature);
    ZQTextLink::add("1:2", openGifts);
    ZQTextLink::add("2", openThing);
    ZQTextLink::add("3", showPlayer);
    ZQTextLink::add("4", openWebPage);
    ZQTextLink::add("5", askToJoinLeague);
    ZQTextLink::add("6", sendBack);
}
