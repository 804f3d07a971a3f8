#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"
#include "Framework/ZQTipManager.h"
#include "Framework/ZQView.h"

// The base of every screen and popup. A screen is a scene file, a table of what its members do, the replies that it
// listens to, and one function that shows the managers' state:
//
//     class PetListView : public Screen {
//     public:
//         bool init() override;
//         void refresh() override;
//
//     private:
//         void onRebirth();
//
//         LoadedSheets m_sheets { "publish/pet/pet.plist" }; // frames that the code asks for by their bare names
//         TabStrip m_tabs;
//     };
//
//     bool PetListView::init()
//     {
//         if (!loadScene("publish/pet/pet_list.ccbi"))
//             return false;
//         bind({ { "btn_back", &Screen::close }, { "btn_call", [] { pets()->call(); } } });
//         placeButton("rebirth_node", kWideButton, kTextRebirth, &PetListView::onRebirth, ButtonLook::Red);
//         m_tabs.setUp(*this, { { "first_tab", kTextPets }, { "second_tab", kTextPetSouls } }, &Screen::refresh);
//         showList<PetCell>("list", { ... });
//         listenDebounced({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_PET_LIST }, &Screen::refresh);
//         tellGuideOnEnter({ "list" });
//         return true;
//     }
//
//     void PetListView::refresh()
//     {
//         scene()->setLableTTF("count", pets()->count());
//         reloadList("list");
//     }
//
//     void PetListView::onRebirth()
//     {
//         confirm(kTextReallyStartPetOver, [id = pets()->chosenId()] { pets()->startOver(id); });
//     }
//
// `ViewRegistry::add<PetListView>(kPetsView)` gives it its number. All of this ends by itself when the screen closes,
// so few screens need an `onEnter` or `onExit`. SceneOwner.h has the other functions, and the rows of lists.
class Screen : public SceneOwner<ZQView> {
public:
    bool loadScene(const std::string& path); // a file that is smaller than the screen is centred

    void close(); // a popup closes; a main view goes back to the home screen

    // Shows a dialog that closes with this screen, so that its actions can rely on the screen. A button that destroys
    // something should get the red look.
    void ask(const Dialog& dialog);
    void confirm(const DisplayText& question, const UiAction<>& ok, DIALOG_TEXT_TYPE type = kPlainText); // OK or Cancel

    // Notifies the guide that this screen is shown: now, or each time that it enters. While the guide then points at
    // something, the named lists can't be scrolled away from under its pointer.
    void tellGuide();
    void tellGuideOnEnter(std::initializer_list<const char*> listsToHold = {});
    void holdForGuide(std::initializer_list<const char*> lists); // the same, without notifying the guide

    void onEnter() override; // starts listening, calls `refresh`, then notifies the guide
    void onExit() override;

private:
    void holdListsForGuide(float);

    engine::WeakRef<engine::Node> m_dialog;
    std::vector<std::string> m_guidedLists;
    bool m_guided = false;
};
