#pragma once

#include "engine/draw/draw_state.h"
#include "engine/draw/sprite.h"

#include <memory>

namespace engine {

// A texture into which nodes can be drawn, with a stencil buffer:
//
//     target->begin(); node->visit(); target->end();
//
// Calls can be nested. The texture may outlive this node. It's upside down, so a sprite made from it must be flipped.
// When this node is drawn itself, it shows the texture upright, centred on its position.
class RenderTexture : public Node {
public:
    static RenderTexture* create(int width, int height);
    ~RenderTexture() override;
    bool init(int width, int height);

    void begin();
    void beginWithClear(float r, float g, float b, float a);
    void end();
    void clear(float r, float g, float b, float a);

    Sprite* getSprite() const { return m_sprite; }
    Texture* getTexture() const { return m_texture; }
    // Saves an upright PNG below the writable folder, and creates missing folders. Returns whether that worked.
    bool save(const std::string& name);

    static void keepCopies(); // called on entering the background, where the GL context may be lost
    static void restoreAll(); // renews the frame buffers; called after the textures were restored

private:
    struct Outside {
        gl::DrawState state;
        std::unique_ptr<gl::TransformScope> transform;
    };
    bool attach();

    Ref<Texture> m_texture;
    Ref<Sprite> m_sprite;
    GLuint m_framebuffer = 0, m_stencil = 0;
    Matrix m_projection {};
    std::vector<Outside> m_outside; // the states that `end` restores, one for each nested `begin`
};

}
