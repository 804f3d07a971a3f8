#pragma once

// The resources that the client has downloaded into its workspace, as opposed to those that came with the application.
namespace InstalledResources {
inline constexpr const char* kClientVersion = "1.1.23";
inline constexpr int kBuiltInVersion = 193; // version of the resources that came with this client

int Version(); // kBuiltInVersion if no resources were downloaded

// Returns whether all resources for this version of the client are installed and complete. Otherwise they must be
// deleted before an update, since they may belong to another version, or may have been restored only partly from a
// backup.
bool AreComplete();
// As their last step, these two functions write a small file. They return false if the disk has no room for it.
bool DeleteAll();
bool Finish(); // the last step of each installation
}
