#pragma once

class DisplayText;
class ZQCCBNode;

// A small scene file that contains one button and its caption. Screens place it into their holder nodes.
struct ButtonFile {
    const char* path;
    const char* button; // name of the button's member
    const char* caption = nullptr; // name of the caption's member, a bitmap label
};

inline constexpr ButtonFile kWideButton { "publish/Common/UI/anniu.ccbi", "button", "label" }; // 200 x 72 points
inline constexpr ButtonFile kShortButton { "publish/Common/UI/btn_short.ccbi", "button", "label" }; // 160 x 64 points
// 128 x 64 points.
inline constexpr ButtonFile kRowButton { "publish/Common/UI/btn_small.ccbi", "action_btn", "content_str" };
// 220 x 72 points.
inline constexpr ButtonFile kDialogButton { "publish/Common/UI/btn_02.ccbi", "compareBtn", "cmpBtnWenzi" };
// Tabs, for a TabStrip.
inline constexpr ButtonFile kTab { "publish/Common/UI/yeqian.ccbi", "yeqian_btn", "name_str" }; // 160 x 64 points
// 148 x 64 points.
inline constexpr ButtonFile kCountingTab { "publish/Common/UI/yeqian_num.ccbi", "yeqian_btn", "name_str" };
// 140 x 64 points, so that four fit side by side in a window.
inline constexpr ButtonFile kWindowTab { "publish/Common/UI/yeqian_small02.ccbi", "action_btn", "string_label" };
inline constexpr ButtonFile kRoundChoice { "publish/Common/UI/round_chose.ccbi", "round_btn" }; // 64 x 64 points

enum class ButtonLook {
    Gold, // the screen's main action
    Jade, // other actions
    Slate, // leaving and cancelling
    Red, // destructive actions
};

// A caption that is too wide is drawn smaller. If a button on stage gets a different caption, for example "Delete"
// instead of "Claim", it now does something else. So it ignores double taps for a moment (debounceTaps).
void setCaption(ZQCCBNode& node, const ButtonFile& file, const DisplayText& text);
void setLook(ZQCCBNode& node, const ButtonFile& file, ButtonLook look);
