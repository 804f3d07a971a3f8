/*
 * Loads a screen's scene file and lets a caller look up a node by name and fill it in one step.
 * The getters build on getNode and return the node even if its content was left alone, so the
 * caller can go on with it. backToFrom stands apart: it asks the YuanManager where cultivation
 * began and opens that view again.
 */
#include "GameUI/common/CCBCommonView.h"

#include "engine/draw/sprite.h"
#include "engine/scene/timelines.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/trade/ShopManager.h"

using namespace engine;

bool CCBCommonView::initCCBRoot(const std::string& path)
{
    constexpr const char* kOpening = "Default Timeline";
    if (!loadScene(path))
        return false;
    // The names are searched first, so a scene file without an opening timeline still counts as
    // loaded.
    for (auto& [number, name] : scene()->getAnimationManager()->sequences())
        if (name == kOpening)
            scene()->runAnimationByName(kOpening);
    return true;
}

Label* CCBCommonView::getLabel(const std::string& name, const DisplayText& text, const SceneFileNode* file) const
{
    auto* label = getNode<Label>(name, file);
    if (label)
        label->setString(text);
    return label;
}

BitmapLabel* CCBCommonView::getLabelBM(
    const std::string& name, const DisplayText& text, const SceneFileNode* file) const
{
    auto* label = getNode<BitmapLabel>(name, file);
    if (label)
        label->setString(text);
    return label;
}

Sprite* CCBCommonView::getSprite(const std::string& name, const std::string& picture, const SceneFileNode* file) const
{
    auto* sprite = getNode<Sprite>(name, file);
    // The frame is looked up only for an existing sprite. For an unknown picture, the sprite is
    // returned unchanged.
    if (auto* frame = sprite ? FrameCache::find(picture) : nullptr)
        sprite->initWithFrame(frame);
    return sprite;
}

void CCBCommonView::setButtonTex(Button* button, const std::string& picture)
{
    auto* frame = FrameCache::find(picture);
    if (!button || !frame)
        return;
    for (int state : { kNormal, kHighlighted, kDisabled })
        button->setBackgroundFrame(frame, state);
}

void CCBCommonView::playAnim(const Node* nestedFile, const std::string& timeline)
{
    if (auto* timelines = Timelines::of(nestedFile))
        timelines->run(timeline);
}

void CCBCommonView::backToFrom()
{
    auto* game = CGame::Instance();
    auto* generals = GeneralManager::Instance();
    auto from = YuanManager::Instance()->getFrom();
    // Both origins lead to the generals' view, and the detail view follows only if cultivation
    // began there. An origin without a branch here changes nothing.
    if (from == kCultivatedFromList || from == kCultivatedFromDetail) {
        generals->setGenerallistType(kDetailFromList, kDetailOfGeneral);
        game->ClosePopupsAndChangeView(kGameScene, kGeneralsView);
        if (from == kCultivatedFromDetail) {
            // The detail view takes no id as an argument, so the general is set before it opens.
            generals->setGeneralDetailData(YuanManager::Instance()->getGeneralID());
            generals->showMyGeneralDetailView();
        }
    } else if (from == kCultivatedFromCardDraw) {
        ShopManager::Instance()->showDrawCardView(0);
    } else if (from == kCultivatedFromCampaign) {
        game->ClosePopupsAndChangeView(kGameScene, kCampaignMapView);
    }
}
