/*
 * Registers two cases about sprites. The first moves 5,000 of them and compares our frame with the
 * same picture drawn by SDL's renderer; the second compares still pages of different length. Both
 * renderers run in one process but in GL contexts of their own, so the current context has to
 * change hands in each round of the first case.
 */
#include "benchmarks/bench.h"
#include "benchmarks/stage.h"
#include "engine/draw/sprite.h"
#include "engine/node/layer.h"

#include <random>
#include <SDL2/SDL.h>
#include <stdexcept>

using namespace engine;

namespace {

constexpr int kWidth = 640, kHeight = 960;
constexpr int kSheet = 64, kTile = 8; // width and height in pixels, of the sheet and of each picture on it

// Moves many small pictures across the frame, all taken from one sheet.
class Swarm {
public:
    // The seed is fixed, so swarms of the same size start and move alike. Speeds run from -2 to
    // 1.96 pixels a step on both axes.
    explicit Swarm(int count)
    {
        std::mt19937 random(1);
        for (int i = 0; i < count; ++i)
            m_flies.push_back({ { float(random() % kWidth), float(random() % kHeight) },
                { float(random() % 100) / 25 - 2, float(random() % 100) / 25 - 2 } });
    }
    // Moves all tiles, and passes each one's index and new position to `place`.
    void move(auto place)
    {
        for (size_t i = 0; i < m_flies.size(); ++i) {
            auto& [at, speed] = m_flies[i];
            at += speed;
            // A tile may leave the frame for one step, because only its speed changes: from 639
            // with speed 1.5 it goes to 640.5, and then back to 639.
            if (at.x < 0 || at.x > kWidth)
                speed.x = -speed.x;
            if (at.y < 0 || at.y > kHeight)
                speed.y = -speed.y;
            place(i, at);
        }
    }
    // The sheet has 8 rows of 8 tiles, which repeat after 64. Tile 19 is in column 3 and row 2, at
    // (24, 16).
    static Rect tile(size_t i) { return { float(i % 8) * kTile, float(i / 8 % 8) * kTile, kTile, kTile }; }

private:
    struct Fly {
        Point at, speed;
    };
    std::vector<Fly> m_flies;
};

std::vector<uint8_t> sheet()
{
    std::vector<uint8_t> pixels(size_t(kSheet) * kSheet * 4);
    for (size_t i = 0; i < pixels.size(); ++i)
        pixels[i] = i % 4 == 3 ? 255 : uint8_t(i * 31);
    return pixels;
}

// SDL's renderer, with which our renderer is compared. Both draw on the same kind of surface, and use the same blending
// and filter.
class SdlRenderer {
public:
    // Our context must be current at this point, since it's remembered here and SDL's renderer
    // then makes its own current. The hints come before the renderer and the texture, because SDL
    // reads them when it creates these.
    SdlRenderer()
        : m_ourWindow(SDL_GL_GetCurrentWindow())
        , m_ourContext(SDL_GL_GetCurrentContext())
    {
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
        m_window = SDL_CreateWindow("", 0, 0, kWidth, kHeight, SDL_WINDOW_OPENGL);
        m_renderer = SDL_CreateRenderer(m_window, -1, SDL_RENDERER_ACCELERATED);
        if (!m_renderer)
            throw std::runtime_error(std::string("SDL has no renderer: ") + SDL_GetError());
        m_texture = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, kSheet, kSheet);
        SDL_UpdateTexture(m_texture, nullptr, sheet().data(), kSheet * 4);
        SDL_SetTextureBlendMode(m_texture, SDL_BLENDMODE_BLEND);
    }
    ~SdlRenderer()
    {
        // This also frees the texture.
        SDL_DestroyRenderer(m_renderer);
        SDL_DestroyWindow(m_window);
        giveBack();
    }

    void frame(Swarm& swarm)
    {
        SDL_SetRenderDrawColor(m_renderer, 0, 0, 0, 255);
        SDL_RenderClear(m_renderer);
        swarm.move([&](size_t i, Point at) {
            auto tile = Swarm::tile(i);
            SDL_Rect part { int(tile.minX()), int(tile.minY()), kTile, kTile };
            // Positions are centres, with y going up, but SDL wants the top left corner, with y
            // going down. (100, 200) becomes (96, 756).
            SDL_FRect place { at.x - kTile / 2.0f, float(kHeight) - at.y - kTile / 2.0f, kTile, kTile };
            SDL_RenderCopyF(m_renderer, m_texture, &part, &place);
        });
        SDL_RenderPresent(m_renderer);
        // Waits for the GPU, so that its work counts in the time.
        glFinish();
    }
    void giveBack() { SDL_GL_MakeCurrent(m_ourWindow, m_ourContext); }

private:
    SDL_Window* m_ourWindow;
    SDL_GLContext m_ourContext;
    SDL_Window* m_window;
    SDL_Renderer* m_renderer;
    SDL_Texture* m_texture;
};

Measure sprites()
{
    constexpr int kCount = 5000;
    auto* scene = newStage();
    auto* texture = Texture::fromPixels(kSheet, kSheet, sheet());
    std::vector<Sprite*> nodes;
    for (size_t i = 0; i < kCount; ++i) {
        nodes.push_back(Sprite::create(texture, Swarm::tile(i)));
        scene->addChild(nodes.back());
    }
    SdlRenderer sdl;
    // Each side moves its own swarm, one step a round, so both draw the same positions.
    Swarm ours(kCount), theirs(kCount);
    return compare(
        [&] {
            sdl.giveBack();
            ours.move([&](size_t i, Point at) { nodes[i]->setPosition(at); });
            drawFrame();
        },
        [&] { sdl.frame(theirs); }, 100);
}

// Creates sprites in groups of 50, as in the game's screens.
Node* stillNodes(int count)
{
    auto* texture = Texture::fromPixels(kSheet, kSheet, sheet());
    auto* page = Node::create();
    Node* group = nullptr;
    // One step is enough to place the sprites. Index 0 creates the first group, so `group` is set
    // before it's used; 10,000 sprites make 200 groups.
    Swarm(count).move([&](size_t i, Point at) {
        if (i % 50 == 0)
            page->addChild(group = Node::create());
        auto* sprite = Sprite::create(texture, Swarm::tile(i));
        sprite->setPosition(at);
        group->addChild(sprite);
    });
    return page;
}

// Compares how long it takes to draw 10,000 still nodes and 1,000 still nodes.
Measure growth()
{
    auto* scene = newStage();
    auto *many = stillNodes(10000), *few = stillNodes(1000);
    scene->addChild(many);
    scene->addChild(few);
    // Both pages stay in the scene, and each frame hides one of them. If the time grew only with
    // the number of sprites, the ratio would be 10.
    auto show = [](Node* shown, Node* hidden) {
        shown->setVisible(true);
        hidden->setVisible(false);
        drawFrame();
    };
    return compare([&] { show(many, few); }, [&] { show(few, many); }, 100);
}

}

void addSpriteCases(Bench& bench)
{
    bench.add("engine.sprites", sprites);
    bench.add("engine.growth", growth);
}
