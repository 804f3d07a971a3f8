/*
 * Puts an icon node into a table cell and arranges its name below. The `init` that takes a file
 * must succeed before `icon` or `unhighlight` is called, because both dereference `m_icon`.
 */
#include "GameUI/common/IconCell.h"

#include "engine/text/label.h"
#include "GameUI/common/ZQIconNode.h"

bool IconCell::init(const std::string& file)
{
    m_icon = ZQIconNode::create(file);
    if (!TableCell::init() || !m_icon)
        return false;
    m_icon->setPosition(kSize.width / 2, kSize.height - 56);
    m_icon->setSwallowsTouches(false);
    m_icon->getCCBNode()->with<engine::Label>("nameLabel", [](engine::Label& name) {
        name.setDimensions({ kSize.width - 4, 50 });
        name.setVerticalAlignment(0);
        name.setPositionY(-13);
    });
    addChild(m_icon);
    return true;
}

void IconCell::unhighlight()
{
    m_icon->unHighlight();
}
