#pragma once

#include <string>

// The paths of what the build has made, and of its sources.
std::string builtPath(const std::string& name); // "host/host.jar"
std::string sourcePath(const std::string& name);
std::string bundlePath();
std::string textFontPath();
std::string iconFontPath();
