#pragma once

#include "engine/text/label.h"

// Scene files use this class for labels with an outline. The outline's settings are stored, but not drawn so far.
class ZQStrokeLabelTTF : public engine::Label {
public:
    static ZQStrokeLabelTTF* create(const std::string& text = "", const std::string& font = "Helvetica",
        float fontSize = 20, float strokeSize = 0.5f, engine::Color strokeColor = { 0, 0, 0 },
        int horizontal = engine::kAlignCenter, int vertical = engine::kAlignCenter);

    void setStrokeSize(float size) { m_outline.size = size; }
    void setStrokeColor(engine::Color color) { m_outline.color = color; }
    void setIsStroke(bool on) { m_outline.on = on; }

    struct Outline {
        float size = 0.5f;
        engine::Color color { 0, 0, 0 };
        bool on = false;
    };
    const Outline& getOutline() const { return m_outline; }

private:
    Outline m_outline;
};
