#pragma once

#include <string>

// Where tests find what the build has made, and what it was made of.
std::string builtPath(const std::string& name); // "host/host.jar"
std::string sourcePath(const std::string& name);
std::string bundlePath();
std::string textFontPath();
std::string iconFontPath();
