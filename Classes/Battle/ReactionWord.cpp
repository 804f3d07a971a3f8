#include "Battle/ReactionWord.h"

#include "Base/GameSize.h"
#include "engine/action/actions.h"
#include "engine/draw/sprite.h"

#include <algorithm>
#include <cmath>

using namespace engine;

Sprite* makeReactionWord(const std::string& frame, float delay, float peakScale)
{
    constexpr float kRestScale = 1.4f;
    auto* word = Sprite::createWithFrameName(frame);
    if (!word)
        return nullptr;
    word->setScale(kRestScale);
    word->setOpacity(0);
    word->runAction(Sequence::create({
        Delay::create(delay),
        EaseIn::create(Spawn::create(ScaleTo::create(0.2f, peakScale), FadeIn::create(0.2f)), 4),
        EaseIn::create(ScaleTo::create(0.2f, kRestScale), 4),
        Delay::create(0.4f),
        EaseIn::create(Spawn::create(ScaleTo::create(0.2f, 4, 0.2f), FadeOut::create(0.2f)), 4),
        RemoveSelf::create(),
    }));
    return word;
}

Point readablePlace(Point onField, float width)
{
    const float margin = std::min(width, kGameSize.width) / 2;
    return { std::clamp(onField.x, margin, kGameSize.width - margin), std::min(onField.y, kGameSize.height - 110) };
}

Point titlePlace(Point onField, float width)
{
    // The pets cover a strip of width kPets at each side of the field. The handle of the open turn order covers a width
    // of kSpeedOrder, at the height kSpeedOrderHeight.
    constexpr float kPets = 84, kSpeedOrder = 122, kSpeedOrderHeight = 480;
    const bool besideHandle = std::abs(onField.y - kSpeedOrderHeight) < 64;
    return readablePlace(onField, width + 2 * (besideHandle ? kSpeedOrder : kPets));
}
