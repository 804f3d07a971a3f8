#pragma once

#include "tools/packer/json.h"
#include "tools/packer/look.h"

namespace pack {

// Converts the scene files that people write to those that the client reads. Replaces styles, placeholders such as
// "$title", sizes relative to the parent such as "100%-20", and names of colours by their values. bundle/README.md
// explains how to use these.
class Styles {
public:
    explicit Styles(Plan& plan); // reads bundle/styles.json and all files in bundle/styles/
    Json expand(Json scene) const; // returns the converted scene; its values keep their line numbers for error messages

private:
    void expandNode(Json& node, const Json* parent, int depth) const;
    Json styled(const Json& node, int depth, bool isStyle = false) const;
    void resolveColor(const std::string& property, Json& value) const;

    Json m_styles;
    Palette m_palette;
};

}
