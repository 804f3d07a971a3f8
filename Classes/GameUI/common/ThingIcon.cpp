/*
 * Builds the icon of a thing from whichever scene file a ThingLayout describes. init looks the
 * thing up, loads the file and then fills in picture, mark, name and count, skipping optional
 * members that the layout leaves null. The free functions at the end do the sizing, both for init
 * and for screens that fill in their own files.
 */
#include "GameUI/common/ThingIcon.h"

#include "Base/ZQStringTool.h"
#include "engine/draw/frame.h"
#include "engine/text/bitmap_label.h"
#include "engine/ui/button.h"
#include "Extensions/LabelFit.h"

#include <algorithm>
#include <climits>

using namespace engine;

static constexpr float kThingPictureWidth = 96, kThingNameSize = 20, kThingNameWidth = 124, kThingCountWidth = 80;

static std::string amountText(int64_t amount, bool isShort)
{
    // The short form takes an int, so larger amounts are capped first: 3,000,000,000 becomes
    // 2,147,483,647 instead of overflowing. The long form keeps all 64 bits.
    return isShort ? ZQStringTool::GetNumShort(int(std::min<int64_t>(amount, INT_MAX))) : std::to_string(amount);
}

// Scales a name to the line's height, since the fonts have different sizes. A long name is broken into two lines,
// because a bitmap label doesn't do that itself.
static void fitLetters(BitmapLabel& label, std::string name)
{
    constexpr float kLineHeight = 28;
    label.setString(name);
    const float scale = std::min(1.f, kLineHeight / std::max(label.getContentSize().height, 1.f));
    if (label.getContentSize().width * scale > kThingNameWidth) {
        // Breaks at the space nearest to the middle. "Sword of the Ancients" has 21 letters, so
        // the middle is 10, with spaces at 8 and 12. On a tie the earlier one wins, which gives
        // "Sword of" and "the Ancients". If there is no space after the middle, npos makes that
        // distance huge, so the earlier space is taken. A name without spaces stays on one line.
        const size_t middle = name.size() / 2, before = name.rfind(' ', middle), after = name.find(' ', middle);
        const size_t gap = before != name.npos && middle - before <= after - middle ? before : after;
        if (gap != name.npos)
            label.setString(name.replace(gap, 1, "\n"));
    }
    // The width is measured again because the break has changed it. A single word 248 points wide
    // is scaled to 0.5 at most.
    label.setScale(std::min(scale, kThingNameWidth / std::max(label.getContentSize().width, 1.f)));
}

bool ThingIcon::init(const ThingLayout& layout, Thing thing, int64_t count)
{
    // The lookup comes first, so an unknown thing fails before a scene file is loaded.
    auto content = thing.find();
    if (!content || !initWithFile(layout.path))
        return false;
    showPicture(layout.picture, content->icon);
    showMark(layout, thing.mark());
    if (layout.name) {
        // The font has to be set before the name, because showThingName measures the letters.
        if (auto* lettered = as<BitmapLabel>(member(layout.name)))
            lettered->setFontFile(thing.nameFont());
        showThingName(*this, layout.name, thing.isAmount() ? amountText(count, layout.shortAmounts) : content->name);
    }
    if (layout.count)
        showThingCount(*this, layout.count, count);
    // The count and its background are hidden together. For amounts the name already shows the
    // number.
    for (auto* part : { layout.count, layout.countBack })
        if (part)
            setChildVisible(part, count > 1 && !thing.isAmount());
    if (layout.button) {
        setBtnSwallEvent(layout.button, false);
        bind(this, { { layout.button, [thing] { thing.open(); } } });
    }
    return true;
}

void ThingIcon::showPicture(const char* name, const std::string& path)
{
    // Some layouts, such as kStageAwardIcon, name the same button as picture and as tap target. A
    // button gets the frame as its background, without the width limit that showThingPicture
    // applies.
    if (auto* button = as<Button>(member(name)))
        button->setBackgroundFrame(FrameCache::find(path));
    else
        showThingPicture(*this, name, path);
}

void ThingIcon::showMark(const ThingLayout& layout, Thing::Mark mark)
{
    // Indexed by Thing::Mark, in the same order as kFrames in frameOf. The first entry stands for
    // no mark.
    const char* const sprites[] = { nullptr, layout.soul, layout.fragment, layout.petSoul };
    // Hides the sprites before one is shown. A layout may use one sprite for several marks, so
    // hiding the unused ones afterwards could hide the right one too.
    for (auto* sprite : sprites)
        if (sprite)
            setChildVisible(sprite, false);
    if (auto* sprite = sprites[mark]) {
        setSpriteFrame(sprite, frameOf(mark));
        setChildVisible(sprite, true);
    }
    // The background follows the sprite: it stays hidden if the layout has no sprite for this
    // mark.
    if (layout.markBack)
        setChildVisible(layout.markBack, sprites[mark]);
}

std::string frameOf(Thing::Mark mark)
{
    // The first entry names no picture, so callers should ask for a frame only when there is a
    // mark.
    constexpr const char* kFrames[] = { "", "yuanshen_jb.png", "zhuangbeisuipian.png", "jingpo.png" };
    return std::string("publish/Common/UI/common_m.plist#") + kFrames[mark];
}

void showThingPicture(ZQCCBNode& file, const std::string& sprite, const std::string& path)
{
    file.setSprite(sprite, path);
    file.fitChildWidth(sprite, kThingPictureWidth);
}

void showThingName(ZQCCBNode& file, const std::string& label, const std::string& name)
{
    if (auto* text = as<Label>(file.member(label))) {
        text->setFontSize(kThingNameSize);
        text->setString(name);
        return shrinkToFit(*text);
    }
    file.with<BitmapLabel>(label, [&](BitmapLabel& letters) { fitLetters(letters, name); });
}

void showThingCount(ZQCCBNode& file, const std::string& label, int64_t count)
{
    file.setLableTTF(label, count);
    file.fitChildWidth(label, kThingCountWidth);
}
