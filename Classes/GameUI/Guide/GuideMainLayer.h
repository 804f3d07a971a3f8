#pragma once

#include "ModelManager/GuideManager.h"

#include <memory>
#include <vector>

class ZQCCBNode;
class ZQView;

// One step of the newbie guide: the screen goes dark except for a hole around the button to press, a speech bubble says
// why, and a pointer bobs above it. A touch in the step's rectangle goes on to the next step and reaches what lies
// there; no other touch gets through. The GuideManager removes it.
class GuideMainLayer : public GuideOverlay {
public:
    static GuideMainLayer* create() { return engine::make<GuideMainLayer>(); }
    static GuideOverlay* showOnScene(const guide::guideinfo& step); // null without a scene
    GuideMainLayer();
    ~GuideMainLayer() override;

    void showGuide(const guide::guideinfo& step); // call it only once; the step appears after its delay
    void setGuideVisible(bool visible) override;
    void pointAt(engine::Node& button) override { m_button = &button; }
    engine::Rect opening() const override;

    void update(float seconds) override;
    bool ccTouchBegan(engine::Touch* touch) override;

private:
    void addHole();
    void addBubble();
    void addPointer();
    void addPart(engine::Node* part, engine::Node* parent, engine::Point position);
    void follow(const engine::Node& button);
    void getReady(float);
    engine::Rect touchArea() const; // in the table's coordinates, 640 x 960
    bool leadsOnAnywhere() const;
    bool swallows(engine::Point point);
    bool isCovered() const;

    std::unique_ptr<guide::guideinfo> m_step;
    engine::Ref<ZQView> m_screen; // the screen that the step is about
    engine::Point m_offset; // from the table's coordinates to those of this device
    engine::WeakRef<engine::Node> m_button;
    float m_untilShown = 0; // seconds
    int m_presses = 0; // how often the player has pressed what the step points at
    bool m_shown = false;
    bool m_ready = false; // touches count: there was time to see the text

    // Nodes below this one
    engine::ColorLayer* m_dark = nullptr;
    ZQCCBNode *m_pointer = nullptr, *m_bubble = nullptr;
    std::vector<engine::Node*> m_parts; // shown and hidden together
};
