/*
 * Lets the player pick the receiver of the mail that is being written. The choice is copied from
 * the open MailSendPanel in init, changed by a tap on a row, and handed back in onExit. As the way
 * back is onExit, it works the same whether the player chose a friend or just closed the list.
 */
#include "GameUI/mail/FriendDropList.h"

#include "Base/TextIds.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Backdrop.h"
#include "GameUI/mail/MailSendPanel.h"
#include "ModelManager/people/FriendManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

bool FriendDropList::init()
{
    if (!loadScene("publish/Common/UI/mail_xiala.ccbi"))
        return false;
    withView<MailSendPanel>(kMailSendView, [this](auto& letter) {
        m_receiver = letter.getReceiver();
        m_chosen = letter.getLastIdx();
    });
    closeOnTouchBeside(*this, kTouchDown);
    showList<SceneCell>("namelist",
        { .file = "publish/Common/UI/mail_name.ccbi",
            .cellSize = { 300, 49 },
            .count = [] { return FriendManager::Instance()->GetFriendInfoCount(); },
            .fill = [this](SceneCell& row, int index) { showName(row, index); },
            .ifEmpty = &node("empty") });
    listen({ ZQCMD_CSC_FRIENDINFO_LIST }, [this] { reloadList("namelist"); });
    return true;
}

void FriendDropList::onEnter()
{
    Screen::onEnter();
    onUpdateReceiver(m_chosen);
}

void FriendDropList::onExit()
{
    Screen::onExit();
    withView<MailSendPanel>(kMailSendView, [this](auto& letter) {
        // MailSendPanel::onDrop switched the input off when it opened this list.
        letter.setInputEnable(true);
        letter.onUpdateReceiver(m_receiver, m_chosen);
    });
}

void FriendDropList::showName(SceneCell& row, int index)
{
    constexpr float kNameWidth = 250;
    auto* player = FriendManager::Instance()->getFriendInfoByIndex(index);
    // Set for both outcomes, so that a row hidden for lack of a friend appears again when it is
    // filled with one.
    row.scene()->setVisible(player);
    if (!player)
        return;
    const uint64_t guid = player->guid;
    showUntrustedLine(*row.scene(), "name", FriendManager::Instance()->trimCheckGetFriendNickName(guid), kNameWidth);
    row.scene()->setChildVisible("chosen", guid == m_receiver);
    // Keeps the guid and not the pointer, because the friend list can change before the tap.
    row.bind("btn", [this, guid, index] {
        // Both values must be set before close, since onExit passes them on.
        m_receiver = guid;
        m_chosen = index;
        close();
    });
}

void FriendDropList::onUpdateReceiver(int index)
{
    m_chosen = index;
    node<ZQTableView>("namelist").selectCellByIndex(index, false);
    // The name depends on m_receiver alone; the index only marks the row. Without a name, the
    // prompt to choose a friend is shown.
    const auto name = FriendManager::Instance()->checkGetFriendNickName(m_receiver);
    showUntrustedLine(
        *scene(), "receiver", name.empty() ? StringManager::GetString(kTextChooseFriend) : name, kReceiverWidth);
}
