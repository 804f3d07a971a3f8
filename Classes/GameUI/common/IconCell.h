#pragma once

#include "engine/ui/table_view.h"

#include <string>

class ZQIconNode;

// An icon in a list. Below it is its name, in up to two lines. The `file` of the ListSpec is the icon's scene file.
class IconCell : public engine::TableCell {
public:
    static constexpr engine::Size kSize { 128, 168 };

    using TableCell::init;
    bool init(const std::string& file);
    ZQIconNode& icon() const { return *m_icon; }
    void unhighlight();

private:
    ZQIconNode* m_icon = nullptr;
};
