// The part of a meeting that shows the general: the figure, the affection, the moods and the texts.

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/action/actions.h"
#include "engine/file/files.h"
#include "engine/scene/particles.h"
#include "Extensions/ZQNumberTo.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/CGame.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/emotion/Courting.h"
#include "GameUI/emotion/EmotionEntryScene.h"
#include "ModelManager/Character.h"

using namespace engine;
using namespace Courting;

namespace {

// Returns the large picture that stories use, if the general has one. The card's picture is too small to fill the
// screen.
std::string largestFigure(const std::string& card)
{
    // "publish/Card/a.png" becomes "publish/story/figures/a.png". A path without the first folder
    // stays unchanged, so the result is the card either way.
    auto large = ZQStringTool::Replace(card, "publish/Card/", "publish/story/figures/");
    return Files::exists(large) ? large : card;
}

// The bar moves only in the direction of the change. When it reaches one end, it continues from the other.
Action* rollAffection(int from, int to, bool rising)
{
    // A target on the wrong side of the start means that the bar has to wrap. Rising from 80 to 20
    // runs 80 to 100 and then 0 to 20; falling from 20 to 80 runs 20 to 0 and then 100 to 80. Both
    // halves take 0.25 seconds, so the total is the same as for a direct move.
    if (rising ? to >= from : to <= from)
        return ZQNumberFromTo::create(0.5f, from, to);
    const int end = rising ? 100 : 0;
    return Sequence::create(ZQNumberFromTo::create(0.25f, from, end), ZQNumberFromTo::create(0.25f, 100 - end, to));
}

// Returns null if there is no parent or the file can't be loaded, so callers have to test the
// result.
ZQCCBNode* addEffect(Node* parent, const char* file)
{
    auto* effect = parent ? ZQCCBNode::create(file) : nullptr;
    if (effect)
        parent->addChild(effect);
    return effect;
}

}

void EmotionEntryScene::initData()
{
    if (!courted())
        return;
    updateAdmire();
    scene()->setSprite("icon", largestFigure(courted()->modelpath()));
    scene()->setSpriteFlipX("icon", courted()->icon_dir() != 0);
    scene()->setChildPos("icon", courted()->icon_pos());
    scene()->setLableBMFont("name", courted()->name());
}

// Can be called again whenever the affection changes. It also refreshes the awards, the buttons
// and the jealousy effect, which depend on the same general.
void EmotionEntryScene::updateAdmire()
{
    if (!courted())
        return;
    const int value = courted()->admireValue(), cap = manager().getAdmireMaxCur();
    int limit = courted()->admireLimit();
    // The cap replaces the level's limit once either number reaches it. With a cap of 550, a value
    // of 500 and a limit of 600 show as "500/550". A cap of 0 or less changes nothing.
    if (cap > 0 && (value >= cap || limit >= cap))
        limit = cap;
    // Without a positive limit there is no ratio to compute, so the bar is full for a value above
    // 0 and empty otherwise.
    const int percent = limit > 0 ? ExpBar::percent(value, limit) : value > 0 ? 100 : 0;
    auto& bar = node<ZQProgressView>("loveprogress");
    // Ends a roll that is still running, because two rolls would both set the bar. The new one
    // starts from the percentage the bar has reached. The labels below change at once.
    bar.stopAllActions();
    bar.runAction(rollAffection(int(bar.getPercentage()), percent, courted()->admireDirection()));
    scene()->setLableTTF("admirelable", format("%d/%d", value, limit));
    scene()->setLableTTF("lv", courted()->admireLevel());

    showAwards(courted()->getAwardNum());
    updateBtnState();
    showJealousEffect(courted()->jealous());
}

void EmotionEntryScene::showAwards(int count)
{
    scene()->setChildVisible("giftnum", count > 0);
    // There is room for one digit: 9 shows as "9", and 10 or more as "N".
    scene()->setLableTTF("jiaobiao_num", count < 10 ? std::to_string(count) : "N");
    // The glow is created when there is first an award to show. After that it is only hidden and
    // shown again.
    if (count > 0 && !m_awardGlow)
        m_awardGlow = addEffect(node("award").getParent(), "publish/Common/Particles/texiao_qg_baoxiang.ccbi");
    if (m_awardGlow)
        m_awardGlow->setVisible(count > 0);
}

// A date or chat turns gray if it is used up or the general is jealous. The game button disappears
// if the general has no game, and turns gray without its number if no plays are left.
void EmotionEntryScene::updateBtnState()
{
    if (!courted())
        return;
    scene()->setSpriteGray("gray_date", courted()->dated() || courted()->jealous());
    scene()->setSpriteGray("gray_chat", courted()->chatted() || courted()->jealous());
    const int plays = courted()->gameCnt();
    scene()->setChildVisible("pos3", courted()->hasGame());
    scene()->setSpriteGray("gray_game", plays <= 0);
    scene()->setChildVisible("grp_game_num", plays > 0);
    scene()->setLableTTF("game_num", plays);
}

void EmotionEntryScene::showJealousEffect(bool on)
{
    constexpr int kMostEmitters = 6;
    // The effect is created at the first jealousy. Switching it off before that does nothing.
    if (!m_weather) {
        if (on)
            m_weather = addEffect(&node("pos_weather"), "publish/story/charactor/chumo_wrong.ccbi");
        return;
    }
    // Looks for the names "particle0" to "particle5" and skips those the scene doesn't have.
    for (int i = 0; i < kMostEmitters; ++i)
        if (auto* emitter = m_weather->optionalMember<Particles>(format("particle%d", i))) {
            // updateAdmire() calls this on every change, so emitters that are already running are
            // left alone and don't start over.
            if (!on)
                emitter->stop();
            else if (!emitter->isRunning())
                emitter->restart();
        }
}

void EmotionEntryScene::showFaceBubble(FACE_BUBBLE_TYPE bubble)
{
    // The bubble is attached to the top view and not to the meeting, so it has to remove itself,
    // which it does after 2 seconds.
    auto* mood = addEffect(CGame::Instance()->TopView(),
        bubble == kShyBubble ? "publish/story/charactor/pop/shy.ccbi" : "publish/story/charactor/pop/eroi.ccbi");
    if (!mood)
        return;
    mood->setZOrder(1200);
    mood->setPosition(180, 465);
    mood->runAnimationByName("tipani");
    mood->runAction(Sequence::create(Delay::create(2), RemoveSelf::create()));
}

void EmotionEntryScene::playAdmireLvUpAni()
{
    // Removes hearts that are still playing, so two quick level-ups don't show two effects at
    // once.
    if (m_hearts)
        m_hearts->removeFromParent();
    m_hearts = addEffect(&node("posani"), "publish/Common/Particles/texiao_feart.ccbi");
    if (!m_hearts)
        return;
    m_hearts->runAnimationByName("Default Timeline");
    m_hearts->runAction(Sequence::create(Delay::create(1.5f), RemoveSelf::create()));
}

void EmotionEntryScene::showMsg(const std::string& text, bool rich)
{
    auto& talk = node<ZQTalkLabelTTF>("msg");
    talk.setRich(rich);
    talk.setTalkMsg(text, kInk);
    talk.startUpdateString();
}

void EmotionEntryScene::showDefaultTalkMsg()
{
    if (!courted())
        return;
    // The player's sex matters only for kRomance; for other types -1 is passed instead. If the
    // manager has no line, a general greeting is used.
    const int sex = courted()->emotionType() == EmotionAdmireInfo::kRomance ? Character::Instance()->getSex() : -1;
    auto line = manager().getDefualtChatMsgRandom(courted()->generalID(), sex, courted()->admireLevel());
    say(line.value_or(StringManager::GetString(kTextGoodToSeeYou)));
}

void EmotionEntryScene::showDateFaildMsg()
{
    if (!courted())
        return;
    auto line = courted()->dateFailChat();
    // A general without a line for a failed date falls back to the same greeting as
    // showDefaultTalkMsg().
    say(line.empty() ? StringManager::GetString(kTextGoodToSeeYou) : line);
}
