#include "Extensions/ZQTextLink.h"

#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "Framework/CGame.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/things/ContentKinds.h"
#include "network/protocol/LeagueMessages.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace {

void openFeature(int feature)
{
    ButtonManager::Instance()->openOrTellWhyNot(feature);
}

void openGifts(int page)
{
    static const std::map<int, unsigned> views { { 0, 94 }, { 1, 92 }, { 2, 93 }, { 7, 120 } };
    static const std::map<int, unsigned> popups { { 3, 95 }, { 4, 101 }, { 5, 101 } };
    if (auto view = views.find(page); view != views.end())
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, view->second);
    else if (auto popup = popups.find(page); popup != popups.end())
        CGame::Instance()->ShowPopup(popup->second);
}

void openThing(int kind, int id)
{
    struct {
        int kind;
        _eIconTypeIndex content;
        bool needsPicture; // those that the tables announce before they're drawn stay a secret
    } constexpr kThings[] = { { 1, kIconItem, false }, { 2, kIconEquipment, true }, { 3, kIconGeneral, true },
        { 4, kIconSoul, true }, { 6, kIconSkill, true }, { 7, kIconSkillFragment, false }, { 8, kIconGift, false } };
    auto* thing = std::ranges::find(kThings, kind, [](auto& known) { return known.kind; });
    if (thing == std::end(kThings))
        return;
    auto content = findContent(thing->content, id);
    if (thing->needsPicture && (!content || content->icon.ends_with("/t_weizhi.png")))
        ZQTipManager::Instance()->ShowCenterTip(STR_CONST(271), 3);
    else
        openLinkedContent(thing->content, id);
}

void openWebPage(const std::string& mode, const std::string& address)
{
    if (mode.starts_with('0'))
        CGame::Instance()->OpenUrl("http://" + address);
}

void askToJoinLeague(uint64_t league, int level, const std::string& name)
{
    ZQTipManager::Instance()->ShowDialog({ .text = StringManager::Format(STR_CONST(721), level, name),
        .left = { STR_CONST(696),
            [league] {
                if (league)
                    DataPacketFactory::SendZQCMD_CSC_LEAGUE_APPLY(league, CProto::eLeagueApplyOptType::apply);
            } },
        .right = { STR_CONST(66) } });
}

void showPlayer(uint64_t player)
{
    DataPacketFactory::SendBasicUserInfo(player);
}

struct Openers {
    std::map<std::string, std::function<void(ZQTextLink::Arguments)>> byKind;
    std::function<bool(Object*, const std::string&)> chat;
};

Openers& openers()
{
    auto of = [](auto* open) { return ZQTextLink::detail::opener(std::function(open)); };
    static Openers all { .byKind = { { "1:1", of(openFeature) }, { "1:2", of(openGifts) }, { "2", of(openThing) },
                             { "3", of(showPlayer) }, { "4", of(openWebPage) }, { "5", of(askToJoinLeague) } },
        .chat = {} };
    return all;
}

}

void ZQTextLink::addOpener(const std::string& kind, std::function<void(Arguments)> open)
{
    openers().byKind[kind] = std::move(open);
}

void ZQTextLink::setChatLinks(std::function<bool(Object*, const std::string&)> open)
{
    openers().chat = std::move(open);
}

void ZQTextLink::DoLink(Object* tapped, const std::string& link, bool fromSystem)
{
    log("link str: %s", link);
    if (openers().chat && openers().chat(tapped, link))
        return;
    std::vector<std::string> items, arguments;
    ZQStringTool::split(link, ":", items);
    const auto& kind = items[0];
    if (items.size() > 1)
        ZQStringTool::split(items[1], ",", arguments);

    if ((kind == "4" || kind == "6") && !fromSystem)
        return log("Only the system's own texts open this link");
    if (kind == "6") {
        if (items.size() > 1 && !items[1].empty())
            DataPacketFactory::SendRecycleCheck(items[1]);
        return;
    }
    auto& byKind = openers().byKind;
    if (!arguments.empty())
        if (auto open = byKind.find(kind + ':' + arguments[0]); open != byKind.end())
            return open->second(Arguments(arguments).subspan(1));
    if (auto open = byKind.find(kind); open != byKind.end())
        return open->second(arguments);
    log("Nothing opens this link");
}
