/*
 * Records which touches hold which controls in a tree of nodes, and hands those touches to the
 * controls of the rebuilt tree. The constructor walks the tree before the rebuild, and goOn()
 * repeats the same walk afterwards. A control's place in that walk is what links an old control to
 * its successor.
 */
#include "engine/ui/held_press.h"

#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "engine/ui/button.h"

namespace engine {

// `m_before` is filled by look(), which uses `m_part` and `m_controls`, so both must be declared
// before it.
HeldPress::HeldPress(Node* part)
    : m_part(part)
    , m_before(look())
{
    for (size_t i = 0; i < m_controls.size(); ++i)
        if (auto* touch = m_controls[i]->getTouch())
            m_presses.emplace_back(i, touch);
}

bool HeldPress::goOn()
{
    // look() has now put the new controls into `m_controls`. Equal looks include equal counts, so
    // the stored indices stay in range.
    const bool same = look() == m_before;
    if (!same)
        for (auto* control : m_controls)
            control->cancelPress();
    else
        for (auto& [place, touch] : m_presses)
            m_controls[place]->takePress(touch);
    return same;
}

HeldPress::Look HeldPress::look()
{
    Look look;
    m_controls.clear();
    lookAt(m_part, look);
    look.controls = m_controls.size();
    return look;
}

void HeldPress::lookAt(Node* node, Look& look)
{
    // A hidden node also leaves its children out of the comparison.
    if (!node->isVisible())
        return;
    if (auto* label = as<Label>(node))
        look.texts += label->getString() + '\n';
    else if (auto* bitmapLabel = as<BitmapLabel>(node))
        look.texts += bitmapLabel->getString() + '\n';
    else if (auto* sprite = as<Sprite>(node))
        look.pictures.emplace_back(sprite->getTexture(), sprite->getTextureRect().origin);
    else if (auto* control = as<Control>(node)) {
        m_controls.push_back(control);
        auto* button = as<Button>(control);
        if (auto* face = button ? button->getBackground() : nullptr; face && face->getFrame())
            look.pictures.emplace_back(face->getFrame()->getTexture(), face->getFrame()->getRect().origin);
    }
    for (auto& child : node->getChildren())
        lookAt(child, look);
}

}
