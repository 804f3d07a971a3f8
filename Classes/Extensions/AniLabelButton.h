#pragma once

#include "Base/StringManager.h"
#include "engine/node/node.h"
#include "Extensions/Handlers.h"

namespace engine {
class BitmapLabel;
class Button;
}
class ZQCCBNode;

// A button that is loaded from a scene file of its own, so that timelines can animate it. The file needs a member
// "button" and usually has a bitmap label "label". The button's lower-left corner is placed at the node's position.
// Calls that need a missing member do nothing.
//
//     auto* again = AniLabelButton::bindBtnCallBack(kWideButton.path, this, kTextAgain, &ResultView::onAgain);
class AniLabelButton : public engine::Node {
public:
    // The new node has no button until `initWithFile` was called.
    static AniLabelButton* create() { return engine::make<AniLabelButton>(); }
    // Creates and sets up a button in one call. Returns null if `target` is null or the file can't be read.
    static AniLabelButton* bindBtnCallBack(
        const std::string& path, engine::Object* target, const DisplayText& label, const Handler::OnPress& action);
    bool initWithFile(const std::string& path); // replaces a file loaded earlier; handlers must be set again

    void playTimeLineFromName(const std::string& name);
    void setLabel(const DisplayText& text);
    void setBtnIcon(const std::string& path); // the button's picture; if the file is missing, the old one stays
    void setTouchPriority(int priority);
    void setCallBack(const Handler::Press& handler, int events = engine::kTouchUpInside);
    void removeCallBack(const Handler::Press& handler); // works only for handlers of kTouchUpInside
    engine::Button* getButton() const { return m_button; }

private:
    ZQCCBNode* m_file = nullptr;
    engine::BitmapLabel* m_label = nullptr;
    engine::Button* m_button = nullptr;
};
