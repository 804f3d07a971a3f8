#pragma once

#include "engine/base/geometry.h"

#include <array>
#include <cstdint>
#include <GLES2/gl2.h>

namespace engine {

class Node;
class Program;
class Texture;

// A corner of a quad, in the layout that the standard programs read: 24 bytes.
struct Vertex {
    float x = 0, y = 0, z = 0;
    uint8_t r = 255, g = 255, b = 255, a = 255;
    float u = 0, v = 0;
};

// Corners: top left, bottom left, top right, bottom right. v = 0 is the picture's top row.
using Quad = std::array<Vertex, 4>;

// An unrotated quad. `part` is the part of the texture that the quad shows, in fractions of the texture's size, counted
// from the top left.
Quad makeQuad(const Rect& place, const Rect& part = { 0, 0, 1, 1 });
// Sets the colour and opacity of all corners. Multiplies the colour by the opacity, as premultiplied alpha requires.
inline void tint(Quad& quad, Color color, int opacity)
{
    if (opacity < 255)
        color = { uint8_t(color.r * opacity / 255), uint8_t(color.g * opacity / 255),
            uint8_t(color.b * opacity / 255) };
    for (auto& v : quad) {
        v.r = color.r;
        v.g = color.g;
        v.b = color.b;
        v.a = uint8_t(opacity);
    }
}
// Returns a point of a quad. (0, 0) is its bottom left corner, and (1, 1) its top right corner.
Vertex pointIn(const Quad& quad, float x, float y);

// Drawing code calls GL through these functions. They record the state, so that repeated settings cost nothing. After
// calling GL directly, call `invalidate`.
namespace gl {
// Attributes of the standard vertex layout, as bits.
enum Attribute { Position = 1, ColorAttribute = 2, TexCoord = 4, Standard = 7 };

void bindTexture(Texture& texture, int unit = 0);
void bindTexture(GLuint texture, int unit = 0); // doesn't upload changed pixels
void useProgram(GLuint program);
void blend(BlendFunc blend); // {GL_ONE, GL_ZERO} switches blending off
void enableAttributes(int bits);
void countDraw(int calls = 1);
int takeDrawCalls(); // flushes, returns the number of draw calls and resets it; for the director
void invalidate(); // forgets the recorded state, so that all next settings reach GL
void setDefaults(); // blending on, no depth test, no scissor
void checkErrors(const char* where); // GL errors are only logged

// Quads with the same texture, program and blend function are drawn in one call. Positions are in the space of the node
// that is being drawn. A null texture means white, a null program the standard one. (GL_SRC_ALPHA, x) is drawn as
// (GL_ONE, x), since colours are premultiplied.
void drawQuads(const Quad* quads, int count, Texture* texture, Program* program, BlendFunc blend);
// Draws the quads gathered so far. All functions above that change GL state call it themselves; drawing code needs it
// only before direct GL calls.
void flush();

// The transform of the node being drawn. Node::visit sets it; the built-in model-view matrices include it.
const Transform& transform();
class TransformScope {
public:
    explicit TransformScope(const Transform& nodeToWorld, const Node* visited = nullptr);
    ~TransformScope();
    TransformScope(const TransformScope&) = delete;
    TransformScope& operator=(const TransformScope&) = delete;

private:
    Transform m_before;
    const Node* m_visitedBefore;
};
}

}
