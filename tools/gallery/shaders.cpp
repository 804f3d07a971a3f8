// Shows the shaders and movements that battles use for fighters, each on a figure of its own.
#include "Battle/render/effects/EffectActions.h"
#include "Battle/render/effects/RenderTextureStroke.h"
#include "Battle/render/effects/ShaderSprite.h"
#include "Battle/render/effects/ShakeAction.h"
#include "engine/action/actions.h"
#include "engine/draw/nine_slice.h"
#include "engine/draw/render_texture.h"
#include "engine/text/label.h"
#include "tools/gallery/page.h"

using namespace engine;

namespace {

constexpr const char* kFigure = "publish/gallery/figure.png";

// The default argument is evaluated anew for each call, so figures are never shared between
// holders. The anchor at the bottom centre puts the feet on the holder's origin.
Sprite* standing(Node& holder, Sprite* figure = Sprite::create(kFigure))
{
    figure->setAnchorPoint({ 0.5f, 0 });
    holder.addChild(figure);
    return figure;
}

// Repeats the action with half a second of rest after each round.
void again(Node* node, Action* action)
{
    node->runAction(RepeatForever::create(Sequence::create(action, Delay::create(0.5f))));
}

// One row for each example. A function receives a holder of its own and adds what it wants to
// show; shadersPage takes care of the place and the label, so a new example needs just a new row.
const struct {
    const char* name;
    void (*show)(Node& holder);
} kShaderShows[] = {
    { "Water", [](Node& holder) { standing(holder, ShaderSprite::create(kFigure, "publish/gallery/figure_m.png")); } },
    { "Stroke",
        [](Node& holder) {
            auto* outline = RenderTextureStroke::createStroke(standing(holder), 6, { 255, 200, 80 }, 255);
            outline->setAnchorPoint({});
            outline->setPositionX(0);
            // Order -1 puts the outline behind the figure it was made from.
            holder.addChild(outline, -1);
        } },
    { "Grey", [](Node& holder) { RenderTextureStroke::setGray(standing(holder), true); } },
    { "Glow", [](Node& holder) { standing(holder, RenderTextureStroke::createGlow(Sprite::create(kFigure))); } },
    { "Radial blur",
        [](Node& holder) {
            auto* blurred = RenderTextureStroke::createBlur(Sprite::create("publish/gallery/face_5.png"));
            // Makes the picture 260 high whatever the size of its texture. The position below is
            // half of that, so that its foot is level with the figures'.
            blurred->setScale(260 / blurred->getContentSize().height);
            blurred->setPositionY(130);
            holder.addChild(blurred);
        } },
    { "Shake", [](Node& holder) { again(standing(holder), ShakeAction::create(0.4f, 4, 0, 1, false)); } },
    { "Free fall",
        [](Node& holder) {
            // The figure is made once, when the capture is set up, but each round gives it a new
            // fall. A fall lasts 0.35 seconds and a round 0.5, so one ends before the next begins.
            again(&holder, Call::create([figure = standing(holder)] {
                figure->runAction(FreeFallAction::create(0.35f, 60, {}));
            }));
        } },
    { "Shadow",
        [](Node& holder) {
            auto* figure = standing(holder);
            auto* dash = MoveBy::create(0.3f, { 50, 0 });
            // The dash there and back takes 0.6 seconds and the shadow 0.9. Spawn waits for the
            // longer one, so with the pause a round lasts 1.4 seconds.
            again(figure,
                Spawn::create(ShadowAction::create(0.9f, { 60, 90, 160 }, figure->getTexture()),
                    Sequence::create(dash, dash->reverse())));
        } },
    { "Content size",
        [](Node& holder) {
            auto* panel = NineSlice::createWithFrame(galleryFrame("panel.png"));
            // In both rectangles the second number is half of the last (50 of 100, 130 of 260), so
            // a panel placed by its centre grows upwards from the origin.
            auto* grow = ContentSizeAction::create(0.6f, { 0, 50, 100, 100 }, { 0, 130, 190, 260 });
            again(panel, Sequence::create(grow, grow->reverse()));
            holder.addChild(panel);
        } },
};

}

Page* shadersPage()
{
    auto* page = make<Page>();
    for (int i = 0; auto& [name, show] : kShaderShows) {
        auto* holder = Node::create();
        // Three columns, filled from the top left. Example 5 is in column 2 of row 1, at (520,
        // 348).
        holder->setPosition(float(120 + i % 3 * 200), float(636 - i / 3 * 288));
        holder->setScale(0.85f);
        show(*holder);
        auto* label = Label::create(name, "", 26);
        label->setPositionY(-28);
        holder->addChild(label);
        page->addChild(holder);
        ++i;
    }
    return page;
}
