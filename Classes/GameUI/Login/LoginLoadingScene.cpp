/*
 * Shows a single picture that setBg can replace while the view is open; init uses the same path
 * for the first one.
 */
#include "GameUI/Login/LoginLoadingScene.h"

#include "engine/base/log.h"
#include "Extensions/ZQCCBNode.h"

LoginLoadingScene::~LoginLoadingScene()
{
    engine::log("Release LoginLoadingScene");
}

bool LoginLoadingScene::init()
{
    if (!ZQView::init())
        return false;
    setBg("publish/Login/Scene/Login_backdrop.ccbi");
    return true;
}

void LoginLoadingScene::setBg(const std::string& path)
{
    auto* background = ZQCCBNode::create(path);
    if (!background)
        return;
    auto size = background->getContentSize();
    background->setPosition(size.width / 2, size.height / 2);
    // Null on the first call, and also if the old picture has been destroyed, as m_background
    // doesn't own it.
    if (auto* old = m_background.get())
        old->removeFromParent();
    addChild(background);
    m_background = background;
}
