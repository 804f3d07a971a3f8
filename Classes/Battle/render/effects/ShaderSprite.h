#pragma once

#include "engine/draw/sprite.h"

// A general's figure, brought to life by a mask of the same layout: where that is green the figure ripples, where it's
// blue it pulses, and what is red is cut out as a hidden layer. Without a mask it's a plain sprite.
class ShaderSprite : public engine::Sprite {
public: // nothing in the game uses setSpriteR, setSpriteG, setSpriteB or getSpriteB
    // Null without the figure's picture. An empty name is no mask.
    static ShaderSprite* create(const std::string& file, const std::string& maskFile = {});

    void draw() override;
    void setColor(engine::Color color) override; // also colours the layers
    void setOpacity(int opacity) override;

    // The layers, which are its children; a new one comes in front. Without a mask there are none, and setting one does
    // nothing.
    void setSpriteR(engine::Sprite* layer) { replace(kRed, layer); }
    void setSpriteG(engine::Sprite* layer) { replace(kGreen, layer); }
    void setSpriteB(engine::Sprite* layer) { replace(kBlue, layer); }
    engine::Sprite* getSpriteG() const { return m_layers[kGreen]; }
    engine::Sprite* getSpriteB() const { return m_layers[kBlue]; }

private:
    enum Channel { kRed, kGreen, kBlue, kChannels };

    void initShaderSprites(engine::Texture& mask);
    engine::Sprite* initSprite(engine::Texture& mask, Channel channel); // the figure, cut to one channel of the mask
    void replace(Channel channel, engine::Sprite* layer);

    engine::Ref<engine::Sprite> m_layers[kChannels];
};
