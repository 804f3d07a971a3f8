// Sets where things are in all stories: the text box at the bottom, the speaker behind it on the left or right, and
// answers above it.
#include "tools/packer/canvas.h"
#include "tools/packer/stories.h"

#include <algorithm>
#include <sstream>

namespace pack {

namespace {

constexpr const char* kFont = "publish/font/youyuan.ttf";
constexpr double kBoxWidth = 17 * kStoryFontSize, kOptionWidth = 470;
constexpr int kBoxLines = 4;

// Returns the number of lines that a text needs. Rich text may need more lines, because the game breaks it as if each
// letter were half as wide as the font size.
int linesOf(const Plan& plan, const std::string& text, double width, bool rich = false)
{
    Canvas canvas(1, 1);
    Letters letters(canvas, plan.sources.textFont, kStoryFontSize);
    int lines = 1;
    std::string line;
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        auto longer = line.empty() ? word : line + ' ' + word;
        double needed = std::max(letters.width(longer), rich * double(longer.size()) * kStoryFontSize / 2);
        // The game places letters on whole pixels, so a line may become slightly wider.
        bool fits = line.empty() || needed <= width - 6;
        lines += !fits;
        line = fits ? longer : word;
    }
    return lines;
}

// Returns the text in the game's markup. Text between two asterisks is emphasised.
std::string markupOf(const std::string& text, const char* color)
{
    std::string markup;
    std::istringstream parts(text);
    bool stressed = false;
    for (std::string part; std::getline(parts, part, '*'); stressed = !stressed)
        if (!part.empty())
            markup += std::string("<S><C>") + (stressed ? "0xB8322A" : color) + "</C>" + part + "</S>";
    return markup;
}

// The speaker and the text box of a step, if it has them.
struct Speech {
    STORY_HEAD_PARAM* head = nullptr;
    STORY_MSG_PARAM* box = nullptr;
    bool isTalk = false;

    explicit Speech(StoryStepParam& step)
        : isTalk(std::holds_alternative<STORY_TALK_PARAM>(step.body))
    {
        std::visit(
            [this](auto& body) {
                if constexpr (requires { body.head; })
                    head = body.head.title.text.empty() ? nullptr : &body.head;
                if constexpr (requires { body.msg; })
                    box = body.msg.text.empty() ? nullptr : &body.msg;
            },
            step.body);
    }
    bool hasSpeakerOf(const Speech& other) const
    {
        return head && other.head && head->title.text == other.head->title.text && head->x == other.head->x;
    }
};

// Returns the positions of the steps that may follow this one. The story's end counts as the position after the last
// step.
std::set<size_t> waysFrom(const Steps& steps, size_t position)
{
    std::set<size_t> ways;
    auto follow = [&](const STORY_ACTION_PARAM& action) {
        bool ends = action.type == STORY_ACTION_EXIT || action.type == STORY_ACTION_GOTOSCENE;
        ways.insert(ends ? steps.size() : action.type == STORY_ACTION_GOTOSTEP ? size_t(action.value) : position + 1);
    };
    std::visit(
        [&](auto& body) {
            if constexpr (requires { body.items; })
                std::ranges::for_each(body.items, follow, [](auto& item) { return item.action; });
            else if constexpr (requires { follow(body.action); })
                follow(body.action);
            else
                follow({});
        },
        steps[position].body);
    return ways;
}

bool isUnseen(const StoryStepParam& step)
{
    return holds_alternative<STORY_ACTION_STEP_PARAM>(step.body) || holds_alternative<STORY_CONDITION_PARAM>(step.body)
        || holds_alternative<STORY_MUSIC_PARAM>(step.body) || holds_alternative<STORY_EFFECT_PARAM>(step.body);
}

// Adds the position of the next step that shows something, or of the story's end, to `shown`. Adds several positions if
// the story branches before that.
void collectShown(const Steps& steps, size_t position, std::set<size_t>& passed, std::set<size_t>& shown)
{
    for (auto way : waysFrom(steps, position))
        if (way == steps.size() || !isUnseen(steps[way]))
            shown.insert(way);
        else if (passed.insert(way).second)
            collectShown(steps, way, passed, shown);
}

}

STORY_HEAD_PARAM headOf(const std::string& name, const Speaker& speaker, Side side)
{
    int outward = side == kLeftSide ? -1 : 1;
    return { .title = { .text = name, .x = 8 * outward, .y = -22 },
        .tip = { .x = -27 * outward, .y = 25, .flip = side == kRightSide },
        .ani = { side == kLeftSide ? STORY_ANI_MOVELEFT : STORY_ANI_MOVERIGHT, STORY_ANI_FADE },
        .headName = speaker.general ? "" : speaker.figure,
        .x = 50 + 16 * outward,
        .y = 54,
        .toward = side == kRightSide,
        .generalId = speaker.general };
}

STORY_MSG_PARAM boxOf(const Plan& plan, const StoryLine& line, const std::string& text, bool isNarration)
{
    auto plain = text;
    auto stars = std::erase(plain, '*');
    if (stars % 2)
        line.fail("emphasis needs a star at both ends");
    if (plain.empty())
        line.fail("the text is missing");
    bool rich = stars || isNarration;
    if (linesOf(plan, plain, kBoxWidth, rich) > kBoxLines)
        line.fail("this is too long for the box: make two speeches of it");
    return { .ani = { STORY_ANI_SCALEY, STORY_ANI_SCALEY },
        .text = rich ? markupOf(text, isNarration ? "0x3D4C70" : "0x612611") : text,
        .fontName = kFont,
        .fontSize = kStoryFontSize,
        .speed = 30,
        .x = 50,
        .y = 20,
        .wildcard = text.find("%todayitem%") != text.npos,
        .rich = rich };
}

STORY_OPTION_ITEM optionOf(const Plan& plan, const StoryLine& line, const std::string& text)
{
    if (linesOf(plan, text, kOptionWidth) > 1)
        line.fail("this answer is too long for its line");
    return { .text = text, .fontName = kFont, .fontSize = kStoryFontSize };
}

void layOut(STORY_OPTION_PARAM& question)
{
    question.ani = { STORY_ANI_SCALEX, STORY_ANI_SCALEX };
    question.x = 50;
    question.y = 48;
    question.spacing = 46;
    int slot = int(question.items.size());
    for (auto& item : question.items)
        item.slot = --slot;
}

void joinSpeeches(Steps& steps)
{
    for (size_t position = 0; position < steps.size(); ++position) {
        Speech now(steps[position]);
        std::set<size_t> passed, shown;
        collectShown(steps, position, passed, shown);
        if (!now.box || shown.contains(steps.size()))
            continue;
        std::vector<Speech> next;
        for (auto way : shown)
            next.emplace_back(steps[way]);
        if (!std::ranges::all_of(next, &Speech::box))
            continue;

        // The speaker and the box stay on the screen if a plain speech follows, but not if a question follows, because
        // they would cover the answers.
        bool stays = std::ranges::all_of(next, &Speech::isTalk);
        auto join = [&](auto part) {
            (now.*part)->ani.outType = STORY_ANI_NONE;
            (now.*part)->stay = stays;
            for (auto& speech : next)
                (speech.*part)->ani.inType = STORY_ANI_NONE;
        };
        join(&Speech::box);
        if (std::ranges::all_of(next, [&](auto& speech) { return now.hasSpeakerOf(speech); }))
            join(&Speech::head);
    }
}

}
