#include "Framework/Screen.h"

#include "Base/GameSize.h"
#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ModalDialog.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQScene.h"
#include "Framework/ZQSceneManager.h"
#include "ModelManager/GuideManager.h"

using namespace engine;

bool Screen::loadScene(const std::string& path)
{
    bool loaded = SceneOwner::loadScene(path);
    scene()->setPosition(kGameMiddle);
    return loaded;
}

void Screen::onEnter()
{
    SceneOwner::onEnter();
    refresh();
    if (m_guided && isRunning())
        tellGuide();
}

void Screen::onExit()
{
    if (auto* tips = ZQTipManager::Instance(); m_dialog.get() == tips->getDialog())
        tips->CloseDialog();
    SceneOwner::onExit();
}

void Screen::close()
{
    if (isPopup())
        ZQSceneManager::Shared()->CurrScene()->closePopup(*this);
    else if (CGame::Instance()->GetViewByID(viewID()) == this)
        CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
}

void Screen::ask(const Dialog& dialog)
{
    auto own = dialog; // a copy whose actions do nothing once this screen is destroyed
    for (auto* button : { &own.left, &own.center, &own.right })
        if (button->action)
            button->action = UiAction<>([action = button->action] { action(); }).on(this);
    auto* tips = ZQTipManager::Instance();
    tips->ShowDialog(own);
    // If an older dialog outlasts the scene, the new dialog doesn't open. Then this screen must not close the older
    // dialog.
    if (auto* open = tips->getDialog(); open && !open->content().outlastsScene)
        m_dialog = open;
}

void Screen::confirm(const DisplayText& question, const UiAction<>& ok, DIALOG_TEXT_TYPE type)
{
    ask({ .text = question, .type = type, .left = { kTextOk, ok.on(this) }, .right = { kTextCancel } });
}

void Screen::tellGuideOnEnter(std::initializer_list<const char*> listsToHold)
{
    m_guided = true;
    m_guidedLists.assign(listsToHold.begin(), listsToHold.end());
}

void Screen::tellGuide()
{
    GuideManager::Instance()->onViewChange(0, viewID());
    if (!m_guidedLists.empty())
        holdListsForGuide(0);
}

void Screen::holdForGuide(std::initializer_list<const char*> lists)
{
    m_guidedLists.assign(lists.begin(), lists.end());
    holdListsForGuide(0);
}

// Calls itself at intervals while the guide is shown, because screens aren't notified when the guide ends.
void Screen::holdListsForGuide(float)
{
    bool held = GuideManager::Instance()->isGuideShow();
    for (auto& name : m_guidedLists)
        scene()->with<ScrollView>(name, [=](ScrollView& list) { list.setScrollEnabled(!held); });
    if (held)
        schedule(&Screen::holdListsForGuide, 0.3f);
    else
        unschedule(&Screen::holdListsForGuide);
}
