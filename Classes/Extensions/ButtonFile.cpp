/*
 * Applies captions and looks to the small button files that ButtonFile describes. Both functions
 * find the members by the names in that description, and files without a caption skip the text
 * part.
 */
#include "Extensions/ButtonFile.h"

#include "engine/text/bitmap_label.h"
#include "engine/ui/button.h"
#include "engine/ui/tap.h"
#include "Extensions/ZQCCBNode.h"

#include <string>

using namespace engine;

// For comparing captions: a caption in which only a price or a countdown has changed counts as the same.
static std::string withoutDigits(std::string text)
{
    // "Buy 100" and "Buy 90" both become "Buy ", so they count as equal.
    std::erase_if(text, [](char c) { return c >= '0' && c <= '9'; });
    return text;
}

void setCaption(ZQCCBNode& node, const ButtonFile& file, const DisplayText& text)
{
    constexpr float kRims = 24;
    if (!file.caption)
        return;
    node.with<BitmapLabel>(file.caption, [&](BitmapLabel& caption) {
        // Must be computed before setString replaces the old text. An empty old caption means a
        // first filling, not a change.
        const bool isOther = !caption.getString().empty() && withoutDigits(caption.getString()) != withoutDigits(text);
        caption.setString(text);
        if (isOther && caption.isRunning())
            node.with<Button>(file.button, debounceTaps);
    });
    // A button 200 points wide leaves 176 for its caption.
    node.fitChildWidth(file.caption, node.getChildContentSize(file.button).width - kRims);
}

// The colours match the styles "button.gold", "caption.gold" and so on in scene files.
void setLook(ZQCCBNode& node, const ButtonFile& file, ButtonLook look)
{
    // Indexed by ButtonLook, so the order must match the enum. Jade when pressed gives
    // "btn_jade_on.png".
    constexpr const char* kNames[] = { "gold", "jade", "slate", "red" };
    node.with<Button>(file.button, [&](Button& button) {
        for (auto [state, ending] : { std::pair { kNormal, "" }, { kHighlighted, "_on" } }) {
            auto picture = format("publish/Common/UI/common_m.plist#btn_%s%s.png", kNames[int(look)], ending);
            button.setBackgroundFrame(FrameCache::find(picture), state);
        }
    });
    if (!file.caption)
        return;
    node.with<BitmapLabel>(file.caption, [&](BitmapLabel& caption) {
        caption.setFontFile(look == ButtonLook::Gold ? "publish/font/on_gold.fnt" : "publish/font/wenzi_anniu03.fnt");
    });
}
