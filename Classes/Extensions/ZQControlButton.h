#pragma once

#include "engine/ui/button.h"

// A button that plays a sound when it's pressed. Every button of a scene file has this class.
class ZQControlButton : public engine::Button {
public:
    static ZQControlButton* create() { return engine::make<ZQControlButton>(); }
    void SetSound(const char* name) { m_sound = name ? name : ""; } // the name of a sound effect, or null for none
    bool init() override;

private:
    void playSound(engine::Object* sender, int event);

    std::string m_sound = "anniu";
};
