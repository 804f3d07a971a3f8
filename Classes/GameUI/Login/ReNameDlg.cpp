#include "GameUI/Login/ReNameDlg.h"

#include "Base/ZQStringTool.h"
#include "Extensions/ZQEditBox.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "GameUI/Login/PlayerName.h"
#include "ModelManager/Character.h"
#include "ModelManager/UserManager.h"
#include "network/commands/DataPacketFactory.h"
#include "network/commands/DataPacketHandler.h"
#include "network/protocol/CharacterMessages.h"
#include "network/protocol/PlayerInfoMessages.h"

using namespace engine;

namespace {
Character* me()
{
    return Character::Instance();
}
}

bool ReNameDlg::init()
{
    if (!Base::init())
        return false;
    if (!loadScene("publish/Common/UI/chaxingxi_gaiming.ccbi"))
        return true;
    auto size = CGame::GetGameSize();
    scene()->setPosition(size.width / 2, size.height / 2);
    m_name = scene()->member<ZQEditBox>("edit");
    if (m_name) {
        m_name->setFontSize(30);
        m_name->setFontColor({ 255, 255, 0 });
        m_name->setMaxLength(kNameInputLength);
        m_name->setDelegate(this);
    }
    bind({ { "random", &ReNameDlg::randomName }, { "btn_ok", &ReNameDlg::rename }, { "btn_cancle", &ReNameDlg::close },
        { "closebtn", &ReNameDlg::close } });
    refreshCurName();
    randomName();
    return true;
}

void ReNameDlg::onEnter()
{
    Base::onEnter();
    DataPacketHandler::Instance()->SetDataReceiveHandler(this);
}

void ReNameDlg::onExit()
{
    DataPacketHandler::Instance()->RemoveDataReceiveHandler(this);
    Base::onExit();
}

void ReNameDlg::setName(const std::string& name)
{
    if (!m_name)
        return;
    m_name->setText(name);
    scene()->setBtnEnable("btn_ok", !name.empty());
}

void ReNameDlg::randomName()
{
    auto* user = UserManager::Instance();
    if (auto name = user->getRandName(me()->getSex()); !name.empty())
        setName(name);
    else
        user->sendRandNameRequest(me()->getSex());
}

void ReNameDlg::refreshCurName()
{
    if (scene())
        scene()->setLableTTF("old_name", me()->getName());
}

int ReNameDlg::HandelDataReceive(unsigned command)
{
    switch (command) {
    case CProto::ZQCMD_RANDNAMESC::GetCommandID():
        if (auto name = UserManager::Instance()->getRandName(me()->getSex()); !name.empty())
            setName(name);
        return 1;
    case CProto::ZQCMD_CSC_USERINFO_SYNSC::GetCommandID(): // brings the new name, maybe after the answer
    case CProto::ZQCMD_RENAMESC::GetCommandID(): refreshCurName(); return 1;
    default: return 0;
    }
}

void ReNameDlg::editBoxReturn(EditBox* box)
{
    setName(ZQStringTool::clearEmoji(box->getText()));
    if (box->getText().empty())
        ZQTipManager::Instance()->ShowCenterTip(STR_CONST(581), 3);
}

void ReNameDlg::rename()
{
    if (!m_name || !isFitName(m_name->getText()))
        return;
    if (m_name->getText() == me()->getName())
        ZQTipManager::Instance()->ShowCenterTip(STR_CONST(582), 3);
    else
        DataPacketFactory::Instance()->SendReName(m_name->getText());
}

void ReNameDlg::close()
{
    CGame::Instance()->ClosePopup(kRenameView);
}
