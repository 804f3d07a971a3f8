/*
 * Lets other drawing go into a texture and shows that texture through a child sprite. begin()
 * redirects drawing to the texture's frame buffer, and end() puts back the state from before. The
 * saved states form a stack, so the pairs can nest; clear() and save() are such pairs themselves.
 * keepCopies() reads the drawn pixels of the living textures into memory, and restoreAll()
 * attaches the textures to their frame buffers again.
 */
#include "engine/draw/render_texture.h"

#include "engine/base/log.h"
#include "engine/draw/image.h"
#include "engine/file/files.h"

#include <algorithm>
#include <GLES2/gl2ext.h>

namespace engine {

namespace {
auto& livingTargets = *new std::vector<RenderTexture*>;
}

RenderTexture* RenderTexture::create(int width, int height)
{
    return make<RenderTexture>(width, height);
}

bool RenderTexture::init(int width, int height)
{
    GLint largest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    if (width <= 0 || height <= 0 || width > largest || height > largest) {
        logError("Can't create a render texture of %d x %d", width, height);
        return false;
    }
    setAnchorPoint({ 0.5f, 0.5f });
    m_texture = Texture::make(width, height, {});
    m_texture->m_format = PixelFormat::RGBA8888;
    m_texture->m_drawnInto = true;
    // Reserves storage without pixels, so the content is undefined until the clear() below.
    m_texture->upload(nullptr);
    m_projection = gl::flatProjection(m_texture->getContentSize());

    glGenFramebuffers(1, &m_framebuffer);
    glGenRenderbuffers(1, &m_stencil);
    livingTargets.push_back(this);
    if (!attach())
        return false;
    clear(0, 0, 0, 0);

    m_sprite = Sprite::create(m_texture);
    // GL counts rows from the bottom, so the drawn picture would otherwise appear upside down.
    m_sprite->setFlipY(true);
    addChild(m_sprite);
    return true;
}

RenderTexture::~RenderTexture()
{
    std::erase(livingTargets, this);
    glDeleteFramebuffers(1, &m_framebuffer);
    glDeleteRenderbuffers(1, &m_stencil);
}

bool RenderTexture::attach()
{
    auto before = gl::drawState();
    int width = m_texture->getPixelsWide(), height = m_texture->getPixelsHigh();
    // Binding creates the object if GL doesn't know the name yet, so this also works when
    // restoreAll() calls it in a new context.
    glBindFramebuffer(GL_FRAMEBUFFER, m_framebuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, m_stencil);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, m_texture->handle(), 0);
    // Some devices support a stencil buffer only combined with a depth buffer.
    bool complete = false;
    for (GLenum kind : { GL_STENCIL_INDEX8, GL_DEPTH24_STENCIL8_OES }) {
        glRenderbufferStorage(GL_RENDERBUFFER, kind, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, m_stencil);
        complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
        if (complete)
            break;
    }
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before.framebuffer));
    if (!complete)
        logError("This device can't render into a texture of %d x %d", width, height);
    return complete;
}

void RenderTexture::begin()
{
    // The identity transform makes drawing start from the texture's own origin, whatever node is
    // being visited.
    m_outside.push_back({ gl::drawState(), std::make_unique<gl::TransformScope>(Transform {}) });
    gl::DrawState inside;
    inside.framebuffer = GLint(m_framebuffer);
    inside.viewport = { 0, 0, m_texture->getPixelsWide(), m_texture->getPixelsHigh() };
    // Points into this object, which therefore has to stay alive until end().
    inside.projection = &m_projection;
    gl::setDrawState(inside);
}

void RenderTexture::beginWithClear(float r, float g, float b, float a)
{
    begin();
    GLfloat before[4];
    glGetFloatv(GL_COLOR_CLEAR_VALUE, before);
    glClearColor(r, g, b, a);
    glClear(GL_COLOR_BUFFER_BIT);
    glClearColor(before[0], before[1], before[2], before[3]);
}

void RenderTexture::end()
{
    if (m_outside.empty())
        return;
    // The state is read from the entry before pop_back() destroys it along with its
    // TransformScope.
    gl::setDrawState(m_outside.back().state);
    m_outside.pop_back();
}

void RenderTexture::clear(float r, float g, float b, float a)
{
    beginWithClear(r, g, b, a);
    end();
}

bool RenderTexture::save(const std::string& name)
{
    begin();
    Image image = readPixels(m_texture->getPixelsWide(), m_texture->getPixelsHigh());
    end();
    // PNG has straight alpha, while the pixels read are premultiplied.
    image.unpremultiply();
    auto path = Files::getWritablePath() + name;
    // The name may contain folders: for "shots/a.png", the folder shots is created first.
    Files::createFolder(path.substr(0, path.rfind('/')));
    return Files::writeFile(path, encodePng(image));
}

void RenderTexture::keepCopies()
{
    // Reads the textures through a temporary frame buffer. A texture can outlive its RenderTexture, whose own frame
    // buffer is then gone.
    auto before = gl::drawState();
    GLuint framebuffer = 0;
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    for (auto* texture : Texture::all()) {
        if (!texture->m_drawnInto)
            continue;
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->handle(), 0);
        // The cast makes the whole product a size_t, as an int could overflow. glReadPixels gives
        // the bottom row first, which is also the order in which GL takes a texture's rows, so
        // nothing is flipped.
        texture->m_pixels.resize(size_t(texture->m_width) * texture->m_height * 4);
        glReadPixels(0, 0, texture->m_width, texture->m_height, GL_RGBA, GL_UNSIGNED_BYTE, texture->m_pixels.data());
    }
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before.framebuffer));
    glDeleteFramebuffers(1, &framebuffer);
}

void RenderTexture::restoreAll()
{
    // attach() uses the texture's handle, so the textures must have valid ones before this.
    // Nothing is cleared, which leaves their pixels as they are.
    for (auto* target : livingTargets)
        target->attach();
}

}
