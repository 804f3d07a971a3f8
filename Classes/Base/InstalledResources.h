#pragma once

#include <string>

// The resources that the client has downloaded into its workspace, as opposed to those that came with the application.
namespace InstalledResources {
inline constexpr const char* kClientVersion = "1.1.23";
inline constexpr int kBuiltInVersion = 193; // of the resources that came with this client
inline constexpr const char* kFullSet = "b.ver"; // beside the workspace: which client's full set is whole there

int Version(); // kBuiltInVersion without downloaded ones

// Whether a whole full set for this very client is there. Nothing else is built upon: what another client left, or an
// installation that broke off, is deleted first.
bool AreWhole();
// False: no room for the note that it's done. This goes for all three.
bool DeleteAll();
// The last step of each installation, with the version that the packages brought; empty: none. Whatever breaks off
// before it is installed again from its start.
bool FinishFullSet(const std::string& version);
bool FinishUpdate(const std::string& version);
}
