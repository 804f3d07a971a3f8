/*
 * Wraps a button from a scene file and forwards calls to the members found in it. initWithFile
 * fills the three pointers, and the setters check them, so the object can be used even without a
 * file. Anything set before a load is lost with the old file, so loading comes first.
 */
#include "Extensions/AniLabelButton.h"

#include "Base/FileManager.h"
#include "Base/ZQStringTool.h"
#include "engine/text/bitmap_label.h"
#include "engine/ui/button.h"
#include "Extensions/ZQCCBNode.h"

using namespace engine;

AniLabelButton* AniLabelButton::bindBtnCallBack(
    const std::string& path, Object* target, const DisplayText& label, const Handler::OnPress& action)
{
    // An empty path also gives null.
    if (path.empty() || !target)
        return nullptr;
    auto* button = create();
    if (!button->initWithFile(path))
        return nullptr;
    button->setLabel(label);
    button->setCallBack(action.on(target));
    return button;
}

bool AniLabelButton::initWithFile(const std::string& path)
{
    // The old file leaves the tree before its pointer is overwritten. If the new one can't be
    // loaded, all three pointers are null and the node stays empty.
    if (m_file)
        m_file->removeFromParent();
    log("path = %s", path);
    m_file = ZQCCBNode::create(path);
    m_label = m_file ? m_file->optionalMember<BitmapLabel>("label") : nullptr;
    m_button = m_file ? m_file->member<Button>("button") : nullptr;
    if (!m_file) {
        log("AniLabelButton load from path failed.");
        return false;
    }
    m_file->setAnchorPoint({});
    addChild(m_file);
    return true;
}

void AniLabelButton::playTimeLineFromName(const std::string& name)
{
    if (m_file)
        m_file->runAnimationByName(name);
}

void AniLabelButton::setLabel(const DisplayText& text)
{
    if (m_label)
        m_label->setString(text);
}

void AniLabelButton::setBtnIcon(const std::string& path)
{
    auto picture = ZQStringTool::ReplacePlatFormExt(path);
    if (!m_button || !FileManager::Instance()->checkFileExist(picture))
        return;
    // Each state gets a picture object of its own, so the button looks the same when pressed.
    for (int state : { kNormal, kHighlighted })
        m_button->setBackground(NineSlice::create(picture), state);
}

void AniLabelButton::setTouchPriority(int priority)
{
    if (m_button)
        m_button->setTouchPriority(priority);
}

void AniLabelButton::setCallBack(const Handler::Press& handler, int events)
{
    if (m_button)
        m_button->addTarget(handler, events);
}

void AniLabelButton::removeCallBack(const Handler::Press& handler)
{
    if (m_button)
        m_button->removeTarget(handler, kTouchUpInside);
}
