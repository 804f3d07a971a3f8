/*
 * Draws the portraits of the turn order and the background behind them, and animates their moves,
 * resizes and removal. BattleUIManager decides order and places and passes in targets; the code
 * here only glides towards them. Portraits and background use the same glide time, so a column
 * closes up and its background shrinks in step.
 */
#include "Battle/render/battle_ui/BattleHead.h"

#include "Base/FileManager.h"
#include "Battle/Figure.h"
#include "Battle/render/effects/EffectActions.h"
#include "Battle/Slots.h"
#include "engine/action/actions.h"
#include "engine/draw/nine_slice.h"
#include "Extensions/ZQCCBNode.h"
#include "ModelManager/Pictures.h"

using namespace engine;

static constexpr float kHeadGlide = 0.3f; // seconds that a portrait takes to move

bool BattleHead::init(int slot, int id)
{
    m_slot = slot;
    m_scene = ZQCCBNode::create("publish/Game/UI/zdn_ui_tx.ccbi");
    // Without its scene the portrait still counts as created: it keeps its slot, and getHeadW
    // falls back to the usual width.
    if (!m_scene)
        return true;
    addChild(m_scene);

    auto picture = Figure::of(id).head;
    if (picture.empty())
        picture = Pictures::card("t_s_xia");
    if (FileManager::Instance()->checkFileExist(std::string(picture)))
        m_scene->setSprite("img", picture);
    m_scene->with<NineSlice>("bg", [=](NineSlice& frame) {
        frame.setFrame(FrameCache::frame(isEnemySlot(slot) ? "zd_c_touxiang03.png" : "zd_c_touxiang01.png"));
    });
    setHeadSelectedState(false);
    return true;
}

int BattleHead::getHeadW() const
{
    return m_scene ? int(m_scene->getContentSize().width) : kUsualWidth;
}

void BattleHead::setHeadSelectedState(bool selected)
{
    if (m_scene)
        m_scene->setChildVisible("selbg", selected);
}

void BattleHead::RunRejustPos(Point position)
{
    // Ends an unfinished glide first, so that two moves never pull the portrait to different
    // places.
    stopAllActions();
    runAction(EaseIn::create(MoveTo::create(kHeadGlide, position), 3));
}

void BattleHead::RunDieAction(bool watched, const Callback<void()>& gone)
{
    // Set before the animation starts, so that a re-sort during the fade already treats the
    // portrait as dead.
    m_alive = false;
    float seconds = watched ? kHeadGlide : 0;
    if (watched && m_scene)
        for (auto* part : { "img", "bg", "selbg" })
            m_scene->with<Node>(part, [=](Node& node) { node.runAction(FadeOut::create(seconds)); });
    // The portrait removes itself, since the manager may have dropped it by then.
    runAction(Sequence::create(EaseIn::create(MoveBy::create(seconds, { 92, 0 }), 3), Call::create([this, gone] {
        // The portrait must leave its parent before `gone` runs, because `gone` closes the gap in
        // the column.
        removeFromParent();
        gone();
    })));
}

bool BattleHeadBorder::init(const Rect& rect)
{
    m_rect = rect;
    m_background = NineSlice::createWithFrameName("zd_c_bg.png");
    if (!m_background)
        return true;
    m_background->setPosition(rect.origin);
    m_background->setContentSize(rect.size);
    addChild(m_background);
    return true;
}

void BattleHeadBorder::runResize(const Rect& rect)
{
    if (m_background)
        m_background->runAction(ContentSizeAction::create(kHeadGlide, m_rect, rect));
    // The next resize starts from this rectangle, even if the current one is still running.
    m_rect = rect;
}
