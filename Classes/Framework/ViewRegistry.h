#pragma once

#include "engine/base/object.h"

#include <functional>
#include <vector>

class ZQView;

// Creates screens by their ids. Each feature has a function, listed in features.def, that registers the feature's
// screens:
//
//     void addPetFeature()
//     {
//         ViewRegistry::add<PetListView>(kPetsView);
//         ViewRegistry::add<PetUpgradeView>(kPetUpgradeView);
//     }
//
// Only ZQScene creates screens. All other code opens them through CGame.
namespace ViewRegistry {
void add(unsigned viewId, std::function<ZQView*()> create); // replaces an earlier entry
template <class View>
void add(unsigned viewId)
{
    add(viewId, [] { return engine::make<View>(); });
}

std::vector<unsigned> all();
bool has(unsigned viewId); // if there's no such screen, also reports this in the log

// Creates a screen, starts its music, and moves it to its position on this device, with pictures for the bands around
// it. Returns null if there's no such screen or its scene file is missing.
ZQView* CreateView(unsigned viewId);

// Sets a function that is called after each screen's `init`. Only tests use it.
void setAfterInit(std::function<void()> function);

// On devices whose screen is larger than the game's, adds pictures that fill the bands around the game's picture.
void addBorder(engine::Node& parent);
}
