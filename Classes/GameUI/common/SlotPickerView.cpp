/*
 * Drives the screen parts that mixing screens share: a scrolling list of piles, five slots and the
 * mixing animation. The data comes from the subclass through pileAt and slotAt, and taps go back
 * to it. Nothing here changes what lies in a slot or pile, so after a change the subclass calls
 * showSlots, and showPile or showPiles. loadPicker has to succeed first, because the other methods
 * look up nodes of its scene.
 */
#include "GameUI/common/SlotPickerView.h"

#include "engine/action/actions.h"
#include "GameUI/common/IconCell.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/ZQIconNode.h"

using namespace engine;

static constexpr int kPickerSlots = 5, kPickerMixTag = 1154;
static constexpr const char* kPickerIcon = "publish/Phase2/iconView_01.ccbi";

bool SlotPickerView::loadPicker(const std::string& path, _eIconTypeIndex kind)
{
    m_kind = kind;
    if (!loadScene(path))
        return false;
    bind({ { "auto", &SlotPickerView::onClickAuto }, { "mix", &SlotPickerView::onClickMix } });
    // The handler copies `slot`, so that each button reports its own number. It reacts when the
    // finger goes down, not when it lifts.
    for (int slot = 0; slot < kPickerSlots; ++slot)
        bind(
            format("choose%d", slot), [this, slot] { onClickChoose(slot); }, kTouchDown);
    showList<IconCell>("tablesource",
        { .file = kPickerIcon,
            .cellSize = IconCell::kSize,
            .count = [this] { return pileCount(); },
            .fill = [this](IconCell& cell, int index) { fillPile(cell, index); },
            .unhighlighted = &IconCell::unhighlight,
            .scrolled = [this] { showArrows(); },
            .ifEmpty = &node("no_piles") });
    return true;
}

void SlotPickerView::fillPile(IconCell& cell, int index)
{
    if (auto pile = pileAt(index))
        cell.icon().setContent(m_kind, pile->id, pile->count, true);
    // Set again on each fill, so that a cell used for another pile reports its new index.
    cell.icon().setButtonEvents([this, index](Object*, int) { onClickSuipian(index); });
}

void SlotPickerView::showPile(int index)
{
    // A pile that has no cell at the moment is skipped. It gets its current count from fillPile
    // when it is given one.
    auto* cell = as<IconCell>(node<TableView>("tablesource").cellAtIndex(index));
    if (auto pile = pileAt(index); pile && cell)
        cell->icon().setCount(pile->count);
}

void SlotPickerView::showArrows()
{
    auto& strip = node<TableView>("tablesource");
    const float offset = strip.getContentOffset().x;
    // The offset is 0 at the left end and falls as the player scrolls on. With 1000 points of
    // content in a 400-point view, -200 shows both arrows (800 > 400), and -600 hides the right
    // one (400 > 400 is false).
    scene()->setChildVisible("left", offset < 0);
    scene()->setChildVisible("right", offset + strip.getContentSize().width > strip.getViewSize().width);
}

void SlotPickerView::showSlots()
{
    for (int slot = 0; slot < kPickerSlots; ++slot) {
        auto piece = slotAt(slot);
        // A piece with a count of 0 is treated like an empty slot: there is no icon, and the
        // settings below are skipped.
        auto* icon = piece && piece->count > 0 ? ZQIconNode::create(kPickerIcon) : nullptr;
        if (!fillPlaceholder(*scene(), format("icon%d", slot), icon))
            continue;
        icon->setNameNodeVisibleDefault(false);
        icon->setButtonEnable(false);
        icon->setContent(m_kind, piece->id);
    }
}

void SlotPickerView::playMix()
{
    m_mixing = true;
    for (int slot = 0; slot < kPickerSlots; ++slot) {
        auto& holder = node(format("icon%d", slot));
        // The tag shows that this holder still has its glow, so a second one isn't stacked on it.
        if (holder.getChildByTag(kPickerMixTag))
            continue;
        if (auto* glow = ZQCCBNode::create("publish/Common/Particles/texiao_hecheng_icon.ccbi"))
            holder.addChild(glow, 1, kPickerMixTag);
    }
    scene()->runAnimationByName("hecheng");

    auto gather = [this] { flash("publish/Common/Particles/texiao_hecheng_in.ccbi", 0.7f); };
    auto burst = [this] {
        onMixBurst();
        flash("publish/Common/Particles/texiao_hecheng_out.ccbi", 0.6f);
    };
    auto end = [this] {
        // Cleared before the subclass is told, so that isMixing() is already false in
        // onMixSucAniOver.
        m_mixing = false;
        scene()->runAnimationByName("Default Timeline");
        onMixSucAniOver();
    };
    // Gather starts at 0.5 s, burst at 1.1 s and end at 1.5 s. A change to these delays also has
    // to suit the "hecheng" timeline.
    runAction(Sequence::create(Delay::create(0.5f), Call::create(gather), Delay::create(0.6f), Call::create(burst),
        Delay::create(0.4f), Call::create(end)));
}

void SlotPickerView::flash(const char* file, float seconds)
{
    if (auto* effect = ZQCCBNode::create(file)) {
        node("result").addChild(effect);
        effect->runAction(Sequence::create(Delay::create(seconds), RemoveSelf::create()));
    }
}
