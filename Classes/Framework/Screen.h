#pragma once

#include "Extensions/ZQPlistManager.h"
#include "Framework/SceneOwner.h"
#include "Framework/ZQTipManager.h"
#include "Framework/ZQView.h"

// The base of every screen and popup. A screen consists of a scene file, a table of what its buttons do, the server's
// messages that refresh it, and one function that shows the managers' state:
//
//     class PetListView : public Screen {
//     public:
//         bool init() override;
//         void refresh() override;
//
//     private:
//         void onRebirth();
//
//         LoadedSheets m_sheets { "publish/pet/pet.plist" }; // pictures that the code names without their sheet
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
// `ViewRegistry::add<PetListView>(kPetsView)` registers the screen. Actions, listeners and dialogs are removed when the
// screen closes, so few screens need an `onEnter` or `onExit`. SceneOwner.h has more functions for screens. It also has
// the base class of list rows.
class Screen : public SceneOwner<ZQView> {
public:
    bool loadScene(const std::string& path); // centres a file that is smaller than the screen

    void close(); // closes a popup; from a main view, goes back to the home screen

    // Shows a dialog that closes with this screen, so its actions may use the screen. Buttons for destructive actions
    // should be red.
    void ask(const Dialog& dialog);
    // Asks a question with the buttons "OK" and "Cancel". `ok` is called if the player agrees.
    void confirm(const DisplayText& question, const UiAction<>& ok, DIALOG_TEXT_TYPE type = kPlainText);

    // The guide leads new players through the game. `tellGuide` notifies the guide that this screen is open. After
    // `tellGuideOnEnter`, the guide is notified each time that the screen appears. While the guide is shown, the player
    // can't scroll the named lists, so that whatever the guide points at stays in place.
    void tellGuide();
    void tellGuideOnEnter(std::initializer_list<const char*> listsToHold = {});
    void holdForGuide(std::initializer_list<const char*> lists); // these lists can't scroll while the guide is shown

    void onEnter() override; // starts listening, calls `refresh`, then notifies the guide
    void onExit() override;

private:
    void holdListsForGuide(float);

    engine::WeakRef<engine::Node> m_dialog;
    std::vector<std::string> m_guidedLists;
    bool m_guided = false;
};
