/*
 * Keeps a table from screen ids to the functions that build the screens, and turns an id into a
 * screen ready to be added to a scene. Features fill the table through `add`; an id requested
 * before that counts as unknown. CreateView then builds, numbers, places and borders the view, but
 * leaves adding it to a layer to the caller.
 */
#include "Framework/ViewRegistry.h"

#include "Base/AudioManager.h"
#include "engine/base/log.h"
#include "engine/base/type_name.h"
#include "Extensions/ZQCCBNode.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQView.h"

#include <map>

using namespace engine;

namespace {

constexpr int kBorderZ = 101;

// Created on first use, so `add` also works while static objects of other files are being
// initialized.
std::map<unsigned, std::function<ZQView*()>>& views()
{
    static std::map<unsigned, std::function<ZQView*()>> rows;
    return rows;
}

std::function<void()> afterInit;

}

void ViewRegistry::addBorder(Node& parent)
{
    auto* game = CGame::Instance();
    ZQCCBNode* border = nullptr;
    if (game->getBorderType() == kTablet) {
        border = ZQCCBNode::create("publish/Common/UI/ipad_cetiao.ccbi");
    } else if (game->getBorderType() == kTallPhone) {
        // The parent already sits at getScreenScale(). If that is { 0, 88 }, the border's y of -88
        // lands on the screen's y = 0.
        border = ZQCCBNode::create("publish/Common/UI/iphon5_ditiao.ccbi");
        if (border)
            // Puts the border at the lower edge of the device's screen.
            border->setPosition(game->getScreenScale().x, -game->getScreenScale().y);
    }
    if (border)
        parent.addChild(border, kBorderZ);
}

void ViewRegistry::add(unsigned viewId, std::function<ZQView*()> create)
{
    views()[viewId] = std::move(create);
}

std::vector<unsigned> ViewRegistry::all()
{
    std::vector<unsigned> ids;
    for (auto& row : views())
        ids.push_back(row.first);
    return ids;
}

bool ViewRegistry::has(unsigned viewId)
{
    bool isThere = views().contains(viewId);
    if (!isThere)
        flaw("No screen has the number %d", viewId);
    return isThere;
}

void ViewRegistry::setAfterInit(std::function<void()> function)
{
    afterInit = std::move(function);
}

ZQView* ViewRegistry::CreateView(unsigned viewId)
{
    // `has` must come first: for an unknown id, `[]` would insert an empty function, and calling
    // that throws.
    auto* view = has(viewId) ? views()[viewId]() : nullptr;
    if (!view) {
        log("Screen %d can't be created", viewId);
        return nullptr;
    }
    if (afterInit)
        afterInit();
    view->SetViewID(viewId);
    log("Screen %d: %s", viewId, typeName(typeid(*view)));
    AudioManager::Instance()->PlayMusic(view->music(), true);
    view->setPosition(CGame::Instance()->getScreenScale());
    // On tall phones, the story screen has its own border.
    if (viewId != kStoryView || CGame::Instance()->getBorderType() != kTallPhone)
        addBorder(*view);
    return view;
}
