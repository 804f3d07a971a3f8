/*
 * Builds the panel of a dialog and finds out which button was pressed. `init` copies the content,
 * settles which buttons exist and how they look, then fills the three slots. A press goes to the
 * callback given to `init`, whose receiver asks `buttonOf` for the row behind the touched object.
 * Texts go through `setText`, and both kinds try the normal font, then the small one, then
 * scrolling.
 */
#include "Framework/ModalDialog.h"

#include "Base/GameSize.h"
#include "Base/TextIds.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_view.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"

using namespace engine;

namespace {

constexpr int kFontSize = 24, kSmallFontSize = 20;
constexpr float kTitleWidth = 330; // the room for the title on its ribbon
constexpr float kShortTextLift = 20; // a short text looks better above the middle

// A button with neither action nor command merely closes the dialog. Cancel and Exit are
// recognised by their caption, so they count even if they have an action.
bool onlyLeaves(const DialogButton& button)
{
    auto says = [&](STR_CONST text) { return button.text.str() == StringManager::GetString(text); };
    return (!button.action && button.command.empty()) || says(kTextCancel) || says(kTextExitGame);
}

// Adds a text that is too tall for its place, and lets the player scroll the text. The text's anchor must be its upper
// left corner.
void addScrolling(Node& place, Node* text)
{
    auto room = place.getContentSize();
    float height = text->getContentSize().height;
    auto* view = ScrollView::create(room);
    view->setDirection(ScrollView::Vertical);
    view->setTouchPriority(kDialogButtonPriority);
    view->setContentSize({ room.width, height });
    text->setPosition(0, height);
    view->addChild(text);
    view->setContentOffset(view->minContainerOffset());
    place.addChild(view);
}

void showRichText(Node& place, const std::string& text, bool isSystemText)
{
    auto room = place.getContentSize();
    auto* lines = ZQText::Create(text, int(room.width), kFontSize, kInk);
    if (lines->getContentSize().height > room.height)
        lines = ZQText::Create(text, int(room.width), kSmallFontSize, kInk);
    lines->setSystemText(isSystemText);
    lines->setLinkPriority(kDialogButtonPriority);
    float spare = room.height - lines->getContentSize().height;
    if (spare < 0)
        return addScrolling(place, lines);
    // The lift is at most a quarter of the spare height, so the text can't leave its place at the
    // top. With 200 of room and a text 120 high, 80 are spare and the lift is 20, which leaves 20
    // above and 60 below.
    float lift = std::min(spare / 4, kShortTextLift);
    lines->setPosition((room.width - float(lines->GetMaxWidth())) / 2, room.height - spare / 2 + lift);
    place.addChild(lines);
}

void showPlainText(Node& place, const std::string& text)
{
    auto room = place.getContentSize();
    auto* label = Label::create(text, "publish/font/youyuan.ttf", kFontSize);
    label->setColor(place.getColor());
    // Measured before the width is set below, while the text isn't wrapped yet. In a place 200
    // high, a text of up to 160 is short, since it still fits when lifted by 20.
    bool isShort = label->getContentSize().width <= room.width
        && label->getContentSize().height + 2 * kShortTextLift <= room.height;
    label->setDimensions({ room.width, 0 });
    if (label->getContentSize().height > room.height)
        label->setFontSize(kSmallFontSize);
    if (label->getContentSize().height > room.height) {
        label->setAnchorPoint({ 0, 1 });
        return addScrolling(place, label);
    }
    label->setPosition(room.width / 2, room.height / 2 + (isShort ? kShortTextLift : 0));
    place.addChild(label);
}

}

bool ModalDialog::init(const Dialog& dialog, const Press& press)
{
    // `m_buttons` points to the rows of this copy, not to those of the caller's dialog, which may
    // be gone when a button is pressed.
    m_dialog = dialog;
    m_panel = ZQCCBNode::create("publish/Common/UI/tips_01.ccbi");
    if (!m_panel || !UntouchLayer::init(0, 0, 0, 128))
        return false;
    m_panel->setPosition(CGame::Instance()->getScreenScale() + kGameMiddle);
    addChild(m_panel);
    m_panel->setLableBMFont("title", dialog.title);
    m_panel->fitChildWidth("title", kTitleWidth);
    setText(dialog.text, dialog.type);

    auto& left = m_dialog.left;
    auto& center = m_dialog.center;
    auto& right = m_dialog.right;
    // A side button rules out the centre one, even if the caller has set both.
    if (!left.text.str().empty() || !right.text.str().empty())
        center = {};
    else if (center.text.str().empty())
        center = { .text = kTextOk }; // so that the player can always close the dialog
    // The centre button can act only through its action. A command given for it is dropped.
    center.command.clear();
    // Must come before the buttons are shown, because `showButton` reads the look of each row that
    // has a caption.
    chooseLooks();
    showButton("leftNode", left, press);
    showButton("centerNode", center, press);
    showButton("rightNode", right, press);
    // A lone button belongs in the middle, whichever slot it's in. Both side slots can be moved,
    // as the other one is empty.
    if (auto* middle = m_panel->FindNodeByName("centerNode"); middle && m_buttons.size() == 1)
        for (auto* slot : { "leftNode", "rightNode" })
            m_panel->with<Node>(slot, [=](Node& place) { place.setPosition(middle->getPosition()); });
    m_panel->runAnimationByName("Default Timeline");
    return true;
}

void ModalDialog::chooseLooks()
{
    bool isChoice = !m_dialog.left.text.str().empty() && !m_dialog.right.text.str().empty();
    auto next = ButtonLook::Gold;
    // Slate doesn't use up the gold look: with Cancel on the left and OK on the right, OK is still
    // gold. Two buttons that both do something become gold and jade. A look set by the caller
    // stays and doesn't use up gold either.
    for (auto* button : { &m_dialog.left, &m_dialog.center, &m_dialog.right })
        if (!button->look && !button->text.str().empty())
            button->look = isChoice && onlyLeaves(*button) ? ButtonLook::Slate : std::exchange(next, ButtonLook::Jade);
}

void ModalDialog::showButton(const char* slot, const DialogButton& row, const Press& press)
{
    auto* place = m_panel->FindNodeByName(slot);
    if (!place)
        return;
    place->setVisible(!row.text.str().empty());
    auto* node = place->isVisible() ? ZQCCBNode::create(kDialogButton.path) : nullptr;
    if (!node)
        return;
    place->addChild(node);
    setLook(*node, kDialogButton, *row.look);
    setCaption(*node, kDialogButton, row.text);
    node->with<Button>(kDialogButton.button, [&](Button& button) {
        button.setTouchPriority(kDialogButtonPriority);
        button.addTarget(press, kTouchUpInside);
        m_buttons.push_back({ &button, &row });
    });
    m_targets.push_back(row.action.object());
}

// Returns null for a sender that isn't one of the buttons. The row lives inside this dialog, so
// `ZQTipManager::pressed` holds a reference to the dialog while it closes it and runs the action.
const DialogButton* ModalDialog::buttonOf(const Object* sender) const
{
    for (auto& [button, row] : m_buttons)
        if (button == sender)
            return row;
    return nullptr;
}

void ModalDialog::setText(const std::string& text, DIALOG_TEXT_TYPE type)
{
    auto* richPlace = m_panel->FindNodeByName("textLayer");
    auto* plainPlace = m_panel->FindNodeByName("tipLabel");
    if (!richPlace || !plainPlace)
        return;
    bool isRich = type != kPlainText;
    richPlace->setVisible(isRich);
    plainPlace->setVisible(!isRich);
    // Both places are emptied, since the text of an open dialog can be replaced, also by one of
    // the other kind.
    richPlace->removeAllChildren();
    plainPlace->removeAllChildren();
    if (isRich)
        showRichText(*richPlace, text, type == kSystemText);
    else
        showPlainText(*plainPlace, text);
}
