#pragma once

#include "engine/base/object.h"

#include <functional>
#include <vector>

class ZQView;

// Which screen stands behind a number. Each feature adds its own in the function that features.def names:
//
//     void addPetFeature()
//     {
//         ViewRegistry::add<PetListView>(kPetsView);
//         ViewRegistry::add<PetUpgradeView>(kPetUpgradeView);
//     }
//
// Scenes alone create screens; everybody else opens them through CGame.
namespace ViewRegistry {
void add(unsigned viewId, std::function<ZQView*()> create); // a later one replaces the earlier
template <class View>
void add(unsigned viewId)
{
    add(viewId, [] { return engine::make<View>(); });
}

std::vector<unsigned> all();
bool has(unsigned viewId); // false, and a flaw, for a number without a screen

// Prepared for the stage: with its music playing, at its place on this device, and with the picture that fills the
// borders. Null when there's no such screen, or its scene file is missing.
ZQView* CreateView(unsigned viewId);

void addBorder(engine::Node& parent); // pictures for the bands around the 640 x 960 of a screen
}
