#include "engine/draw/gl.h"

#include "engine/base/log.h"
#include "engine/draw/culling.h"
#include "engine/draw/draw_state.h"
#include "engine/draw/program.h"
#include "engine/draw/shader_names.h"
#include "engine/draw/texture.h"

#include <algorithm>
#include <vector>

namespace engine {

Quad makeQuad(const Rect& place, const Rect& part)
{
    Quad quad;
    for (int i = 0; i < 4; ++i) {
        bool right = i >= 2, bottom = i % 2;
        quad[i].x = right ? place.maxX() : place.minX();
        quad[i].y = bottom ? place.minY() : place.maxY();
        quad[i].u = right ? part.maxX() : part.minX();
        quad[i].v = bottom ? part.maxY() : part.minY();
    }
    return quad;
}

Vertex pointIn(const Quad& quad, float x, float y)
{
    Vertex point = quad[0];
    auto mix = [&](float Vertex::*value) {
        float top = quad[0].*value + (quad[2].*value - quad[0].*value) * x;
        float bottom = quad[1].*value + (quad[3].*value - quad[1].*value) * x;
        point.*value = bottom + (top - bottom) * y;
    };
    for (auto value : { &Vertex::x, &Vertex::y, &Vertex::u, &Vertex::v })
        mix(value);
    return point;
}

namespace gl {

namespace {
constexpr size_t kMostQuads = 16384; // the most that 16-bit vertex indices can address
constexpr GLuint kUnknown = ~0u;

// The state that was last sent to GL.
struct Record {
    GLuint textures[2] { kUnknown, kUnknown };
    int unit = -1;
    GLuint program = kUnknown;
    BlendFunc blend { kUnknown, kUnknown };
    int attributes = -1;
};

// Quads that wait to be drawn, in world space.
struct Waiting {
    std::vector<Quad> quads;
    std::vector<Batch> batches;

    // The arguments of the last call to `drawQuads`. While `joined` is true, quads drawn with the same arguments join
    // the current batch without further checks. A change of the draw state sets `joined` to false.
    bool joined = false;
    const Texture* texture = nullptr;
    const Program* program = nullptr;
    BlendFunc blend;
};

const GLushort* indicesFor(size_t quads)
{
    static auto& indices = *new std::vector<GLushort>; // for the largest number of quads drawn so far
    constexpr size_t kStrip[] = { 0, 1, 2, 2, 1, 3 };
    for (size_t i = indices.size(); i < quads * 6; ++i)
        indices.push_back(GLushort(i / 6 * 4 + kStrip[i % 6]));
    return indices.data();
}

struct State {
    Record record;
    Waiting waiting;
    Transform transform;
    const Node* visited = nullptr;
    DrawState drawState;
    std::optional<Box> scissor; // as set in GL; can differ from `drawState` until the waiting quads are drawn
    GLint cleared = -1; // a frame buffer that was cleared to black and not drawn into since, or -1
    int drawCalls = 0;
};

State& s = *new State; // outlives every static object
}

void bindTexture(GLuint texture, int unit)
{
    flush();
    if (s.record.unit != unit)
        glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    s.record.unit = unit;
    if (s.record.textures[unit] == texture)
        return;
    s.record.textures[unit] = texture;
    glBindTexture(GL_TEXTURE_2D, texture);
}

void bindTexture(Texture& texture, int unit)
{
    bindTexture(texture.handle(), unit);
    texture.uploadChanges();
}

void useProgram(GLuint program)
{
    flush();
    if (s.record.program == program)
        return;
    s.record.program = program;
    glUseProgram(program);
}

void blend(BlendFunc blend)
{
    flush();
    if (s.record.blend == blend)
        return;
    s.record.blend = blend;
    if (blend == BlendFunc { GL_ONE, GL_ZERO })
        glDisable(GL_BLEND);
    else {
        glEnable(GL_BLEND);
        glBlendFunc(blend.src, blend.dst);
    }
}

void enableAttributes(int bits)
{
    flush();
    for (GLuint i = 0; i < 3; ++i) {
        bool on = bits >> i & 1;
        if (s.record.attributes >= 0 && (s.record.attributes >> i & 1) == on)
            continue;
        on ? glEnableVertexAttribArray(i) : glDisableVertexAttribArray(i);
    }
    s.record.attributes = bits;
}

void countDraw(int calls)
{
    s.drawCalls += calls;
}

int takeDrawCalls()
{
    flush();
    return std::exchange(s.drawCalls, 0);
}

void beginFrame(const Box& viewport)
{
    flush();
    glViewport(viewport.x, viewport.y, viewport.width, viewport.height);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    s.cleared = drawState().framebuffer;
}

void invalidate()
{
    s.record = {};
}

void setDefaults()
{
    invalidate();
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_STENCIL_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    s.drawState = {};
    s.scissor = {};
    blend({ GL_ONE, GL_ONE_MINUS_SRC_ALPHA });
}

void checkErrors(const char* where)
{
    constexpr int kKinds = 8; // limits the loop, since a lost context may report errors for ever
    for (int i = 0; i < kKinds; ++i)
        if (GLenum error = glGetError())
            logError("OpenGL error 0x%04X in %s", error, where);
        else
            return;
}

namespace {
void tellScissor(const std::optional<Box>& box)
{
    if (s.scissor == box)
        return;
    s.scissor = box;
    if (box) {
        glEnable(GL_SCISSOR_TEST);
        glScissor(box->x, box->y, box->width, box->height);
    } else
        glDisable(GL_SCISSOR_TEST);
}

void send(const Batch& batch, const Quad* quads, size_t count)
{
    tellScissor(batch.scissor);
    batch.program->use();
    blend(batch.blend);
    if (auto* alpha = batch.texture->getAlphaAtlas())
        bindTexture(*alpha, 1);
    bindTexture(*batch.texture);
    enableAttributes(Standard);
    auto* vertex = quads->data();
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), &vertex->x);
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), &vertex->r);
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), &vertex->u);
    glDrawElements(GL_TRIANGLES, GLsizei(count * 6), GL_UNSIGNED_SHORT, indicesFor(count));
    countDraw();
}
}

void flush()
{
    if (s.waiting.quads.empty())
        return;
    auto [quads, batches] = std::pair { std::move(s.waiting.quads), std::move(s.waiting.batches) };
    s.waiting = {}; // emptied first, since the functions called below call `flush` again
    auto state = drawState();
    if (!state.writtenClip) {
        auto matrix = multiply(projection(), Director::get().getModelView());
        if (s.cleared == state.framebuffer)
            darkenInPlaceOfShades(batches, quads, matrix);
        cullHidden(batches, quads, matrix, state.viewport);
    }
    s.cleared = -1;

    TransformScope world { {} };
    size_t begin = 0;
    for (auto& batch : batches) {
        if (batch.end > begin)
            send(batch, &quads[begin], batch.end - begin);
        begin = batch.end;
    }
    tellScissor(s.drawState.scissor);
    quads.clear();
    batches.clear();
    s.waiting.quads = std::move(quads); // so that the next quads reuse this memory
    s.waiting.batches = std::move(batches);
}

namespace {
Texture* whiteTexture()
{
    static auto& white = *new Ref<Texture>;
    if (!white) {
        white = Texture::fromRgb888(std::vector<uint8_t> { 255, 255, 255 }, 1, 1, {});
        white->setLinear(false); // smoothing takes time, and is useless for a texture of one pixel
    }
    return white;
}

Program* standardProgram(const Texture* texture)
{
    static auto* plain = Program::standard(kShaderPositionTextureColor);
    static auto* withAlpha = Program::standard(kShaderPositionTextureColorAlphaAtlas);
    return texture->getAlphaAtlas() ? withAlpha : plain;
}

// Returns whether drawing a quad would change no pixel, as with a sprite that has faded out. Skipping such quads saves
// time. The quads of a stencil are never skipped, because a stencil can include transparent pixels.
bool leavesNoTrace(const Quad& quad, const Program* program, BlendFunc askedBlend)
{
    if (std::ranges::any_of(quad, [](auto& v) { return v.a || v.r || v.g || v.b; }))
        return false;
    auto blend = s.drawState.blend.value_or(askedBlend);
    bool keepsWhatIsThere = blend == BlendFunc {} || blend.dst == GL_ONE || blend.dst == GL_ONE_MINUS_SRC_ALPHA;
    return keepsWhatIsThere && !program && !s.drawState.writtenClip;
}

// Determines the texture, program and blend function that are really used, and begins a new batch if they differ from
// the current one's.
bool joinBatch(Texture* askedTexture, Program* askedProgram, BlendFunc askedBlend)
{
    Ref<Texture> texture = askedTexture ? askedTexture : whiteTexture();
    Ref<Program> program = askedProgram ? askedProgram : standardProgram(texture);
    if (s.drawState.alphaAbove && program)
        program = program->withAlphaAbove(*s.drawState.alphaAbove);
    auto blend = s.drawState.blend.value_or(askedBlend);
    if (blend == BlendFunc {})
        blend = { GL_ONE, GL_ONE_MINUS_SRC_ALPHA };
    if (blend.src == GL_SRC_ALPHA)
        blend.src = GL_ONE;
    if (!program)
        return false;

    auto& waiting = s.waiting;
    if (waiting.quads.size() == kMostQuads)
        flush();
    Batch batch { texture, program, blend, s.drawState.scissor };
    if (waiting.batches.empty() || !waiting.batches.back().agreesWith(batch))
        waiting.batches.push_back(std::move(batch));
    waiting.joined = true;
    waiting.texture = askedTexture;
    waiting.program = askedProgram;
    waiting.blend = askedBlend;
    return true;
}
}

void drawQuads(const Quad* quads, int count, Texture* texture, Program* program, BlendFunc blend)
{
    auto& waiting = s.waiting;
    const Transform t = s.transform;
    for (int i = 0; i < count; ++i) {
        if (leavesNoTrace(quads[i], program, blend))
            continue;
        bool joined = waiting.joined && waiting.quads.size() < kMostQuads && waiting.texture == texture
            && waiting.program == program && waiting.blend == blend;
        if (!joined && !joinBatch(texture, program, blend))
            return;
        for (auto& corner : waiting.quads.emplace_back(quads[i])) {
            auto place = t.apply(Point { corner.x, corner.y });
            corner.x = place.x;
            corner.y = place.y;
        }
        waiting.batches.back().end = waiting.quads.size();
    }
}

const Transform& transform()
{
    return s.transform;
}

const Node* visitedNode()
{
    return s.visited;
}

TransformScope::TransformScope(const Transform& nodeToWorld, const Node* visited)
    : m_before(s.transform)
    , m_visitedBefore(s.visited)
{
    s.transform = nodeToWorld;
    s.visited = visited;
}

TransformScope::~TransformScope()
{
    s.transform = m_before;
    s.visited = m_visitedBefore;
}

DrawState drawState()
{
    // These values are read from GL, since the host and the director set the frame buffer and its viewport.
    auto& state = s.drawState;
    GLint viewport[4];
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &state.framebuffer);
    glGetIntegerv(GL_VIEWPORT, viewport);
    state.viewport = { viewport[0], viewport[1], viewport[2], viewport[3] };
    return state;
}

void setDrawState(const DrawState& state)
{
    auto old = drawState();
    if (state == old)
        return;
    // Each waiting quad keeps the scissor and the blending that it was added with. So the waiting quads must be flushed
    // only if another setting changes.
    auto rest = old;
    rest.scissor = state.scissor;
    rest.blend = state.blend;
    rest.alphaAbove = state.alphaAbove;
    bool sameTarget = rest == state;
    if (!sameTarget)
        flush();
    s.drawState = state;
    s.waiting.joined = false;
    if (s.waiting.quads.empty())
        tellScissor(state.scissor);
    if (sameTarget)
        return;
    if (state.framebuffer != old.framebuffer)
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(state.framebuffer));
    if (state.viewport != old.viewport)
        glViewport(state.viewport.x, state.viewport.y, state.viewport.width, state.viewport.height);
    state.clips ? glEnable(GL_STENCIL_TEST) : glDisable(GL_STENCIL_TEST);
    // A node is drawn only where the bits of all clipping nodes around it are set. For the nodes of a stencil, only the
    // clipping nodes inside that stencil count.
    int tested = (1 << state.clips) - 1;
    if (state.writtenClip)
        tested &= ~(state.writtenClip * 2 - 1);
    glStencilFunc(GL_EQUAL, 0xff, GLuint(tested));
    glStencilMask(GLuint(state.writtenClip));
    glStencilOp(GL_KEEP, GL_KEEP, state.erasesClip ? GL_ZERO : GL_REPLACE);
    GLboolean shows = !state.writtenClip;
    glColorMask(shows, shows, shows, shows);
}

const Matrix& projection()
{
    return s.drawState.projection ? *s.drawState.projection : Director::get().getProjection();
}

Matrix flatProjection(Size size)
{
    return { 2 / size.width, 0, 0, 0, 0, 2 / size.height, 0, 0, 0, 0, -1 / 1024.0f, 0, -1, -1, 0, 1 };
}

Matrix multiply(const Matrix& outer, const Matrix& inner)
{
    Matrix product;
    for (int column = 0; column < 4; ++column)
        for (int row = 0; row < 4; ++row) {
            float sum = 0;
            for (int i = 0; i < 4; ++i)
                sum += outer[i * 4 + row] * inner[column * 4 + i];
            product[column * 4 + row] = sum;
        }
    return product;
}

}

}
