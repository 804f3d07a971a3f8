/*
 * Keeps a table of functions that open links, and sends each tapped link to one of them. Features
 * fill the table through addOpener and setChatLinks, and DoLink reads it. DoLink asks the chat
 * function first, then tries the kind with its subkind, then the kind alone.
 */
#include "Extensions/ZQTextLink.h"

#include "Base/ZQStringTool.h"
#include "engine/base/log.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace {

struct Openers {
    std::map<std::string, std::function<void(ZQTextLink::Arguments)>> byKind;
    std::function<bool(Object*, const std::string&)> chat;
};

Openers& openers()
{
    // Created on first use, so openers can be registered at any point of the startup.
    static Openers all;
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
    if (openers().chat && openers().chat(tapped, link))
        return;
    std::vector<std::string> items, arguments;
    ZQStringTool::split(link, ":", items);
    const auto& kind = items[0];
    if (items.size() > 1)
        ZQStringTool::split(items[1], ",", arguments);

    if ((kind == "4" || kind == "6") && !fromSystem)
        return log("Only the system's own texts may use this link");
    if (kind == "6") // the whole command is a single argument, even if it contains commas
        arguments.assign(items.begin() + 1, items.begin() + std::min<ptrdiff_t>(2, ptrdiff_t(items.size())));
    auto& byKind = openers().byKind;
    // For "1:3,5,2,1", the key is "1:3" and the opener gets "5", "2" and "1". Without an opener
    // for that key, the opener of "1" gets all four arguments.
    if (!arguments.empty())
        if (auto open = byKind.find(kind + ':' + arguments[0]); open != byKind.end())
            return open->second(Arguments(arguments).subspan(1));
    if (auto open = byKind.find(kind); open != byKind.end())
        return open->second(arguments);
    log("Ignored a link of an unknown kind");
}
