/*
 * Lets the player type a new name or draw a random one, and sends it to the server. Both ways
 * write the field through setName, which also keeps the OK button disabled while the name is
 * empty. If no random name is in stock, proposeName requests some, and the listener that init sets
 * up fills the field when they arrive.
 */
#include "GameUI/Login/ReNameDlg.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "Extensions/ZQEditBox.h"
#include "GameUI/Login/PlayerName.h"
#include "ModelManager/Character.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/ServerCommand.h"

bool ReNameDlg::init()
{
    loadScene("publish/Common/UI/chaxingxi_gaiming.ccbi");
    bind({ { "random", &ReNameDlg::randomName }, { "btn_ok", &ReNameDlg::rename }, { "btn_cancle", &Screen::close },
        { "closebtn", &Screen::close } });
    bindInput("edit", kNameInputLength, &ReNameDlg::onTyped);
    // Listens to both messages, because the new name may arrive after the reply to the renaming.
    listen({ ZQCMD_RENAME, ZQCMD_CSC_USERINFO_SYN }, &Screen::refresh);
    listen({ ZQCMD_RANDNAME }, [this] {
        auto name = UserManager::Instance()->getFirstNewName(Character::Instance()->getSex());
        if (!name.empty() && node<ZQEditBox>("edit").getText() == m_textBefore)
            setName(name);
    });
    // Comes after the listener for ZQCMD_RANDNAME is in place, so that the reply to a request made
    // here is heard.
    randomName();
    return true;
}

void ReNameDlg::refresh()
{
    scene()->setLableTTF("old_name", Character::Instance()->getName());
}

void ReNameDlg::setName(const std::string& name)
{
    node<ZQEditBox>("edit").setText(name);
    scene()->setBtnEnable("btn_ok", !name.empty());
}

void ReNameDlg::randomName()
{
    m_textBefore = node<ZQEditBox>("edit").getText();
    if (auto name = proposeName(Character::Instance()->getSex()); !name.empty())
        setName(name);
}

void ReNameDlg::onTyped(const std::string& text)
{
    auto name = ZQStringTool::clearEmoji(text);
    // Writes the text back without its emoji, so the field shows exactly what rename will read.
    setName(name);
    if (name.empty())
        tip(kTextNameMissing);
}

void ReNameDlg::rename()
{
    auto& name = node<ZQEditBox>("edit").getText();
    if (!isFitName(name))
        return;
    if (name == Character::Instance()->getName())
        tip(kTextSameName);
    else
        DataPacketFactory::SendReName(name);
}
