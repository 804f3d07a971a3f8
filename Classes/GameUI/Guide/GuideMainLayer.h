#pragma once

#include "ModelManager/GuideManager.h"

#include <memory>
#include <vector>

class ZQCCBNode;
class ZQView;

// One step of the guide for new players. The screen goes dark except for a hole around the button to press. A speech
// bubble explains why, and a pointer moves up and down above the button. A touch within the step's rectangle reaches
// the button and starts the next step. All other touches are blocked. The GuideManager removes this layer.
class GuideMainLayer : public GuideOverlay {
public:
    static GuideMainLayer* create() { return engine::make<GuideMainLayer>(); }
    static GuideOverlay* showOnScene(const guide::guideinfo& step); // null if there's no scene
    GuideMainLayer();
    ~GuideMainLayer() override;

    void showGuide(const guide::guideinfo& step); // may be called only once; the step becomes visible after its delay
    void setGuideVisible(bool visible) override;
    void pointAt(engine::Node& button) override { m_button = &button; }
    engine::Rect opening() const override;

    void update(float seconds) override;
    bool ccTouchBegan(engine::Touch* touch) override;
    bool dragMayBegin(engine::Touch* touch) override { return true; } // nothing behind it may be scrolled, either

private:
    void addHole();
    void addBubble();
    void addPointer();
    void addPart(engine::Node* part, engine::Node* parent, engine::Point position);
    void follow(const engine::Node& button);
    void getReady(float);
    // The touch area is in the coordinates of the guides' table, which assumes a screen of 640 x 960 points.
    engine::Rect touchArea() const;
    bool leadsOnAnywhere() const;
    bool swallows(engine::Point point);
    bool isCovered() const;

    std::unique_ptr<guide::guideinfo> m_step;
    engine::Ref<ZQView> m_screen; // the screen to which the step belongs
    engine::Point m_offset; // added to coordinates from the guides' table, so that they fit this device
    engine::WeakRef<engine::Node> m_button;
    float m_untilShown = 0; // seconds until the step becomes visible
    int m_presses = 0; // how often the player has pressed the button of this step
    bool m_shown = false;
    bool m_ready = false; // the player has had time to read the text, so touches are accepted

    // Child nodes.
    engine::ColorLayer* m_dark = nullptr;
    ZQCCBNode *m_pointer = nullptr, *m_bubble = nullptr;
    std::vector<engine::Node*> m_parts; // nodes that are shown and hidden together
};
