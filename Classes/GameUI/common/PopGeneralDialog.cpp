/*
 * Lets a general say one line in a bubble that fades in, waits and fades out. showDialog remembers
 * the speaker, asks linesToSay for candidates, picks one at random, fits the font and background
 * to it, and starts the fade-in and a timer. The timer or hideDialog starts the fade-out, and the
 * end of that animation hides the node. If the bubble's file can't be loaded, init still succeeds,
 * m_bubble stays null and showDialog returns before it changes anything.
 */
#include "GameUI/common/PopGeneralDialog.h"

#include "Base/ZQStringTool.h"
#include "engine/action/actions.h"
#include "engine/base/random.h"
#include "engine/draw/nine_slice.h"
#include "Extensions/LabelFit.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/generals/GeneralManager.h"

#include <algorithm>

#include <cmath>

using namespace engine;

// Id of the general whose lines are used for generals without lines of their own.
static constexpr int kFallbackSpeaker = 10;
static constexpr float kSpeechFontSize = 20;

bool PopGeneralDialog::init()
{
    setVisible(false);
    m_bubble = ZQCCBNode::create("publish/Common/UI/talk.ccbi");
    if (!m_bubble)
        return true;
    m_bubble->setPosition(80, 0);
    m_bubble->with<Label>("talkstring", [](Label& label) { label.setDimensions({ 220, 80 }); });
    m_bubble->setAnimationCompletedCallback(Callback(this, &PopGeneralDialog::onAnimationCompleted));
    addChild(m_bubble);
    return true;
}

void PopGeneralDialog::showDialog(int generalId)
{
    auto* label = m_bubble ? m_bubble->member<Label>("talkstring") : nullptr;
    if (!label)
        return;
    // The new id is stored before any check, because linesToSay and checkLimit read it from
    // m_generalId. kSameText is stored too: after general 7 and then kSameText, general 7 counts
    // as a new speaker.
    if (std::exchange(m_generalId, generalId) == generalId)
        return setVisible(false);
    if (generalId != kSameText) {
        if (!GeneralManager::Instance()->getGeneralInfoByID(generalId))
            return;
        auto lines = linesToSay();
        if (lines.empty())
            return setVisible(false);
        // Starts from the full size again, since shrinkToFit may have reduced it for an earlier
        // line.
        label->setFontSize(kSpeechFontSize);
        // The cast to an unsigned type keeps the index from being negative.
        label->setString(lines[size_t(Random::next()) % lines.size()]->content());
        shrinkToFit(*label);
    }
    fitBackground();
    setVisible(true);
    m_shown = true;
    m_bubble->runAnimationByName("fadein");
    // Stops the timer of an earlier line. If one general speaks at 0 s and another at 2 s, the old
    // timer would otherwise end the second line after half a second.
    stopAllActions();
    runAction(Sequence::create(Delay::create(2.5f), Call::create(Callback(this, &PopGeneralDialog::onTimeOver))));
}

std::vector<const PopGeneralDialog::Line*> PopGeneralDialog::linesToSay() const
{
    auto* generals = GeneralManager::Instance();
    std::vector<const Line*> lines;
    auto* own = generals->getDialogArrayByID(m_generalId);
    // Lent lines are all candidates, whatever their type and limits.
    if (!own) {
        if (auto* lent = generals->getDialogArrayByID(kFallbackSpeaker))
            for (auto& line : lent->dialogs())
                lines.push_back(&line);
        return lines;
    }
    const bool chatter = m_nType == 0 || m_nType == 1;
    for (auto& line : own->dialogs()) {
        if (chatter ? line.type() != kChatter : line.type() != kProgress || !checkLimit(line))
            continue;
        // The lines kept so far have equal demands, so comparing with the last one is enough. If
        // the player meets the stages 10101, 10203, 10102 and 10203 at equal levels, the second
        // and fourth lines remain.
        int order = chatter || lines.empty() ? 0 : isDialogThan(line, *lines.back());
        if (order > 0)
            lines.clear();
        if (order >= 0)
            lines.push_back(&line);
    }
    return lines;
}

bool PopGeneralDialog::checkLimit(const Line& line) const
{
    if (int level = int(line.limit_general_level())) {
        auto* own = GeneralManager::Instance()->getGeneralDataByID(m_generalId);
        if (!own || int(own->level()) < level)
            return false;
    }
    int stage = int(line.limit_pve_stage()); // digits CCMMSS for chapter, map and stage, which all count from 1
    // 10203 is chapter 1, map 2, stage 3 and is passed on as 0, 1, 2. A value of 0 means no
    // requirement.
    return stage == 0
        || PveManager::Instance()->getStageFinished(stage / 10000 - 1, stage % 10000 / 100 - 1, stage % 100 - 1);
}

int PopGeneralDialog::isDialogThan(const Line& a, const Line& b)
{
    // Pairs compare the stage first and the level only on a tie, so stage 10203 with level 1
    // outranks stage 10102 with level 50.
    auto demands = [](const Line& line) { return std::pair(line.limit_pve_stage(), line.limit_general_level()); };
    return demands(a) > demands(b) ? 1 : demands(a) < demands(b) ? -1 : 0;
}

void PopGeneralDialog::fitBackground()
{
    auto& label = *m_bubble->member<Label>("talkstring");
    // At font size 20 and a label width of 220, a length of 3 gives 140, raised to 180; 8 gives
    // 240; 10 gives 280, cut to 270.
    float forLetters = float(ZQStringTool::GetStrLen(label.getString())) * label.getFontSize() + 80;
    float width = std::clamp(std::min(forLetters, label.getDimensions().width + 50), 180.f, 300.f);
    m_bubble->with<NineSlice>("bg", [&](NineSlice& background) {
        background.setPreferredSize({ std::trunc(width), background.getContentSize().height });
    });
}

void PopGeneralDialog::hideDialog()
{
    if (!m_shown || !isVisible())
        return;
    // Cleared before the fade ends, so that a second call meanwhile doesn't restart the animation.
    m_shown = false;
    stopAllActions(); // otherwise the bubble would fade out a second time
    m_bubble->runAnimationByName("fadeout");
}

void PopGeneralDialog::clearGeneralID()
{
    m_generalId = kNobody;
    hideDialog();
}

void PopGeneralDialog::onTimeOver()
{
    m_bubble->runAnimationByName("fadeout");
}

void PopGeneralDialog::onAnimationCompleted(ZQCCBNode*, const std::string& timeline)
{
    // The end of the fade-in must leave the bubble visible.
    if (timeline != "fadeout")
        return;
    m_shown = false;
    setVisible(false);
}
