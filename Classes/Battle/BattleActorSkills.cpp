// How an actor announces a skill: by calling its assist general, by a label or title, or by its voice.
#include "Battle/BattleActor.h"

#include "Base/AudioManager.h"
#include "Battle/BattleMovie.h"
#include "Battle/Figure.h"
#include "Battle/ReactionWord.h"
#include "Battle/render/actions/Staging.h"
#include "Battle/render/BattleProgressBar.h"
#include "Battle/Steps.h"
#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/skill.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/skills/SkillManager.h"

using namespace engine;

namespace {
constexpr int kAssistDrawnLow = 46; // id of a general whose picture sits too low, so the panel raises the picture

// Shows a node and plays its timeline. Returns the timeline's length in seconds.
float reveal(ZQCCBNode* node)
{
    if (!node)
        return 0;
    node->setVisible(true);
    const char* timeline = "Default Timeline";
    // A negative result means that the timeline can't be played. Callers use the length as a
    // delay, so 0 lets their next step follow at once.
    return node->runAnimationByName(timeline) < 0 ? 0 : node->getAnimationManager()->length(timeline);
}

void conceal(ZQCCBNode* node)
{
    if (node)
        node->setVisible(false);
}

void writeSkillName(ZQCCBNode* bubble, const std::string& name)
{
    if (!bubble)
        return;
    bubble->setLableTTF("label_skillname", name);
    bubble->fitChildWidth("label_skillname", kSkillLabelWidth);
}

// An empty path means that there's nothing to show on the panel. Assist then skips the whole call.
std::string assistPicture(int general)
{
    return general > Figure::kFirstNpc ? "" : GeneralManager::Instance()->getModelFullPath(general);
}
}

// The flash repeats itself: when its timeline completes, DoAssistShanEnd starts it again, as long
// as the gauge is at 100 and the flash is visible. Hiding the flash therefore ends the loop.
void BattleActor::playRescueFlash()
{
    if (!m_rescueFlash)
        return;
    reveal(m_rescueFlash);
    m_rescueFlash->setAnimationCompletedCallback(ZQCCBNode::Completed::weak(this, &BattleActor::DoAssistShanEnd));
}

void BattleActor::DoAssistShanEnd(ZQCCBNode*, const std::string&)
{
    if (m_rescue == 100 && m_rescueFlash->isVisible())
        playRescueFlash();
}

// Starts a chain of delayed steps: AssistCall, AssistGeneral, AssistName, DoAssistEnd. Without a
// picture of the assist general, the actor just waits for half a second after `delay` and ends its
// move.
void BattleActor::Assist(float delay, int skillId)
{
    ENGINE_ASSERT(assist_cardid >= 0, "This actor has no assist.");
    log("BattleActor::Assist---assist_cardid = [%d]", assist_cardid);
    m_state = kBusy;
    m_assistSkillId = skillId;
    playRescueFlash();
    if (assistPicture(assist_cardid).empty())
        return after(delay + 0.5f, &BattleActor::DoAssistEnd);
    m_body->runAction(Sequence::create(steps({ { delay }, { 0.1f, { 0, -5 }, kEasesOut } }), tremble(3, 0.1f, 5),
        steps({ { 0.1f, { 0, 5 }, kEasesOut } })));
    after(delay + 0.8f, &BattleActor::AssistCall);
}

void BattleActor::AssistCall()
{
    // The boon runs beside the main chain. Its end hides it and empties the gauge, but doesn't end
    // the move. If it's already visible, it isn't started twice.
    if (m_rescueBoon && !m_rescueBoon->isVisible())
        after(reveal(m_rescueBoon), &BattleActor::DoAssistBoonEnd);
    reveal(m_assistCallEffect);
    auto* hop = steps({ { 0.1f, { 0, 5 }, kEasesOut } });
    m_body->runAction(Sequence::create(hop, hop->reverse()));
    AudioManager::Instance()->PlayEffect("yuanhujineng");
    after(0.4f, &BattleActor::AssistGeneral);
}

// Makes the gauge look empty. `m_rescue` keeps its value until the battle's record changes it.
void BattleActor::DoAssistBoonEnd()
{
    conceal(m_rescueBoon);
    // The gauge is emptied only together with a visible flash. Hiding the flash also stops its
    // loop, although `m_rescue` may still be 100.
    if (!m_rescueFlash || !m_rescueFlash->isVisible())
        return;
    conceal(m_rescueFlash);
    m_ptBar->setPercent(0);
}

void BattleActor::AssistGeneral()
{
    conceal(m_assistCallEffect);
    // A panel that is missing or still visible can't present the general, so the chain is cut
    // short and the move ends normally.
    if (!m_assistPanel || m_assistPanel->isVisible())
        return DoAssistEnd();
    m_assistPanel->setSprite("assist_general", assistPicture(assist_cardid));
    // The raised picture is placed 60 units higher than the others, at 114 instead of 54.
    m_assistPanel->setChildPos("assist_general", { 99, assist_cardid == kAssistDrawnLow ? 114.0f : 54.0f });
    // The name appears when the panel's timeline has ended, or at once if the timeline can't be
    // played.
    after(reveal(m_assistPanel), &BattleActor::AssistName);
}

void BattleActor::AssistName()
{
    const auto* skill = SkillManager::Instance()->getSkillInfoById(m_assistSkillId);
    // An unknown skill gives an empty name, and the sequence continues with an empty label.
    const std::string name = skill ? skill->name() : "";
    log("BattleActor::showAssistName() = %s", name);
    writeSkillName(m_assistBubble, name);
    reveal(m_assistBubble);
    after(0.5f, &BattleActor::DoAssistEnd);
}

void BattleActor::DoAssistEnd()
{
    conceal(m_assistPanel);
    conceal(m_assistBubble);
    DoEnd();
}

// All parts share one timetable of 1.1 seconds. The title is visible from 0.3 to 0.8 seconds,
// while the body is raised. Anyone who changes a duration must adjust the three delays at the end
// too.
void BattleActor::SmallSkill(const std::string& name)
{
    log("BattleActor::SmallSkill = %s", name);
    m_state = kBusy;
    writeSkillName(m_skillBubble, name.empty() ? "no name skill" : name);
    playVoice();
    // The heights add up to -5 + 25 - 25 + 5 = 0, so the body returns to its place. The times add
    // up to 0.1 + 0.2 + 0.5 + 0.2 + 0.1 = 1.1 seconds.
    m_bodyNode->runAction(steps({
        { 0.1f, { 0, -5 }, kEasesOut },
        { 0.2f, { 0, 25 }, kEasesOut },
        { 0.5f },
        { 0.2f, { 0, -25 }, kEasesOut },
        { 0.1f, { 0, 5 }, kEasesOut },
    }));
    auto bob = [](float by) {
        auto* there = steps({ { 0.1f, { 0, by }, kEasesOut } });
        return Sequence::create(there, there->reverse());
    };
    // The bottom dips as the body crouches and bobs up as it lands. This takes 0.2 + 0.7 + 0.2 =
    // 1.1 seconds, like the body's movement.
    m_bottomNode->runAction(Sequence::create(bob(-5), Staging::after(0.7f, bob(5))));
    after(0.3f, &BattleActor::ShowTitle);
    after(0.8f, &BattleActor::CloseTitle);
    after(1.1f, &BattleActor::DoSmallSkillEnd);
}

void BattleActor::ShowTitle()
{
    reveal(m_skillEffect);
    reveal(m_skillBubble);
}

void BattleActor::CloseTitle()
{
    conceal(m_skillEffect);
    conceal(m_skillBubble);
}

// If the actor is still attacking a target, its move isn't ended here, but together with the attack.
void BattleActor::DoSmallSkillEnd()
{
    if (!m_host)
        DoEnd();
}

void BattleActor::playSkillTitle(const std::string& title, const std::string& fontFile)
{
    if (!m_card || title.empty() || fontFile.empty())
        return;
    log("play skill title: %s %s", title, fontFile);
    playTimeline("dajineng_01", &BattleActor::stand);
    // The font and the text must be set before the label's width is measured below.
    m_skillTitle->setFontFile(fontFile);
    m_skillTitle->setString(title);
    if (auto* place = m_card->optionalMember("titlePlace")) {
        const Point overHead = m_position + Point { 0, 310 } * m_cardScale;
        const float width = m_skillTitle->getContentSize().width * m_cardScale;
        // The place is found in the coordinates of `m_position`, then converted to the card's own,
        // which are scaled. With a scale of 0.5, overhead means 155 units up, and 155 / 0.5 gives
        // 310 on the card.
        place->setPosition((titlePlace(overHead, width) - m_position) / m_cardScale);
    }
}

// Doesn't make the actor busy, so the pet's animation doesn't hold up the battle through this
// actor's state. The root becomes visible only when the delay is over.
void BattleActor::runPetAnim(float delay)
{
    m_delayedCalls.after(delay, [this] {
        m_root->setVisible(true);
        playTimeline("cw_jineng");
    });
}

void BattleActor::playVoice() const
{
    BattleMovie::Instance()->PlaySound(Figure::of(m_id).attackSound);
}

void BattleActor::playDieVoice(float delay) const
{
    BattleMovie::Instance()->PlaySound(Figure::of(m_id).deadSound, delay);
}
