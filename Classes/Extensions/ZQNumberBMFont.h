#pragma once

#include "engine/text/bitmap_label.h"

class ZQNumberBMFontDelegate : public engine::Delegate {
public:
    virtual void valueChange(engine::Node* label) { } // also called at each step while the number rolls
    virtual void animationFinish(engine::Node* label) { }
};

// A number in a bitmap font, which can roll to another value. At first it shows nothing, until it gets a value other
// than 0.
class ZQNumberBMFont : public engine::BitmapLabel {
public:
    static ZQNumberBMFont* create() { return engine::make<ZQNumberBMFont>(); }
    static ZQNumberBMFont* create(int value, const std::string& fontFile);

    void setValue(int value, float duration = 0); // rolls to the value in `duration` seconds; 0 sets it at once
    int getValue() const { return m_value; } // the value that is shown now, even while rolling
    void setDelegate(ZQNumberBMFontDelegate* delegate) { m_delegate = delegate; }

private:
    void rolled();

    int m_value = 0;
    engine::WeakRef<ZQNumberBMFontDelegate> m_delegate;
};
