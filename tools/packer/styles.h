#pragma once

#include "tools/packer/json.h"
#include "tools/packer/look.h"

namespace pack {

// Converts scene files from the form in which people write them to the one that the client reads. This replaces `like`,
// blanks such as "$title", sizes relative to the parent such as "100%-20", and names of colours. bundle/README.md
// explains them.
class Styles {
public:
    explicit Styles(Plan& plan); // reads bundle/styles.json and all files in bundle/styles/
    Json expand(Json scene) const; // keeps the line of each value, for error messages

private:
    void expandNode(Json& node, const Json* parent, int depth) const;
    Json styled(const Json& node, int depth, bool isStyle = false) const;
    void resolveColor(const std::string& property, Json& value) const;

    Json m_styles;
    Palette m_palette;
};

}
