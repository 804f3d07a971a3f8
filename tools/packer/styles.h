#pragma once

#include "tools/packer/json.h"
#include "tools/packer/look.h"

namespace pack {

// Turns a scene file as people write it into one as the client reads it: without `like`, blanks ("$title"), shares of
// the parent's size ("100%-20") and names of colours. bundle/README.md explains how they are written.
class Styles {
public:
    explicit Styles(Plan& plan); // those of bundle/styles.json and of all files in bundle/styles/
    Json expand(Json scene) const; // every value still knows where it was written

private:
    void expandNode(Json& node, const Json* parent, int depth) const;
    Json styled(const Json& node, int depth, bool isStyle = false) const;
    void resolveColor(const std::string& property, Json& value) const;

    Json m_styles;
    Palette m_palette;
};

}
