// Shows the particle effects, each in a loop around a fighter.
#include "engine/draw/sprite.h"
#include "engine/ui/button.h"
#include "ParticleSystem/ZQParticleNode.h"
#include "ParticleSystem/ZQParticleSystem.h"
#include "tools/gallery/page.h"

#include <algorithm>

using namespace engine;

namespace {

// Each name is a button's caption, its node name and the name of a file in particles/. The
// position in this array is the button's tag, which `show` takes as its index.
constexpr const char* kEffects[] = { "cast_none", "cast_thunder", "cast_wind", "cast_earth", "cast_water", "cast_fire",
    "hit_none", "hit_thunder", "hit_wind", "hit_earth", "hit_water", "hit_fire", "heal", "raise", "lower", "fangyu",
    "death", "cw_skill_fuhuo", "cw_skill_zibao", "meteors_up", "meteors_down" };

// Touching a button replaces the layers on the stage through `show`, and the scheduled `playAgain`
// restarts them whenever they have all finished.
class EffectsPage : public Page {
public:
    static EffectsPage* create() { return make<EffectsPage>(); }

    bool init() override
    {
        if (!Page::init())
            return false;
        m_stage = Node::create();
        m_stage->setPosition(320, 505);
        addChild(m_stage);
        auto* plate = Sprite::createWithFrame(galleryFrame("plate.png"));
        m_stage->addChild(plate);
        auto* fighter = Sprite::create("publish/gallery/figure.png");
        fighter->setPosition(0, 115);
        fighter->setScale(0.9f);
        m_stage->addChild(fighter);

        constexpr int kColumns = 4;
        for (int i = 0; i < int(std::size(kEffects)); ++i) {
            auto* button = Button::create(kEffects[i], "", 18);
            button->setName(kEffects[i]);
            button->setTag(i);
            for (auto [state, frame] : { std::pair { kNormal, "tab.png" }, { kHighlighted, "tab_on.png" } })
                button->setBackgroundFrame(galleryFrame(frame), state);
            button->setPreferredSize({ 150, 42 });
            // Four buttons fill a row from the left. Button 6 is in column 2 of row 1, at (398,
            // 223), and the last of the 21 is alone in row 5, at (86, 35).
            button->setPosition(float(86 + 156 * (i % kColumns)), float(270 - 47 * (i / kColumns)));
            button->addTarget(Callback(this, &EffectsPage::onEffect), kTouchUpInside);
            addChild(button, 1);
            m_buttons.push_back(button);
        }
        // This must follow the loop, because `show` highlights a button from `m_buttons`.
        show(0);
        schedule(&EffectsPage::playAgain);
        return true;
    }

private:
    void onEffect(Object* sender, int) { show(as<Node>(sender)->getTag()); }

    void show(int index)
    {
        for (auto* button : m_buttons)
            button->setHighlighted(button->getTag() == index);
        // The layers must leave the stage before the list is cleared, since the list is how the
        // page finds them.
        for (auto& layer : m_layers)
            layer->removeFromParent();
        m_layers.clear();
        auto& effects = *ZQParticleSystem::Instance();
        auto* effect = effects.Load("particles/" + std::string(kEffects[index]) + ".ptx");
        // If the effect can't be loaded, its button stays highlighted and the fighter stands
        // alone, because the old layers are already gone.
        if (!effect)
            return;
        m_layers = effects.GetChildren(effect);
        bool isRaised = kEffects[index] == std::string_view("death"); // battles play this effect higher, too
        for (int i = 0; auto& layer : m_layers) {
            layer->setPosition(0, isRaised ? 120 : 0);
            m_stage->addChild(layer, i++ < 2 ? -1 : 1); // the first two layers are behind the fighter
        }
    }

    void playAgain(float)
    {
        // Short layers wait for the longest one, so that all start again together. For an empty
        // list the condition is true, but the loop then does nothing.
        if (std::all_of(m_layers.begin(), m_layers.end(), [](auto& layer) { return layer->isFinished(); }))
            for (auto& layer : m_layers)
                layer->play(0.4f);
    }

    // The layers are placed relative to this node, so moving it moves the fighter and the effect
    // together.
    Node* m_stage = nullptr;
    std::vector<Button*> m_buttons;
    std::vector<Ref<ZQParticleNode>> m_layers;
};

}

Page* effectsPage()
{
    return EffectsPage::create();
}
