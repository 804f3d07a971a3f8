#include "GameUI/common/CCBCommonView.h"

#include "engine/draw/sprite.h"
#include "engine/scene/timelines.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/FeatureAnswers.h"

using namespace engine;

bool CCBCommonView::initCCBRoot(const std::string& path)
{
    constexpr const char* kOpening = "Default Timeline";
    if (!loadScene(path))
        return false;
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
    int from = answers().cultivatedFrom();
    if (from == 0 || from == 1) {
        answers().generalsTab(0);
        game->ClosePopupsAndChangeView(kGameScene, kGeneralsView);
        if (from == 1)
            answers().showCultivatedGeneral();
    } else if (from == 2) {
        answers().cardDrawTab(0);
        game->ClosePopupsAndChangeView(kGameScene, kCardDrawView);
    } else if (from == 3) {
        game->ClosePopupsAndChangeView(kGameScene, kCampaignMapView);
    }
}
