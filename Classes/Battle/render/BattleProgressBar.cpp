/*
 * Shows a percentage as a progress timer in front of a background picture. m_percent holds the
 * value the bar is heading for and the timer the value on screen, so the two differ during a
 * movement. An effect can take the place of both pictures while it plays.
 */
#include "Battle/render/BattleProgressBar.h"

#include "Battle/render/CardCCBNode.h"
#include "Battle/render/effects/RenderTextureStroke.h"
#include "engine/action/actions.h"
#include "engine/draw/progress_timer.h"

using namespace engine;

static Sprite* barPicture(const std::string& frame)
{
    auto* sprite = Sprite::createWithFrameName(frame);
    // An empty sprite lets the other methods use the background and the timer's sprite without
    // null checks.
    return sprite ? sprite : Sprite::create();
}

bool BattleProgressBar::init(const BATTLE_PROGRESS_BAR_INIT& init)
{
    m_percent = init.percent;
    m_progressTimer = ProgressTimer::create(barPicture(init.fill));
    m_progressTimer->setScale(init.scale);
    m_progressTimer->setType(ProgressTimer::Bar);
    m_progressTimer->setMidpoint({ 0, 0.5f });
    m_progressTimer->setBarChangeRate({ 1, 0 });
    m_progressTimer->setPercentage(m_percent);
    addChild(m_progressTimer);
    m_barBG = barPicture(init.background);
    addChild(m_barBG, -10);
    return true;
}

void BattleProgressBar::setPercent(float percent)
{
    // The old target becomes the start: from 80 to 50, the bar stands still for 0.2 s, then runs
    // from 80 down to 50.
    auto* run = ProgressFromTo::create(0.2f, std::exchange(m_percent, percent), percent);
    m_progressTimer->runAction(Sequence::create(Delay::create(0.2f), EaseOut::create(run, 4)));
}

void BattleProgressBar::reset()
{
    m_progressTimer->stopAllActions();
    m_progressTimer->setPercentage(m_percent);
}

void BattleProgressBar::setGray(bool gray)
{
    // The progress timer draws with its sprite's shader, so the sprite has to be made grey.
    RenderTextureStroke::setGray(m_progressTimer->getSprite(), gray, false);
    RenderTextureStroke::setGray(m_barBG, gray, false);
}

void BattleProgressBar::showBar(bool show)
{
    m_progressTimer->setVisible(show);
    m_barBG->setVisible(show);
}

void BattleProgressBar::playCCB(const std::string& file)
{
    auto* effect = file.empty() ? nullptr : CardCCBNode::create(file);
    if (!effect)
        return;
    effect->setTargetCallBack([this](Node* played) {
        // With a callback set, CardCCBNode doesn't remove itself, so that is done here.
        played->removeFromParent();
        showBar(true);
    });
    addChild(effect, 100);
    showBar(false);
}
