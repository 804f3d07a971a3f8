#include "GameUI/Login/CreateActorScene.h"

#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "Extensions/ZQEditBox.h"
#include "Framework/CGame.h"
#include "Framework/ZQTipManager.h"
#include "GameUI/Login/LoginManager.h"
#include "GameUI/Login/PlayerName.h"
#include "ModelManager/UserManager.h"
#include "network/commands/DataPacketFactory.h"
#include "network/commands/DataPacketHandler.h"
#include "network/protocol/CharacterMessages.h"

using namespace engine;

namespace {
constexpr float kPortraitScale = 1.4f;
}

CreateActorScene::~CreateActorScene()
{
    log("Release ~CreateActorScene");
}

bool CreateActorScene::init()
{
    if (!Base::init())
        return false;
    removeChildByTag(kMaskLayerTag); // the story's picture stays bright behind this
    if (!loadScene("publish/Login/Scene/create_actor.ccbi"))
        return true;
    bind({ { "boybtn", &CreateActorScene::onClickMale }, { "girlbtn", &CreateActorScene::onClickFemale },
        { "randname", &CreateActorScene::onChangeName } });
    m_name = scene()->member<ZQEditBox>("createInput");
    if (m_name) {
        m_name->setFontSize(30);
        m_name->setFontColor({ 97, 38, 17 });
        m_name->setMaxLength(kNameInputLength);
        m_name->setDelegate(this);
    }
    scene()->with<Node>("confirmbtn", [this](Node& place) {
        m_confirm = ZQCCBNode::create("publish/story/choose_confirm02.ccbi");
        if (!m_confirm)
            return;
        m_confirm->bind(this, { { "createbtn", &CreateActorScene::onCreateActor } });
        place.addChild(m_confirm);
    });
    return true;
}

void CreateActorScene::onEnter()
{
    Base::onEnter();
    CGame::Instance()->setCloseEnable(false);
    DataPacketHandler::Instance()->SetDataReceiveHandler(this);
    m_gender = 1;
    setGender(m_gender);
    showWhetherNamed();
    onChangeName();
}

void CreateActorScene::onExit()
{
    ZQTipManager::Instance()->CloseDialog();
    DataPacketHandler::Instance()->RemoveDataReceiveHandler(this);
    CGame::Instance()->setCloseEnable(true);
    Base::onExit();
}

void CreateActorScene::setGender(int gender)
{
    LoginManager::Instance()->setGender(gender);
    if (!scene())
        return;
    bool male = gender == 1;
    auto show = [this](const char* button, const char* picture) {
        scene()->with<Button>(button, [&](auto& b) { b.setBackgroundFrame(FrameCache::frame(picture)); });
    };
    show("boybtn", male ? "dl_choose_boy_dj.png" : "dl_choose_boy.png");
    show("girlbtn", male ? "dl_choose_girl.png" : "dl_choose_girl_dj.png");
    scene()->with<Sprite>("icon", [&](auto& portrait) {
        portrait.initWithFile(male ? "publish/Card/nanzhujue.png" : "publish/Card/nvzhujue.png");
        portrait.setScale(kPortraitScale);
    });
}

void CreateActorScene::choose(int gender)
{
    if (gender == m_gender)
        return;
    m_gender = gender;
    setGender(gender);
    if (!m_randomNames)
        return;
    if (auto name = UserManager::Instance()->getRandName(gender); !name.empty())
        setCreateName(name);
}

// The name

void CreateActorScene::onChangeName()
{
    m_randomNames = true;
    auto* user = UserManager::Instance();
    if (auto name = user->getRandName(m_gender); !name.empty())
        setCreateName(name);
    else
        user->sendRandNameRequest(m_gender);
}

int CreateActorScene::HandelDataReceive(unsigned command)
{
    if (command != unsigned(CProto::ZQCMD_RANDNAMESC::GetCommandID()))
        return 0;
    if (auto name = UserManager::Instance()->getRandName(m_gender); !name.empty())
        setCreateName(name);
    return 1;
}

void CreateActorScene::setCreateName(const std::string& name)
{
    if (!m_name)
        return;
    m_name->setText(name);
    showWhetherNamed();
}

void CreateActorScene::editBoxReturn(EditBox*)
{
    showWhetherNamed();
}

void CreateActorScene::showWhetherNamed()
{
    if (m_confirm && m_name)
        m_confirm->runAnimationByName(m_name->getText().empty() ? "blank" : "tita");
}

// The character

void CreateActorScene::onCreateActor()
{
    if (!m_name || !isFitName(m_name->getText()))
        return;
    auto name = ZQStringTool::clearRichTag(m_name->getText());
    auto& gender = StringManager::GetString(m_gender == 1 ? 621 : 622);
    ZQTipManager::Instance()->ShowDialog({ .text = StringManager::Format(STR_CONST(620), name, gender),
        .type = kRichText,
        .left = { kTextOk, Callback(this, &CreateActorScene::onSendCreate) },
        .right = { kTextCancel } });
}

void CreateActorScene::onSendCreate()
{
    if (!m_name)
        return;
    if (m_confirm)
        m_confirm->with<Control>("createbtn", [](auto& button) { button.setTouchEnabled(false); });
    DataPacketFactory::Instance()->SendCharactor(m_name->getText(), m_gender, 0);
    ZQTipManager::Instance()->ShowWaitingLayer();
}

void CreateActorScene::onNotifyMsgErr()
{
    if (m_confirm)
        m_confirm->with<Control>("createbtn", [](auto& button) { button.setTouchEnabled(true); });
}
