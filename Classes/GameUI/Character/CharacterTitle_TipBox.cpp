/*
 * Announces a new title with its picture, description and bonuses. init takes the title's id from
 * the TitleManager and settles whether the box waits for the player. If it does, buttons are
 * shown: wear sends the request, and onHeadline shows the server's message that follows it. If it
 * doesn't, onEnter starts a timer and the box closes once it has been visible for long enough.
 */
#include "GameUI/Character/CharacterTitle_TipBox.h"

#include "Base/TextIds.h"
#include "engine/base/format.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/Character/TitleBonus.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/title.dynamic.pb.h"
#include "Model/title.pb.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/TitleManager.h"
#include "network/protocol/ServerCommand.h"
#include "network/protocol/TitleMessages.h"

using namespace engine;

static constexpr float kShownSeconds = 2; // if the player doesn't have to answer, the box closes after this time

// Builds one line of markup. The heading is part of the first bonus, and the two spaces after its
// value separate it from the second. A title without bonuses gives an empty line, for which
// showTitle shows "noAtt_default".
static std::string bonusLineOf(const title::titleinfo& title)
{
    std::string line;
    if (auto bonus = TitleBonus::first(title))
        line += format("<S><C>0xFFFFFFFF</C>%s%s</S><S><C>0xFFFFF000</C>%s  </S>",
            StringManager::GetString(kTextTitleBonus), bonus->attribute, bonus->value);
    if (auto bonus = TitleBonus::second(title))
        line += format("<S><C>0xFFFFFFFF</C>%s</S><S><C>0xFFFFF000</C>%s</S>", bonus->attribute, bonus->value);
    return line;
}

bool CharacterTitle_TipBox::init()
{
    if (!loadScene("publish/Common/UI/chenghao_jiangli.ccbi"))
        return false;
    auto* titles = TitleManager::Instance();
    m_titleId = titles->getNewGainedTitleID();
    // With a negative id there's no title to ask about, so the box has no buttons and closes by
    // itself.
    m_waitsForPlayer = m_titleId >= 0 && titles->getNewGainedTitleShowType() == 1;
    showTitle();
    scene()->setChildVisible("btnNode", m_waitsForPlayer);
    bind({ { "compareBtn1", &CharacterTitle_TipBox::wear }, { "compareBtn2", &CharacterTitle_TipBox::goOn } });
    listen({ ZQCMD_SC_HIGHLIGHT_TIP }, &CharacterTitle_TipBox::onHeadline);
    assumeDoneOnReconnect(*this, { CProto::ZQCMD_CSC_TITLE_USECS::GetCommandID() }, &Screen::close);
    tellGuideOnEnter();
    return true;
}

void CharacterTitle_TipBox::showTitle()
{
    auto* titles = TitleManager::Instance();
    auto* row = titles->getTitleInfoById(m_titleId);
    if (!row)
        return;
    showThingPicture(*scene(), "titlereward_icon", titles->getTitleIconFullPath(m_titleId));
    scene()->setLableTTF("titlereward_titlename", StringManager::Format(kTextNewTitle, row->name()));
    scene()->fitChildWidth("titlereward_titlename", 500);

    const auto room = scene()->getChildContentSize("titledesc");
    auto* how = fillPlaceholder(*scene(), "titledesc", ZQText::Create(row->getdesc(), int(room.width) - 24, 24, -1));
    // Centres the text by its real width: in a holder 500 wide, a text 400 wide starts at (500 -
    // 400) / 2 = 50.
    how->setPosition((room.width - float(how->GetMaxWidth())) / 2, room.height);

    const auto line = bonusLineOf(*row);
    auto* bonuses = fillPlaceholder(*scene(), "rewardType1", ZQText::Create(line, 640, 24, -1));
    bonuses->setPositionX(-float(bonuses->GetMaxWidth()) / 2);
    scene()->setChildVisible("noAtt_default", line.empty());
}

void CharacterTitle_TipBox::onEnter()
{
    if (!m_waitsForPlayer)
        schedule(&CharacterTitle_TipBox::countShown, 0.1f);
    Screen::onEnter();
}

void CharacterTitle_TipBox::countShown(float seconds)
{
    // Counts only the time in which the player can see this box. Another popup may cover it, such as the one for the
    // next title.
    const bool isSeen = CGame::Instance()->TopView() == this;
    // m_shown keeps its value while the box is covered. After 1.2 seconds in view and any time
    // under another popup, 0.8 seconds remain.
    if (isSeen && (m_shown += seconds) >= kShownSeconds)
        close();
}

void CharacterTitle_TipBox::onExit()
{
    TitleManager::Instance()->clearNewGainedTitleArray();
    Screen::onExit();
}

void CharacterTitle_TipBox::wear()
{
    auto* titles = TitleManager::Instance();
    auto* title = titles->getTitleDataById(m_titleId);
    if (!title) // the list of titles hasn't arrived yet
        return;
    DataPacketFactory::SendUseTitle(1, title->index());
    titles->clearNewGainedTitleArray();
    m_useRequested = true;
}

void CharacterTitle_TipBox::onHeadline()
{
    // Takes back the flag, so one request lets through one message. Headlines that come without a
    // request are ignored here.
    if (std::exchange(m_useRequested, false))
        ZQTipManager::Instance()->ShowHighlightTip(this);
}

// Closes this box and opens the one for the next title in the queue. All other ways to close the box clear the queue.
void CharacterTitle_TipBox::goOn()
{
    auto* titles = TitleManager::Instance();
    const bool more = titles->getNewGainedTitleNum() > 0;
    titles->popNewGainedTitle();
    close();
    if (more)
        CGame::Instance()->ShowPopup(kNewTitleView);
    ZQTipManager::Instance()->ResetEffectCallbackView();
}
