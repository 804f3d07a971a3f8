#pragma once

#include "Base/StringManager.h"
#include "engine/node/node.h"
#include "Extensions/Handlers.h"

namespace engine {
class BitmapLabel;
class Button;
}
class ZQCCBNode;

// A button with a scene file of its own, so that timelines can animate it. The file has a member "button", and usually
// a bitmap "label"; its lower left corner is at the node's position. Calls for a member that the file lacks do nothing.
//
//     auto* again = AniLabelButton::bindBtnCallBack(kWideButton.path, this, kTextAgain, &ResultView::onAgain);
//     again->playTimeLineFromName("fadein");
class AniLabelButton : public engine::Node {
public: // nothing in the game uses playTimeLineFromName, setBtnIcon or removeCallBack
    static AniLabelButton* create() { return engine::make<AniLabelButton>(); } // has no button until `initWithFile`
    // Creates and sets up a button in one call. Null without a target, or when the file can't be read.
    static AniLabelButton* bindBtnCallBack(
        const std::string& path, engine::Object* target, const DisplayText& label, const Handler::OnPress& action);
    bool initWithFile(const std::string& path); // replaces an earlier file and its handlers

    void playTimeLineFromName(const std::string& name);
    void setLabel(const DisplayText& text);
    void setBtnIcon(const std::string& path); // the picture of the button; a missing one changes nothing
    void setTouchPriority(int priority);
    void setCallBack(const Handler::Press& handler, int events = engine::kTouchUpInside);
    void removeCallBack(const Handler::Press& handler); // only from the event kTouchUpInside
    engine::Button* getButton() const { return m_button; }

private:
    ZQCCBNode* m_file = nullptr;
    engine::BitmapLabel* m_label = nullptr;
    engine::Button* m_button = nullptr;
};
