#pragma once

// The resources that the client has downloaded into its workspace, as opposed to those that came with the application.
namespace InstalledResources {
inline constexpr const char* kClientVersion = "1.1.23";
inline constexpr int kBuiltInVersion = 193; // of the resources that came with this client

int Version(); // kBuiltInVersion without downloaded ones

// Whether a whole full set for this very client is there, and all that was installed since. Nothing else is built upon:
// what another client left, or only a part came back of, is deleted first.
bool AreWhole();
// False: no room for the note that it's done. This goes for both.
bool DeleteAll();
bool Finish(); // the last step of each installation
}
