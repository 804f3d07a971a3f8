/*
 * Holds the ids and the fixture that the tests of items and equipment share. The fixture logs in a
 * player with an empty bag, hands server messages to the game and turns entries into grid numbers.
 * A test usually opens its screens, calls sync() or tell(), and then compares the result of
 * gridsOf() or sorted().
 */
#pragma once

#include "Framework/ViewIds.h"
#include "Model/inventory.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/things/InventoryManager.h"
#include "tests/command/server.h"
#include "tests/managers/device.h"
#include "tests/things/syncs.h"

// Items and equipment in the bundle's tables.
constexpr int kApple = 4431001, kRoll = 4431002, kChest = 4430011, kWhetstone = 4411001, kHatPin = 4412001;
constexpr int kVioletSpar = 4415001, kAmberSpar = 4415002;
// Fragments of quality 4; ten of them make a piece of equipment.
constexpr int kHammerPiece = 4420040, kRocketPiece = 4420041, kNestPiece = 4420140;
constexpr int kPolePiece = 4420050; // fragments of quality 5; 20 of them make a piece of equipment
constexpr int kSwitch = 1000010, kPin = 1000011, kHammer = 1000040, kPole = 1000050, kStrawHat = 1000110;
// The tables have no row for this id, so it shows how lists treat things they can't describe.
constexpr int kUnknown = 77;

using Ids = std::vector<int>;

// A player of level 10 who has just logged in and owns nothing.
class ThingTest : public CommandTest, protected Device {
protected:
    ThingTest() { logIn(); }
    // The registry outlives the test, so a screen that a test has put there for the bag is
    // replaced by the plain one.
    ~ThingTest() override { ViewRegistry::add(kBagView, TestView::create); }

    void logIn()
    {
        // Releasing first makes InitData() load the tables again, which is how a file stored by
        // download() comes into use. The level is set last so that the reset can't undo it.
        game->ReleaseData();
        game->InitData();
        Character::Instance()->setLevel(10);
    }
    void tell(CProto::PackBody&& message)
    {
        hear(message);
        // The tick lets the game handle the message before tell() returns, so callers can check
        // the result at once.
        tick();
    }
    // Takes a plain function pointer, so the lambda can't capture anything. The message type has
    // to be named in the call, because it can't be deduced from a lambda.
    template <class Body>
    void tell(void (*set)(Body&))
    {
        Body message;
        set(message);
        tell(std::move(message));
    }
    void sync(const std::vector<Grid>& items, const std::vector<Grid>& equips = {})
    {
        tell(std::move(*bagSync(items, equips)));
    }
    template <class View>
    View* open(unsigned id)
    {
        // The class must be registered before the popup is shown, since the registry decides what
        // is created for the id.
        ViewRegistry::add(id, View::create);
        return engine::as<View>(game->ShowPopup(id));
    }

    static Ids gridsOf(const InventoryManager::Entries& entries)
    {
        Ids grids;
        // A missing entry becomes -1 instead of being dropped, so the positions of the others
        // still match.
        for (auto* entry : entries)
            grids.push_back(entry ? int(entry->gridid()) : -1);
        return grids;
    }
    Ids sorted() const
    {
        InventoryManager::Entries rows;
        // Goes by the list's own row count, so rows whose grid has since been emptied are included
        // as -1.
        for (int row = 0; row < bag->getsortItemCount(); ++row)
            rows.push_back(bag->getsortedItem(row));
        return gridsOf(rows);
    }

    InventoryManager* bag = InventoryManager::Instance();
};
