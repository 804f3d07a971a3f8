#include "Extensions/ButtonFile.h"

#include "engine/text/bitmap_label.h"
#include "engine/ui/button.h"
#include "Extensions/ZQCCBNode.h"

using namespace engine;

void setCaption(ZQCCBNode& node, const ButtonFile& file, const DisplayText& text)
{
    constexpr float kRims = 24;
    if (!file.caption)
        return;
    node.setLableBMFont(file.caption, text);
    node.fitChildWidth(file.caption, node.getChildContentSize(file.button).width - kRims);
}

// The colours match the styles "button.gold", "caption.gold" and so on in scene files.
void setLook(ZQCCBNode& node, const ButtonFile& file, ButtonLook look)
{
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
