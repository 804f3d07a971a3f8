#pragma once

#include "engine/draw/sprite.h"

// A sprite that can be shown in grey, without its tint and opacity. Scene files set this with the property "gray".
// Calls of setIgnoreAnchor have no effect.
class ZQGraySprite : public engine::Sprite {
public:
    static ZQGraySprite* create() { return engine::make<ZQGraySprite>(); }
    static ZQGraySprite* create(const std::string& imageFile); // null if there's no such picture
    void setGray(bool gray);
    bool isGray() const { return m_gray; }

    void setIgnoreAnchor(bool ignore) override { }

private:
    bool m_gray = false;
};
