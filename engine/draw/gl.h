#pragma once

#include "engine/base/geometry.h"

#include <array>
#include <cstdint>
#include <GLES2/gl2.h>

namespace engine {

class Node;
class Program;
class Texture;

// A corner of a quad as the standard programs read it: 24 bytes.
struct Vertex {
    float x = 0, y = 0, z = 0;
    uint8_t r = 255, g = 255, b = 255, a = 255;
    float u = 0, v = 0;
};

// Top left, bottom left, top right, bottom right; drawn as a strip. v = 0 is the picture's top row.
using Quad = std::array<Vertex, 4>;

// An upright quad that shows a part of its texture, given in 0 to 1 with the origin top left.
Quad makeQuad(const Rect& place, const Rect& part = { 0, 0, 1, 1 });
// Colour and opacity for all corners, premultiplied as the blending wants it.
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
// The point inside a quad, from its bottom left (0, 0) to its top right (1, 1).
Vertex pointIn(const Quad& quad, float x, float y);

// Drawing code calls GL through this. It keeps a record of the state, so repeated settings cost nothing. After direct
// GL calls, invalidate() is needed.
namespace gl {
// Attributes of the standard vertex layout, as bits.
enum Attribute { Position = 1, ColorAttribute = 2, TexCoord = 4, Standard = 7 };

void bindTexture(Texture& texture, int unit = 0);
void bindTexture(GLuint texture, int unit = 0); // without uploading replaced pixels
void useProgram(GLuint program);
void blend(BlendFunc blend); // as GL sees it; {GL_ONE, GL_ZERO} switches blending off
void enableAttributes(int bits);
void countDraw(int calls = 1);
int takeDrawCalls(); // flushes, and returns the calls since last time; for the director
void invalidate(); // forgets the record: the next settings all reach GL
void setDefaults(); // blending on, no depth test, no scissor
void checkErrors(const char* where); // GL errors are only logged

// Quads with the same texture, program and blend are drawn in one call. Positions are in the space of the node that is
// being visited, whose transform applies. Without a texture they're white, without a program they get the standard one.
// (GL_SRC_ALPHA, x) is drawn as (GL_ONE, x): colours are premultiplied.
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
