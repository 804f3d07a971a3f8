#include "Framework/ModalDialog.h"

#include "Base/GameSize.h"
#include "engine/text/label.h"
#include "engine/ui/button.h"
#include "Extensions/LabelFit.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQText.h"
#include "Framework/CGame.h"

using namespace engine;

namespace {
constexpr const char* kFont = "publish/font/youyuan.ttf";
constexpr float kFontSize = 24;
constexpr float kTitleWidth = 330; // within its ribbon
constexpr float kCaptionWidth = 176; // within a button
constexpr float kShortTextLift = 20; // a single line looks better above the middle
}

bool ModalDialog::init(const Dialog& dialog, const Press& press)
{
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
    if (!left.text.str().empty() || !right.text.str().empty())
        center = {};
    else if (center.text.str().empty())
        center = { .text = kTextOk }; // nobody is locked in
    showButton("leftNode", left, press);
    showButton("centerNode", center, press);
    showButton("rightNode", right, press);
    if (auto* middle = m_panel->FindNodeByName("centerNode"); middle && m_buttons.size() == 1)
        for (auto* slot : { "leftNode", "rightNode" })
            m_panel->with<Node>(slot, [=](Node& place) { place.setPosition(middle->getPosition()); });
    m_panel->runAnimationByName("Default Timeline");
    return true;
}

void ModalDialog::showButton(const char* slot, const DialogButton& row, const Press& press)
{
    auto* place = m_panel->FindNodeByName(slot);
    if (!place)
        return;
    place->setVisible(!row.text.str().empty());
    auto* node = place->isVisible() ? ZQCCBNode::create("publish/Common/UI/btn_02.ccbi") : nullptr;
    if (!node)
        return;
    place->addChild(node);
    node->setLableBMFont("cmpBtnWenzi", row.text);
    node->fitChildWidth("cmpBtnWenzi", kCaptionWidth);
    node->with<Button>("compareBtn", [&](Button& button) {
        button.setTouchPriority(kDialogButtonPriority);
        button.addTarget(press, kTouchUpInside);
        m_buttons.push_back({ &button, &row });
    });
    m_targets.push_back(row.action.object());
}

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
    richPlace->removeAllChildren();
    plainPlace->removeAllChildren();
    if (isRich) {
        auto size = richPlace->getContentSize();
        auto* lines = ZQText::Create(text, int(size.width), int(kFontSize), kInk);
        lines->setSystemText(type == kSystemText);
        lines->setLinkPriority(kDialogButtonPriority);
        lines->setPosition(0, size.height - (size.height - lines->getContentSize().height) / 4);
        richPlace->addChild(lines);
        return;
    }
    auto size = plainPlace->getContentSize();
    auto* label = Label::create(text, kFont, kFontSize, {}, kAlignCenter, kAlignCenter);
    label->setColor(plainPlace->getColor());
    bool wraps = label->getContentSize().width > size.width || label->getContentSize().height > size.height;
    if (wraps)
        label->setDimensions(size);
    shrinkToFit(*label);
    label->setPosition(size.width / 2, size.height / 2 + (wraps ? 0 : kShortTextLift));
    plainPlace->addChild(label);
}
