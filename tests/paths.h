#pragma once

#include <string>

// The paths of the build's results and of the source files.
std::string builtPath(const std::string& name); // `name` is relative to the build folder, such as "host/host.jar"
std::string sourcePath(const std::string& name);
std::string bundlePath();
std::string textFontPath();
std::string iconFontPath();
