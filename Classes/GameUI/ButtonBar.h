#pragma once

#include "Framework/SceneOwner.h"
#include "Framework/ZQScene.h"

// The six buttons along the lower edge of the game scene. They react when the finger lands, not when it lifts.
class ButtonBar : public SceneOwner<SceneBar> {
public:
    static ButtonBar* create() { return engine::make<ButtonBar>(); }
    bool init() override;

    void enableButtons(bool enable) override { m_enabled = enable; }

    void onEnter() override;

private:
    struct Tab;

    void press(const Tab& tab);
    void letGo();
    void updateNotice(float);

    const Tab* m_pressed = nullptr;
    bool m_enabled = true;
};
