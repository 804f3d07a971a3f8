/*
 * Joins names to the BUILD and SOURCE folders, macros that must be string literals to merge with
 * "/".
 */
#include "tests/paths.h"

std::string builtPath(const std::string& name)
{
    return BUILD "/" + name;
}

std::string sourcePath(const std::string& name)
{
    return SOURCE "/" + name;
}

std::string bundlePath()
{
    return builtPath("bundle");
}

std::string textFontPath()
{
    return TEXT_FONT;
}

std::string iconFontPath()
{
    return ICON_FONT;
}
