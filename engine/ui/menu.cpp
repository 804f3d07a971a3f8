/*
 * Lets one finger at a time pick an entry from a menu. The menu follows a touch that lands on a
 * visible, enabled item and highlights whichever item is under the finger as it slides. On release
 * it runs the handler of the item there, which needn't be the one first touched. Text and picture
 * items take their size from their label or picture, because that size is the area which itemAt()
 * tests.
 */
#include "engine/ui/menu.h"

namespace engine {

MenuItem* MenuItem::create(const Callback<void(Object*)>& handler)
{
    return make<MenuItem>(handler);
}

MenuItem::MenuItem()
{
    setAnchorPoint({ 0.5f, 0.5f });
}

bool MenuItem::init(const Callback<void(Object*)>& handler)
{
    m_handler = handler;
    return true;
}

void MenuItem::activate()
{
    // The handler may remove this item, so the reference keeps it alive until the call returns.
    Ref<MenuItem> keep(this);
    if (m_enabled)
        m_handler(this);
}

TextMenuItem* TextMenuItem::create(
    const std::string& text, const std::string& font, float size, const Callback<void(Object*)>& handler)
{
    return make<TextMenuItem>(text, font, size, handler);
}

bool TextMenuItem::init(
    const std::string& text, const std::string& font, float size, const Callback<void(Object*)>& handler)
{
    m_label = Label::create(text, font, size);
    addChild(m_label);
    layout();
    return MenuItem::init(handler);
}

void TextMenuItem::setText(const std::string& text)
{
    m_label->setString(text);
    layout();
}

void TextMenuItem::setFont(const std::string& font, float size)
{
    m_label->setFont(font, size);
    layout();
}

void TextMenuItem::setColor(Color color)
{
    MenuItem::setColor(color);
    m_label->setColor(color);
}

// The given size replaces the label's size. Passing a zero size makes layout() measure the label
// again.
void TextMenuItem::setContentSize(Size size)
{
    m_ownSize = size;
    layout();
}

void TextMenuItem::setLabelPosition(Point position)
{
    m_labelPosition = position;
    m_hasLabelPosition = true;
    layout();
}

void TextMenuItem::layout()
{
    auto size = m_ownSize == Size() ? m_label->getContentSize() : m_ownSize;
    // Calls the base class, because this class's own setContentSize() would store the size in
    // `m_ownSize` and call layout() again without end. With a size of 200 by 40, the label's
    // default position is (100, 20).
    MenuItem::setContentSize(size);
    m_label->setPosition(m_hasLabelPosition ? m_labelPosition : Point { size.width / 2, size.height / 2 });
}

PictureMenuItem* PictureMenuItem::create(
    SpriteFrame* normal, SpriteFrame* selected, const Callback<void(Object*)>& handler)
{
    return make<PictureMenuItem>(normal, selected, handler);
}

bool PictureMenuItem::init(SpriteFrame* normal, SpriteFrame* selected, const Callback<void(Object*)>& handler)
{
    m_sprite = Sprite::create();
    addChild(m_sprite);
    setFrames(normal, selected);
    return MenuItem::init(handler);
}

void PictureMenuItem::setFrames(SpriteFrame* normal, SpriteFrame* selected)
{
    m_normal = normal;
    m_selectedFrame = selected;
    // Without a normal picture, the former content size stays, and with it the touch area.
    if (normal)
        setContentSize(normal->getOriginalSize());
    auto size = getContentSize();
    m_sprite->setPosition({ size.width / 2, size.height / 2 });
    // Shows the new picture that fits the current state, so frames can be changed during a press.
    setSelected(isSelected());
}

void PictureMenuItem::setSelected(bool selected)
{
    MenuItem::setSelected(selected);
    m_sprite->setFrame(selected && m_selectedFrame ? m_selectedFrame : m_normal);
}

Menu* Menu::create(const std::vector<MenuItem*>& items)
{
    return make<Menu>(items);
}

bool Menu::init(const std::vector<MenuItem*>& items)
{
    if (!Layer::init())
        return false;
    for (auto* item : items)
        addChild(item);
    setTouchEnabled(true);
    return true;
}

MenuItem* Menu::itemAt(Touch* touch) const
{
    if (!hasAllowTouchParents())
        return nullptr;
    // Goes from the last child to the first, so that the front one of two overlapping items gets
    // the touch.
    for (auto child = getChildren().rbegin(); child != getChildren().rend(); ++child)
        if (auto* item = as<MenuItem>(*child);
            item && item->isVisible() && item->isEnabled() && isOn(item, item->getContentSize(), touch->getLocation()))
            return item;
    return nullptr;
}

void Menu::select(MenuItem* item)
{
    if (item == m_selected)
        return;
    if (m_selected)
        m_selected->setSelected(false);
    m_selected = item;
    if (item)
        item->setSelected(true);
}

bool Menu::ccTouchBegan(Touch* touch)
{
    auto* item = m_enabled ? itemAt(touch) : nullptr;
    if (!item)
        return false;
    if (m_touch)
        return true; // ignores further fingers
    m_touch = touch;
    select(item);
    return true;
}

void Menu::ccTouchMoved(Touch* touch)
{
    // Away from the items, itemAt() returns null and the highlight goes, but the touch is still
    // followed, so sliding back selects an item again.
    if (touch == m_touch)
        select(itemAt(touch));
}

void Menu::ccTouchEnded(Touch* touch)
{
    if (touch != m_touch)
        return;
    // The item is looked up first and its handler runs last, when the menu has already let go of
    // the touch and the highlight. If the menu was hidden or disabled during the press, no handler
    // runs.
    auto* item = m_enabled && hasVisibleParents() ? itemAt(touch) : nullptr;
    ccTouchCancelled(touch);
    if (item)
        item->activate();
}

void Menu::ccTouchCancelled(Touch* touch)
{
    if (touch != m_touch)
        return;
    m_touch = nullptr;
    select(nullptr);
}

void Menu::onExit()
{
    Layer::onExit();
    // If the old touch were kept, ccTouchBegan() would take later fingers for further ones and
    // ignore them.
    m_touch = nullptr;
    select(nullptr);
}

}
