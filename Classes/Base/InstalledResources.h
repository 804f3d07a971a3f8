#pragma once

// The resources that the client has downloaded into its workspace, as opposed to those that came with the application.
namespace InstalledResources {
inline constexpr const char* kClientVersion = "1.1.23";
inline constexpr int kBuiltInVersion = 193; // version of the resources that came with this client

int Version(); // kBuiltInVersion without downloaded ones

// Whether a full set for this very client is complete, with everything that was installed since. Otherwise it must be
// deleted before an update: it may be another client's, or only partly restored from a backup.
bool AreWhole();
// Both return false when the disk has no room to record that they're done.
bool DeleteAll();
bool Finish(); // the last step of each installation
}
