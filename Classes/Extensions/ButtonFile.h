#pragma once

class DisplayText;
class ZQCCBNode;

// A small scene file with one button and its caption. Screens place it into their holder nodes.
struct ButtonFile {
    const char* path;
    const char* button; // a member's name, as is `caption`
    const char* caption = nullptr; // a bitmap label
};

inline constexpr ButtonFile kWideButton { "publish/Common/UI/anniu.ccbi", "button", "label" }; // 200 x 72
inline constexpr ButtonFile kShortButton { "publish/Common/UI/btn_short.ccbi", "button", "label" }; // 160 x 64
inline constexpr ButtonFile kRowButton { "publish/Common/UI/btn_small.ccbi", "action_btn", "content_str" }; // 128 x 64
inline constexpr ButtonFile kDialogButton { "publish/Common/UI/btn_02.ccbi", "compareBtn", "cmpBtnWenzi" }; // 220 x 72
// For a TabStrip
inline constexpr ButtonFile kTab { "publish/Common/UI/yeqian.ccbi", "yeqian_btn", "name_str" }; // 160 x 64
inline constexpr ButtonFile kCountingTab { "publish/Common/UI/yeqian_num.ccbi", "yeqian_btn", "name_str" }; // 148 x 64
// 140 x 64: four stand side by side in a window
inline constexpr ButtonFile kWindowTab { "publish/Common/UI/yeqian_small02.ccbi", "action_btn", "string_label" };
inline constexpr ButtonFile kRoundChoice { "publish/Common/UI/round_chose.ccbi", "round_btn" }; // 64 x 64

enum class ButtonLook {
    Gold, // the screen's main action
    Jade, // other actions
    Slate, // leaving and cancelling
    Red, // destructive actions
};

void setCaption(ZQCCBNode& node, const ButtonFile& file, const DisplayText& text); // a long one is drawn smaller
void setLook(ZQCCBNode& node, const ButtonFile& file, ButtonLook look);
