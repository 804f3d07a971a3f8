#include "GameUI/drawcard/DrawCardWowView.h"

#include "Base/AudioManager.h"
#include "engine/action/actions.h"
#include "GameUI/drawcard/DrawResultScreen.h"
#include "ModelManager/cards/DrawCardManager.h"

using namespace engine;

bool DrawCardWowView::init()
{
    if (!loadScene("publish/Common/UI/chouka_gongxi.ccbi"))
        return false;
    const int best = bestClassDrawn();
    scene()->setAnimationCompletedCallback([this](ZQCCBNode*, const std::string&) { startCallback(); });
    scene()->runAnimationByName(best == kLegendClass ? "legend" : best == kEpicClass ? "epic" : "Default Timeline");
    playSoundAt(0, "draw_rise"); // the times match the scene file's timelines
    if (best >= kEpicClass)
        playSoundAt(0.9f, "draw_flare");
    if (best == kLegendClass)
        playSoundAt(1.7f, "draw_blaze");
    return true;
}

void DrawCardWowView::playSoundAt(float seconds, const char* sound)
{
    auto play = Callback<void()>([sound] { AudioManager::Instance()->PlayEffect(sound); });
    runAction(Sequence::create(Delay::create(seconds), Call::create(play)));
}

void DrawCardWowView::startCallback()
{
    m_over = true;
    scene()->setVisible(false);
    DrawCardManager::Instance()->backToResultView();
}

// Called when the result above this screen has closed, for example with the back key. Closes this screen, too.
void DrawCardWowView::onForGround()
{
    if (m_over)
        close();
}
