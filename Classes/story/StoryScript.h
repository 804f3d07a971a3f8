#pragma once

// The records in a file "story/scene_N.bin". Each record lists its fields in the file's order. The game's reader and
// the packer's writer both use these lists. An int has 16 bits, a text is preceded by its length, and an enum is
// written as its name. Positions are percentages of the 640 x 960 screen.

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

enum STORY_ANI_TYPE {
    STORY_ANI_NONE,
    STORY_ANI_MOVELEFT,
    STORY_ANI_MOVERIGHT,
    STORY_ANI_MOVEUP,
    STORY_ANI_MOVEDOWN,
    STORY_ANI_SCALE,
    STORY_ANI_SCALEY,
    STORY_ANI_SCALEX,
    STORY_ANI_FADE, // only for the speaker's head
};

enum STORY_ACTION_TYPE {
    STORY_ACTION_NONE,
    STORY_ACTION_EXIT,
    STORY_ACTION_GOTOSCENE,
    STORY_ACTION_GOTOSTEP, // `value` is the step's position; 0 ends the story
    STORY_ACTION_NEXT,
    STORY_ACTION_CHOICE, // remembers `value` for a later condition
    STORY_ACTION_SEND_CHAT_CHOICE,
    STORY_ACTION_ADMIRE_AWARD,
    STORY_ACTION_SHAKE, // shakes the stage for `value` milliseconds
};

enum STORY_MUSIC_ACTION {
    STORY_MUSIC_NONE,
    STORY_MUSIC_PLAY,
    STORY_MUSIC_STOP,
    STORY_MUSIC_PRELOAD,
    STORY_MUSIC_UNLOAD
};

// The names of each enum's values in the file, in the enum's order. Unknown names count as the first value.
inline std::span<const std::string_view> wordsOf(STORY_ANI_TYPE)
{
    static constexpr std::string_view kWords[] = { "", "moveleft", "moveright", "moveup", "movedown", "scale", "scaley",
        "scalex", "fade" };
    return kWords;
}
inline std::span<const std::string_view> wordsOf(STORY_ACTION_TYPE)
{
    static constexpr std::string_view kWords[] = { "", "exit", "gotoscene", "gotostep", "next", "choice",
        "send_chat_choice", "admire_award", "shake" };
    return kWords;
}
inline std::span<const std::string_view> wordsOf(STORY_MUSIC_ACTION)
{
    static constexpr std::string_view kWords[] = { "", "play", "stop", "preload", "unload" };
    return kWords;
}

// Stands for a text that the file contains, but the game doesn't use.
struct SpareText {
    void fields(auto& c) const
    {
        std::string text;
        c(text);
    }
};
inline constexpr SpareText kSpareText;

// Parts that several kinds of steps share

struct STORY_ANI_PARAM {
    STORY_ANI_TYPE inType {}, outType {};

    void fields(auto& c) { c(inType, outType); }
};

struct STORY_ACTION_PARAM {
    STORY_ACTION_TYPE type {};
    int value = 0;

    void fields(auto& c) { c(value, type); }
};

// The plate with the speaker's name. Its position is relative to the head.
struct STORY_TITLE_PARAM {
    std::string text, font;
    int x = 0, y = 0;

    void fields(auto& c) { c(x, y, text, kSpareText, font); }
};

// A small animation of the speaker's mood, placed relative to the head.
struct STORY_HEAD_TIP_PARAM {
    std::string name;
    int x = 0, y = 0, flip = 0;

    void fields(auto& c) { c(x, y, flip, name); }
};

struct STORY_HEAD_PARAM {
    STORY_TITLE_PARAM title;
    STORY_HEAD_TIP_PARAM tip;
    STORY_ANI_PARAM ani;
    std::string headName; // used if the speaker isn't a general
    int x = 0, y = 0;
    int toward = 0; // not 0: the portrait is mirrored
    int iconScale = 0; // percent; 0 keeps the previous scale
    int stay = 0; // not 0: the head stays on the stage when steps of other kinds follow
    int generalId = 0;

    void fields(auto& c)
    {
        c(x, y, toward, iconScale, stay, generalId, headName, kSpareText, kSpareText, ani, title, tip);
    }
};

struct STORY_MSG_PARAM {
    STORY_ANI_PARAM ani;
    std::string text, fontName, sound;
    int fontSize = 0, speed = 0, x = 0, y = 0;
    int wildcard = 0; // not 0: replaces "%todayitem%" with the gift that the courted general wishes for today
    int stay = 0, rich = 0;

    void fields(auto& c)
    {
        c(fontSize, x, y, speed, wildcard, stay, rich, fontName, text, kSpareText, ani, kSpareText, sound);
    }
};

// The eleven kinds of steps

struct STORY_TALK_PARAM {
    STORY_HEAD_PARAM head;
    STORY_MSG_PARAM msg;

    void fields(auto& c) { c(head, msg); }
};

struct STORY_OPTION_ITEM {
    std::string text, fontName, bgName;
    STORY_ACTION_PARAM action;
    int fontSize = 0;
    int slot = 0; // the answer's line in the panel, counted from the bottom
    int showTip = 0; // not 0: shows an arrow that points at the answer

    void fields(auto& c) { c(slot, showTip, bgName, fontSize, action.value, fontName, text, action.type); }
};

struct STORY_OPTION_PARAM {
    static constexpr unsigned kMostItems = 3;

    std::vector<STORY_OPTION_ITEM> items;
    STORY_HEAD_PARAM head;
    STORY_MSG_PARAM msg;
    STORY_ANI_PARAM ani;
    int x = 0, y = 0;
    int spacing = 0; // points between lines
    std::string panelBg; // not empty: shows a sheet of paper behind the answers

    void fields(auto& c)
    {
        int count = int(items.size());
        c(head, msg, count, x, y, spacing, kSpareText, ani, panelBg);
        c.list(items, count, kMostItems);
    }
};

struct STORY_ACTION_STEP_PARAM {
    STORY_ACTION_PARAM action;

    void fields(auto& c) { c(action); }
};

struct STORY_BUTTON_PARAM {
    STORY_ANI_PARAM ani; // in the file, but not used
    STORY_MSG_PARAM msg;
    std::string buttonName;
    STORY_ACTION_PARAM action;
    int x = 0, y = 0;

    void fields(auto& c) { c(x, y, action.value, buttonName, kSpareText, ani, action.type, msg); }
};

struct STORY_ADDCCB_PARAM {
    STORY_ANI_PARAM ani;
    std::string ccbName, timeline, talkText, sound;
    int ccbId = 0, x = 0, y = 0;
    int wait = 0; // not 0: the step lasts for its whole `duration`, to let the timeline end

    void fields(auto& c)
    {
        c(ccbId, x, y, wait, ccbName, kSpareText, ani.inType, timeline, talkText, kSpareText, kSpareText, sound);
    }
};

struct STORY_DELCCB_PARAM {
    STORY_ANI_PARAM ani;
    int ccbId = 0, wait = 0;
    std::string timeline;
    std::string fadeNode; // the name of a node in the scene file; a general's model with the same parent fades out

    void fields(auto& c) { c(ccbId, wait, ani.outType, timeline, fadeNode); }
};

struct STORY_MUSIC_PARAM {
    STORY_MUSIC_ACTION action {};
    std::string file;
    int soundId = -1; // `file` is only used if this is negative
    int loop = 0;

    void fields(auto& c) { c(soundId, loop, action, file); }
};

struct STORY_EFFECT_PARAM {
    STORY_MUSIC_ACTION action {};
    int soundId = -1; // `file` is only used if this is negative
    std::string file;

    void fields(auto& c) { c(soundId, action, file); }
};

struct STORY_CONDITION_ITEM {
    STORY_ACTION_PARAM action;

    void fields(auto& c)
    {
        int spare = 0;
        c(spare, action);
    }
};

struct STORY_CONDITION_PARAM {
    static constexpr unsigned kMostItems = 3;
    // Conditions check the player's last choice: "test" requires the choice 3, and any other condition requires -1.
    static constexpr std::string_view kTest = "test";
    static constexpr int kChoiceOfTest = 3;

    std::vector<STORY_CONDITION_ITEM> items; // if the condition is met, the first item's action runs, else the second's
    std::string condition;

    void fields(auto& c)
    {
        int count = int(items.size());
        c(count, condition);
        c.list(items, count, kMostItems);
    }
};

struct STORY_TOUCH_ITEM {
    STORY_ACTION_PARAM action;
    std::string nodeName;
    std::string userData; // a scene file that plays when the player touches the node

    void fields(auto& c) { c(action.value, nodeName, userData, action.type); }
};

struct STORY_TOUCH_PARAM {
    static constexpr unsigned kMostItems = 6;

    std::vector<STORY_TOUCH_ITEM> items;
    STORY_HEAD_PARAM head;
    STORY_MSG_PARAM msg;
    STORY_ANI_PARAM ani;
    std::string ccbName;
    int x = 0, y = 0;
    int scale = 0; // percent

    void fields(auto& c)
    {
        int count = int(items.size());
        c(head, msg, count, x, y, scale, ccbName, ani);
        c.list(items, count, kMostItems);
    }
};

struct STORY_ARTMSG_PARAM {
    STORY_ANI_PARAM ani;
    std::string ccbName, labelName, text;
    int x = 0, y = 0;

    void fields(auto& c) { c(x, y, ccbName, labelName, text, ani); }
};

// A step of a script, and the header of the script's file

struct StoryStepParam {
    // In the file, the kinds of steps are numbered from 1, in this order. A step of an unknown kind has no body.
    using Body = std::variant<STORY_TALK_PARAM, STORY_OPTION_PARAM, STORY_ACTION_STEP_PARAM, STORY_BUTTON_PARAM,
        STORY_ADDCCB_PARAM, STORY_DELCCB_PARAM, STORY_MUSIC_PARAM, STORY_EFFECT_PARAM, STORY_CONDITION_PARAM,
        STORY_TOUCH_PARAM, STORY_ARTMSG_PARAM>;

    int id = 0; // the step's position in the script; the next step follows, unless an action leads elsewhere
    int duration = 0; // seconds
    Body body;

    int kind() const { return int(body.index()) + 1; }
};

// A file begins with the story's number, which has 32 bits. Then come this header and the steps, each with its id,
// duration, kind and body.
struct StoryHeader {
    int stepCount = 0;

    void fields(auto& c) { c(kSpareText, kSpareText, stepCount); }
};
