#pragma once

#include "engine/base/object.h"

#include <functional>
#include <vector>

class ZQView;

// Maps numbers to screens. Each feature adds its own in the function that features.def names:
//
//     void addPetFeature()
//     {
//         ViewRegistry::add<PetListView>(kPetsView);
//         ViewRegistry::add<PetUpgradeView>(kPetUpgradeView);
//     }
//
// Only scenes create screens; all other code opens them through CGame.
namespace ViewRegistry {
void add(unsigned viewId, std::function<ZQView*()> create); // a later one replaces the earlier
template <class View>
void add(unsigned viewId)
{
    add(viewId, [] { return engine::make<View>(); });
}

std::vector<unsigned> all();
bool has(unsigned viewId); // false, and a flaw, for a number without a screen

// Creates a screen that is ready for the stage: with its music playing, at its place on this device, and with the
// picture that fills the borders. Null when there's no such screen, or its scene file is missing.
ZQView* CreateView(unsigned viewId);

void addBorder(engine::Node& parent); // adds the pictures that fill the bands around a screen
}
