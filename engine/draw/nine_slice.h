#pragma once

#include "engine/draw/frame.h"
#include "engine/node/node.h"

namespace engine {

struct Insets {
    float left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const Insets&) const = default;
};

// A picture whose corners keep their size while its middle stretches. Empty insets divide the picture into thirds.
class NineSlice : public Node {
public:
    static NineSlice* create() { return make<NineSlice>(); }
    static NineSlice* create(const std::string& file, const Insets& insets = {});
    static NineSlice* createWithFrame(SpriteFrame* frame, const Insets& insets = {});
    static NineSlice* createWithFrameName(const std::string& name, const Insets& insets = {});
    NineSlice();
    bool initWithFrame(SpriteFrame* frame, const Insets& insets);

    void setPreferredSize(Size size) { setContentSize(size); }
    Size getPreferredSize() const { return getContentSize(); }
    void setInsets(const Insets& insets);
    const Insets& getInsets() const { return m_insets; }
    void setFrame(SpriteFrame* frame); // keeps size and insets
    SpriteFrame* getFrame() const { return m_frame; }
    // An empty rectangle means the whole texture. Empty insets divide the picture into thirds.
    void updateWithBatch(class SpriteBatch* batch, const Rect& rect, bool rotated, const Insets& insets);

    void draw() override;

private:
    Ref<SpriteFrame> m_frame;
    Insets m_insets;
};

}
