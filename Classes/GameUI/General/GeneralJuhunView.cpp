/*
 * Presents a won general in timed steps. The scene's animation starts with the screen, the card
 * follows after a second, and the end of the animation brings the attributes, the buttons, a
 * message and a speech bubble. The general's id is copied at the start, while the message is read
 * from the GeneralManager at the end, before onExit() resets both there.
 */
#include "GameUI/General/GeneralJuhunView.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Placeholders.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"

using namespace engine;

bool GeneralJuhunView::init()
{
    if (!loadScene("publish/Common/UI/junhun_01.ccbi"))
        return false;
    m_generalId = GeneralManager::Instance()->getGeneralJuhunID();
    m_bubble = fillPlaceholder(*scene(), "postip", PopGeneralDialog::create());
    scene()->setAnimationCompletedCallback(Callback(this, &GeneralJuhunView::onAnimationCompleted));
    // The delay of one second lets the scene's own animation begin before the card appears.
    scheduleOnce(&GeneralJuhunView::showCard, 1);
    return true;
}

void GeneralJuhunView::onExit()
{
    Screen::onExit();
    // Resets the manager to no general and no message, so that nothing of this presentation is
    // left for the next one.
    GeneralManager::Instance()->setGeneralJuhunData(-1, "");
}

void GeneralJuhunView::showCard(float)
{
    // The placeholder stays empty if no card could be made, and there is then nothing to animate.
    if (auto* card = fillPlaceholder(*scene(), "pos_general", GeneralCard::createWon(m_generalId)))
        card->runAnimationByName("mov");
}

void GeneralJuhunView::onAnimationCompleted(ZQCCBNode*, const std::string&)
{
    AudioManager::Instance()->PlayEffect("jhqhyxchengg");
    if (auto* panel =
            fillPlaceholder(*scene(), "attpanelnode", ZQCCBNode::create("publish/Common/UI/juhun_main.ccbi"))) {
        showAttributes(*panel);
        offer(*panel, "btnNode1", kTextViewGeneral, &GeneralJuhunView::onViewGeneral, ButtonLook::Gold);
        offer(*panel, "btnNode2", kTextBack, &GeneralJuhunView::onClose, ButtonLook::Slate);
    }
    tip(GeneralManager::Instance()->getGeneralJuhunMsg());
    if (m_bubble) {
        m_bubble->setType(PopGeneralDialog::kChatter);
        m_bubble->showDialog(m_generalId);
    }
}

void GeneralJuhunView::showAttributes(ZQCCBNode& panel) const
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(m_generalId);
    if (!info)
        return;
    if (!info->speech_sound().empty())
        AudioManager::Instance()->PlayEffect(info->speech_sound());
    // The words must be in the order of attr_basic. Values missing at the end show as 0: with
    // three entries, "ling" and "su" get 0.
    for (int i = 0; auto* word : { "ti", "gong", "fang", "ling", "su" }) {
        panel.setLableTTF(format("juhunatt_%s", word), i < info->attr_basic_size() ? info->attr_basic(i) : 0);
        ++i;
    }
}

void GeneralJuhunView::offer(
    ZQCCBNode& panel, const char* holder, STR_CONST caption, const Handler::OnPress& action, ButtonLook look)
{
    auto& button = fileInPlaceholder(panel, holder, kWideButton.path);
    button.bind(this, { { kWideButton.button, action } });
    setLook(button, kWideButton, look);
    setCaption(button, kWideButton, caption);
}

void GeneralJuhunView::onViewGeneral()
{
    GeneralManager::Instance()->setGeneralDetailData(m_generalId);
    GeneralManager::Instance()->showGeneralOriginDetailView();
}

void GeneralJuhunView::onClose()
{
    close();
    // Makes the list of generals show its souls tab when the player is back there.
    GeneralManager::Instance()->setGenerallistTabType(kDetailOfSoul);
}
