#include "Extensions/ZQTextLink.h"

#include "CGame.h"
#include "engine/base/log.h"
#include "ModelManager/ButtonManager.h"
#include "network/DataPacketFactory.h"
#include "ZQStringTool.h"
#include "ZQTipManager.h"

#include <map>

using namespace engine;

namespace {

void openFeature(int feature)
{
    auto* features = ButtonManager::Instance();
    if (features->isOpened(feature))
        features->onClickBtn(feature);
    else
        features->showFuncNotOpenTip(feature);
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
                    DataPacketFactory::Instance()->SendZQCMD_CSC_LEAGUE_APPLY(league, 0);
            } },
        .right = { STR_CONST(66) } });
}

struct Openers {
    std::map<std::string, std::function<void(ZQTextLink::Arguments)>> byKind;
    std::function<bool(Object*, const std::string&)> chat;
};

Openers& openers()
{
    using ZQTextLink::detail::opener;
    static Openers all { {
                             { "1:1", opener(std::function(openFeature)) },
                             { "1:2", opener(std::function(openGifts)) },
                             { "3", opener(std::function([](uint64_t player) {
                                  DataPacketFactory::Instance()->SendBasicUserInfo(player);
                              })) },
                             { "4", opener(std::function(openWebPage)) },
                             { "5", opener(std::function(askToJoinLeague)) },
                         },
        {} };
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
            DataPacketFactory::Instance()->SendRecycleCheck(items[1]);
        return;
    }
    auto& byKind = openers().byKind;
    if (auto open = byKind.find(kind); open != byKind.end())
        return open->second(arguments);
    if (!arguments.empty())
        if (auto open = byKind.find(kind + ':' + arguments[0]); open != byKind.end())
            return open->second(Arguments(arguments).subspan(1));
    log("Nothing opens this link");
}
