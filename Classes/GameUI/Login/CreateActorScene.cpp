/*
 * Lets a new player pick a gender and a name, then sends both to the server after a confirmation.
 * m_gender decides the pictures, the proposed names and the value sent. A proposed name arrives in
 * one of two ways: at once from proposeName, or later with ZQCMD_RANDNAME, which the listener set
 * up in init handles. Changes of name or gender end in refresh, which redraws the screen from
 * m_gender and the input field.
 */
#include "GameUI/Login/CreateActorScene.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "Extensions/ZQEditBox.h"
#include "Framework/CGame.h"
#include "GameUI/Login/PlayerName.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/SessionRequests.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

CreateActorScene::~CreateActorScene()
{
    log("Release ~CreateActorScene");
}

bool CreateActorScene::init()
{
    loadScene("publish/Login/Scene/create_actor.ccbi");
    removeChildByTag(kMaskLayerTag); // the mask would darken the story's picture behind this screen
    bind({ { "boybtn", [this] { choose(kMale); } }, { "girlbtn", [this] { choose(kFemale); } },
        { "randname", &CreateActorScene::randomName } });
    bindInput("createInput", kNameInputLength, &Screen::refresh);
    // Must be set before the first refresh, which uses m_confirm without a null check. Entering
    // the screen already leads there, through randomName and setCreateName.
    m_confirm = &place(
        "confirmbtn", "publish/story/choose_confirm02.ccbi", { { "createbtn", &CreateActorScene::onCreateActor } });
    listen({ ZQCMD_RANDNAME }, [this] {
        if (typedName() == m_textBefore)
            setCreateName(UserManager::Instance()->getRandName(m_gender));
    });
    return true;
}

void CreateActorScene::onEnter()
{
    Screen::onEnter();
    CGame::Instance()->setCloseEnable(false);
    // Passes on the default gender too, because choose returns early when the player taps the
    // gender that is already selected.
    LoginManager::Instance()->setGender(m_gender);
    randomName();
}

void CreateActorScene::onExit()
{
    CGame::Instance()->setCloseEnable(true);
    Screen::onExit();
}

void CreateActorScene::refresh()
{
    bool male = m_gender == kMale;
    node<Button>("boybtn").setBackgroundFrame(FrameCache::frame(male ? "dl_choose_boy_dj.png" : "dl_choose_boy.png"));
    node<Button>("girlbtn").setBackgroundFrame(
        FrameCache::frame(male ? "dl_choose_girl.png" : "dl_choose_girl_dj.png"));
    scene()->setSprite("icon", male ? "publish/Card/nanzhujue.png" : "publish/Card/nvzhujue.png");
    m_confirm->runAnimationByName(typedName().empty() ? "blank" : "tita");
}

void CreateActorScene::choose(Gender gender)
{
    // Stores the new gender and compares the old one in a single step. A tap on the selected
    // gender thus keeps the name that the player has typed.
    if (gender == std::exchange(m_gender, gender))
        return;
    LoginManager::Instance()->setGender(gender);
    setCreateName(UserManager::Instance()->getRandName(gender));
}

void CreateActorScene::randomName()
{
    // Taken before the proposal is put in. If proposeName gives a different name at once, the
    // field no longer matches m_textBefore, and a later reply can't overwrite it. If it gives an
    // empty string, the field stays as it was and the reply may fill it.
    m_textBefore = typedName();
    setCreateName(proposeName(m_gender));
}

void CreateActorScene::setCreateName(const std::string& name)
{
    if (!name.empty())
        node<ZQEditBox>("createInput").setText(name);
    // Runs for an empty name too, since choose relies on it to switch the pictures to the new
    // gender.
    refresh();
}

const std::string& CreateActorScene::typedName() const
{
    return node<ZQEditBox>("createInput").getText();
}

void CreateActorScene::onCreateActor()
{
    if (!isFitName(typedName()))
        return;
    auto& gender = StringManager::GetString(m_gender == kMale ? kTextHero : kTextHeroine);
    // Copies the name, because the server may propose another one while the dialog is open.
    auto create = [this, name = typedName()] { onSendCreate(name); };
    // The dialog interprets rich text, so tags in the typed name are removed for display. The
    // request still carries the name as typed.
    confirm(StringManager::Format(kTextIsThatYou, ZQStringTool::clearRichTag(typedName()), gender), create, kRichText);
}

void CreateActorScene::onSendCreate(const std::string& name)
{
    // Blocks a second tap from sending another request. onNotifyMsgErr makes the button work
    // again.
    allowCreating(false);
    DataPacketFactory::SendCharactor(name, m_gender, 0);
    ZQTipManager::Instance()->ShowWaitingLayer();
}

void CreateActorScene::allowCreating(bool allow)
{
    m_confirm->with<Control>("createbtn", [=](Control& button) { button.setTouchEnabled(allow); });
}
