#pragma once

#include "engine/draw/sprite.h"

// A picture of a general, animated by a second picture, the mask. The general ripples where the mask is green, and
// pulses where the mask is blue. The parts where the mask is red are a separate layer, which is hidden. Without a mask,
// this is a plain sprite.
class ShaderSprite : public engine::Sprite {
public:
    // Null if the picture is missing. An empty `maskFile` means no mask.
    static ShaderSprite* create(const std::string& file, const std::string& maskFile = {});

    void draw() override;
    void setColor(engine::Color color) override; // also changes the colour of the layers
    void setOpacity(int opacity) override;

    // The layers are children of this sprite. The setters replace a layer and put the new one in front of the others.
    // Without a mask there are no layers, and the setters do nothing.
    void setSpriteR(engine::Sprite* layer) { replace(kRed, layer); }
    void setSpriteG(engine::Sprite* layer) { replace(kGreen, layer); }
    void setSpriteB(engine::Sprite* layer) { replace(kBlue, layer); }
    engine::Sprite* getSpriteG() const { return m_layers[kGreen]; }
    engine::Sprite* getSpriteB() const { return m_layers[kBlue]; }

private:
    enum Channel { kRed, kGreen, kBlue, kChannels };

    void initShaderSprites(engine::Texture& mask);
    // Returns the part of the picture that one colour channel of the mask selects.
    engine::Sprite* initSprite(engine::Texture& mask, Channel channel);
    void replace(Channel channel, engine::Sprite* layer);

    engine::Ref<engine::Sprite> m_layers[kChannels];
};
