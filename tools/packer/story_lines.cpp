// Reads a story as people write it: speeches, directions in brackets, and answers with the lines that follow each.
#include "tools/packer/rows.h"
#include "tools/packer/stories.h"

#include <algorithm>
#include <utility>

namespace pack {

namespace {

constexpr int kUntilTapped = INT16_MAX; // the duration of a speech that waits for a tap
constexpr int kPlaceId = 0; // the id of a story's background; the ids of other pictures begin at 1

std::string trimmed(const std::string& text)
{
    auto start = text.find_first_not_of(' ');
    return start == text.npos ? "" : text.substr(start, text.find_last_not_of(' ') + 1 - start);
}

// Reads "Name (remarks)" as a row with that name. The remarks become the row's words and options.
Row withRemarks(const StoryLine& line, const std::string& text)
{
    // "Anna (left, happy)" gives the name "Anna" and the remarks "left  happy". Only brackets at
    // the very end count, and the last '(' opens them, so a name can contain brackets of its own.
    auto open = text.ends_with(')') ? text.rfind('(') : text.npos;
    Row row { .place = line.place, .name = trimmed(text.substr(0, open)) };
    if (row.name.empty())
        line.fail("this line should begin with a name");
    if (open != text.npos) {
        auto remarks = text.substr(open + 1, text.size() - open - 2);
        std::ranges::replace(remarks, ',', ' ');
        readWords(row, remarks);
    }
    return row;
}

// Returns whether the scene file called `scene` contains a member or a timeline called `name`.
bool mentions(const Plan& plan, const std::string& scene, const std::string& name)
{
    // Searches the file's raw bytes for the name in its quotes, so "arm" isn't found in
    // "left_arm". These are the same two folders from which prop() accepts scenes.
    for (auto* folder : { "publish/story/bg", "publish/Card" })
        for (auto& parent : plan.sources.subfolders(folder))
            if (auto file = parent / (scene + ".ccbi");
                exists(file) && readFile(file).find('"' + name + '"') != name.npos)
                return true;
    return false;
}

// Reads one story from top to bottom, with a recursive call for each indented block. `m_lines`
// shrinks from the front while `m_steps` grows at the back. A step's number is its index in
// `m_steps`, and jumps store such numbers, so a step must not be inserted or removed before one
// that a jump already counts on. Only takeSpeech() removes a step, and only the last one. Mistakes
// are thrown, which abandons the whole story.
class StoryReader {
public:
    StoryReader(const Plan& plan, Cast cast, const std::set<int>& stories, std::span<const StoryLine> lines)
        : m_plan(plan)
        , m_cast(std::move(cast))
        , m_stories(stories)
        , m_lines(lines)
    {
    }

    Steps read()
    {
        // -1 is less than any indent, so this block takes all lines of the story.
        readBlock(-1);
        // Moves the steps out, so a reader can be used only once.
        return std::move(m_steps);
    }

private:
    struct Direction {
        std::string usage; // the direction's name, its arguments in capitals, and all of its options
        void (StoryReader::*read)(const Row&);
    };
    static const Direction kDirections[];

    // Lines and steps

    const StoryLine* ahead(int indent, std::string_view start) const
    {
        // The indent must be equal, not just large enough. Otherwise a nested question would also
        // take the answers of the question around it.
        bool is = !m_lines.empty() && m_lines[0].indent == indent && m_lines[0].text.starts_with(start);
        return is ? &m_lines[0] : nullptr;
    }
    const StoryLine& take()
    {
        // There must be a line left. The pointer stays valid when `m_lines` shrinks, because the
        // lines themselves belong to the caller.
        m_line = &m_lines[0];
        m_lines = m_lines.subspan(1);
        return *m_line;
    }
    // The position that the next step will get, which makes it usable as a jump's target before
    // that step exists.
    int here() const { return int(m_steps.size()); }
    void add(StoryStepParam::Body body, int duration = 0)
    {
        m_steps.push_back({ here(), duration, std::move(body) });
        // Cleared for each new step, so readSpeech() has to set it after its call of add().
        m_hasJustSpoken = false;
    }
    void act(STORY_ACTION_TYPE type, int value = 0) { add(STORY_ACTION_STEP_PARAM { { type, value } }); }
    template <class Body>
    Body& bodyAt(int position)
    {
        // The reference is valid only until the next add(), which may move the steps in memory.
        return std::get<Body>(m_steps[size_t(position)].body);
    }

    // Reads all lines with a larger indent than `outer`.
    void readBlock(int outer)
    {
        // The first line sets the indent for the whole block. With indents of 0, 4 and 2, the
        // third line fails: it's still inside the block below the first line, but doesn't match
        // the 4. If no line is deeper than `outer`, the block is empty, which is allowed.
        int indent = m_lines.empty() ? 0 : m_lines[0].indent;
        while (!m_lines.empty() && m_lines[0].indent > outer) {
            if (m_lines[0].indent != indent)
                m_lines[0].fail("this line isn't indented like those above it");
            // Answers are checked before take(), because readOptions() takes their lines itself.
            if (ahead(indent, "* "))
                readOptions(indent);
            else if (auto& line = take(); line.text[0] == '[')
                readDirection(line);
            else
                readSpeech(line);
        }
        // The last speech of a block belongs to that block only. Without this, a '[search]' or
        // '[press]' after a question's answers would remove the last answer's speech, and the
        // jumps to the step after the answers would point one step too far.
        m_hasJustSpoken = false;
    }

    // Files

    std::string need(std::initializer_list<const char*> folders, const std::string& name, const char* ending,
        const std::string& what) const
    {
        // Returns the bare name, not the path, so a call can stand right where a step needs the
        // name. One folder with the file is enough, but the message mentions only the first
        // folder.
        for (auto* folder : folders)
            if (m_plan.has(folder + name + ending))
                return name;
        m_line->fail("no " + what + " is named '" + name + "': " + *folders.begin() + name + ending + " is missing");
    }
    std::string prop(const std::string& name) const
    {
        return need({ "publish/story/bg/", "publish/Card/" }, name, ".ccbi", "scene");
    }
    std::string mood(const std::string& name) const
    {
        return need({ "publish/story/charactor/" }, name, ".ccbi", "mood");
    }
    std::string sound(const std::string& name, const char* folder = "sound/effect_android/") const
    {
        if (name == "haha" || name.find("_0") != name.npos)
            m_line->fail("stories never play a sound that is named 'haha' or has '_0' in its name");
        // An empty name means that no sound was asked for, so there's no file to look for.
        return name.empty() ? name : need({ folder }, name, ".ogg", "sound");
    }

    // Speeches

    void readSpeech(const StoryLine& line)
    {
        bool isNarration = line.text[0] == '>';
        // For narration, position 0 is the '>' itself, so the text starts right behind it. In a
        // speech, the first colon ends the name, and later ones are part of the text.
        auto colon = isNarration ? 0 : line.text.find(':');
        if (colon == line.text.npos)
            line.fail("a line is 'Name: a speech', '> narration', '* an answer' or '[a direction]'");
        STORY_TALK_PARAM talk { .msg = boxOf(m_plan, line, trimmed(line.text.substr(colon + 1)), isNarration) };
        if (!isNarration)
            readSpeaker(withRemarks(line, trimmed(line.text.substr(0, colon))), talk);
        add(talk, kUntilTapped);
        m_hasJustSpoken = true;
    }

    // A new speaker appears on the opposite side of the screen from the previous speaker, and stays on that side for
    // the whole story, unless a line says "left" or "right".
    void readSpeaker(const Row& row, STORY_TALK_PARAM& talk)
    {
        auto speaker = m_cast.find(row.name);
        if (speaker == m_cast.end())
            row.fail("no speaker is named '" + row.name + "'");
        need({ "publish/Card/" }, speaker->second.figure, ".ccbi", "figure");
        // As `m_lastSide` starts on the right, the first speaker stands on the left. If Anna, Ben
        // and Cleo speak in this order, they get left, right and left, and Anna is still on the
        // left when she speaks again. `side` refers to the map's entry, so "left" or "right" below
        // also changes the side for later speeches.
        auto& side = m_sides.try_emplace(row.name, m_lastSide == kLeftSide ? kRightSide : kLeftSide).first->second;
        std::string tip;
        for (auto& word : row.words) {
            if (word == "left" || word == "right")
                side = word == "left" ? kLeftSide : kRightSide;
            else
                tip = mood(word);
        }
        checkOptions(row, "Name (left right MOOD sound=)");
        talk.head = headOf(row.name, speaker->second, m_lastSide = side);
        talk.head.tip.name = tip;
        talk.msg.sound = sound(row.option("sound"));
    }

    // If a speech comes directly before a question, removes its step and returns it, so that it's shown together with
    // the question.
    STORY_TALK_PARAM takeSpeech()
    {
        if (!m_hasJustSpoken)
            return {};
        auto talk = bodyAt<STORY_TALK_PARAM>(here() - 1);
        // The question then gets the speech's position, so earlier jumps to the speech lead to the
        // question instead. This must happen before the caller notes any position.
        m_steps.pop_back();
        return talk;
    }

    // Questions

    // Reads the blocks below a question's answers or a condition's cases. Each block ends with a jump to the step after
    // the last block.
    template <class Body>
    void readBranches(Body body, int indent, std::string_view start, auto readItem)
    {
        // The question can't be at position 0, because a jump back to that position would end the story.
        if (here() == 0)
            act(STORY_ACTION_NEXT);
        // For a question at 4 whose two answers have one speech each, the first answer goes to 5
        // and its speech is followed by a jump at 6. The second answer goes to 7, and the jump at
        // 6 is set to 8, the step after the last block.
        int position = here();
        add(body);
        constexpr bool isQuestion = requires
        {
            body.head;
        };
        // A condition has no `head` and leaves `m_question` alone, so '[again]' inside a condition
        // still leads back to the question around it.
        auto outer = std::exchange(m_question, isQuestion ? position : m_question);
        std::vector<int> jumps;
        do {
            // Ends the previous block with a jump whose target isn't known yet. The last block
            // needs none, because it simply runs on into the next step.
            if (!body.items.empty()) {
                jumps.push_back(here());
                act(STORY_ACTION_GOTOSTEP);
            }
            // Fills the local copy rather than the stored step, because readBlock() adds steps and
            // may move the stored one in memory. The copy is written back after the loop.
            // `readItem` takes the answer's own line, so that readBlock() starts with the lines
            // below it.
            body.items.push_back(readItem(body.items.size()));
            body.items.back().action = { STORY_ACTION_GOTOSTEP, here() };
            readBlock(indent);
        } while (ahead(indent, start));
        for (int jump : jumps)
            bodyAt<STORY_ACTION_STEP_PARAM>(jump).action.value = here();
        m_steps[size_t(position)].body = body;
        m_question = outer;
        // Set last, because questions nested in the blocks set it too. The caller can then find
        // its own step here.
        m_lastBranching = position;
    }

    Row takeAnswer(size_t number, unsigned most)
    {
        // `number` is how many answers came before this one, so with `most` at 3, the fourth
        // answer fails.
        auto& line = take();
        if (number == most)
            line.fail("there can't be more than " + std::to_string(most) + " answers here");
        return withRemarks(line, line.text.substr(2));
    }

    void readOptions(int indent)
    {
        auto [head, msg] = takeSpeech();
        readBranches(STORY_OPTION_PARAM { .head = head, .msg = msg }, indent, "* ", [this](size_t number) {
            auto answer = takeAnswer(number, STORY_OPTION_PARAM::kMostItems);
            // `m_line` is the answer's line here, since takeAnswer() has just taken it.
            auto option = optionOf(m_plan, *m_line, answer.name);
            option.showTip = answer.words == std::vector<std::string> { "hint" };
            if (!option.showTip && !answer.words.empty())
                answer.fail("the only remark that an answer can have is '(hint)'");
            return option;
        });
        // Waits until all answers are stored, as they are placed as a group.
        layOut(bodyAt<STORY_OPTION_PARAM>(m_lastBranching));
    }

    void search(const Row& row)
    {
        // The places stand at the same indent as '[search]' itself, and only the lines that follow
        // each place are deeper. The indent is noted now because `m_line` changes with each place.
        int indent = m_line->indent;
        if (!ahead(indent, "* "))
            row.fail("its places must follow below it: '* MEMBER (MOOD)'");
        auto [head, msg] = takeSpeech();
        auto [x, y] = placeOf(row, 76);
        STORY_TOUCH_PARAM touch { {}, head, msg, { STORY_ANI_SCALE, STORY_ANI_SCALE }, prop(row.words[0]), x, y, 100 };
        readBranches(touch, indent, "* ", [&](size_t number) {
            auto place = takeAnswer(number, STORY_TOUCH_PARAM::kMostItems);
            if (!mentions(m_plan, touch.ccbName, place.name))
                place.fail("'" + touch.ccbName + "' has no member '" + place.name + "'");
            return STORY_TOUCH_ITEM { {}, place.name, place.words.empty() ? "" : mood(place.words[0]) };
        });
    }

    void condition(const Row&)
    {
        STORY_CONDITION_PARAM test { .condition = std::string(STORY_CONDITION_PARAM::kTest) };
        // The first case has no line of its own: its block is directly below '[if-remembered]'.
        // That's why only the second case takes a line, the '[else]'.
        readBranches(test, m_line->indent, "[else]", [this](size_t number) {
            if (number > 0)
                take();
            if (number > 1)
                m_line->fail("there can be only one '[else]'");
            return STORY_CONDITION_ITEM {};
        });
        auto& items = bodyAt<STORY_CONDITION_PARAM>(m_lastBranching).items;
        // Without an '[else]', this adds the second case, which skips the first block. If the test
        // is at 4 and its block is only step 5, that case goes to 6. With an '[else]' there are
        // already two items and nothing changes.
        items.resize(2, { { STORY_ACTION_GOTOSTEP, here() } });
    }

    void press(const Row& row)
    {
        auto [head, msg] = takeSpeech();
        // The button's step takes over only the text box, so a speaker would be lost.
        if (!head.title.text.empty())
            row.fail("only narration can stand right before a button");
        auto [x, y] = placeOf(row, 60);
        add(STORY_BUTTON_PARAM { {}, msg, prop(row.words[0]), { STORY_ACTION_NEXT }, x, y });
    }

    // Directions

    void readDirection(const StoryLine& line);

    static void checkOptions(const Row& row, const std::string& usage)
    {
        // The space before the name and the '=' after it make sure that whole names are compared:
        // "ait=" isn't accepted because of " wait=".
        for (auto& [name, value] : row.options)
            if (usage.find(' ' + name + '=') == usage.npos)
                row.fail("'" + name + "=' isn't known here: " + usage);
    }
    static int numberOf(const Row& row, const std::string& text, double factor = 1)
    {
        char* end = nullptr;
        double value = std::strtod(text.c_str(), &end) * factor;
        // The factor is applied before the limit and before the fraction is cut off: "0.4" with a
        // factor of 1000 gives 400, while "40" gives 40000 and fails. `*end` rejects text after
        // the number, such as "5px", and the negated comparison also rejects "nan".
        if (text.empty() || *end || !(std::abs(value) <= INT16_MAX))
            row.fail("'" + text + "' should be a small number");
        return int(value);
    }
    static std::pair<int, int> placeOf(const Row& row, int usualY)
    {
        return { numberOf(row, row.option("x", "50")), numberOf(row, row.option("y", std::to_string(usualY))) };
    }
    static STORY_ANI_TYPE wayOf(const Row& row, const char* option)
    {
        // The order must match the values of STORY_ANI_TYPE, because a name's index is cast to
        // that type.
        static const std::vector<std::string> kWays { "none", "left", "right", "top", "bottom", "middle" };
        auto way = std::ranges::find(kWays, row.option(option, "middle"));
        if (way == kWays.end())
            row.fail("'from=' and 'to=' are left, right, top, bottom, middle or none");
        return STORY_ANI_TYPE(way - kWays.begin());
    }
    int waitOf(const Row& row) const
    {
        // An empty option skips the search, so a scene without 'play=' needs no timeline.
        if (auto timeline = row.option("play"); !timeline.empty() && !mentions(m_plan, prop(row.words[0]), timeline))
            row.fail("'" + row.words[0] + "' has no timeline '" + timeline + "'");
        if (row.options.contains("wait") && !row.options.contains("play"))
            row.fail("'wait=' needs a timeline, which 'play=' names");
        return numberOf(row, row.option("wait", "0"));
    }

    void place(const Row& row)
    {
        add(STORY_ADDCCB_PARAM { .ccbName = prop(row.words[0]), .ccbId = kPlaceId, .x = 50, .y = 50 });
    }

    void show(const Row& row)
    {
        // The same scene file keeps its id: after A gets 1 and B gets 2, showing A again uses 1.
        int id = m_props.try_emplace(row.words[0], int(m_props.size()) + 1).first->second, wait = waitOf(row);
        auto [x, y] = placeOf(row, 60);
        add(STORY_ADDCCB_PARAM { { wayOf(row, "from") }, prop(row.words[0]), row.option("play"), textOf(row),
                sound(row.option("sound")), id, x, y, wait > 0 },
            wait);
    }

    void hide(const Row& row)
    {
        // The entry stays in `m_props` after hiding. If A were erased while B has id 2, the next
        // new scene would also get 2, because ids are counted from the map's size.
        auto shown = m_props.find(row.words[0]);
        if (shown == m_props.end())
            row.fail("'" + row.words[0] + "' hasn't been shown");
        int wait = waitOf(row);
        add(STORY_DELCCB_PARAM { { .outType = wayOf(row, "to") }, shown->second, wait > 0, row.option("play") }, wait);
    }

    static std::string textOf(const Row& row) // returns the text, with line breaks in place of " | "
    {
        auto text = row.text;
        // Searching from the start each time still ends, as each replacement removes a bar.
        for (size_t bar; (bar = text.find(" | ")) != text.npos;)
            text.replace(bar, 3, "\n");
        return text;
    }

    void title(const Row& row)
    {
        add(STORY_ARTMSG_PARAM { { STORY_ANI_SCALEY, STORY_ANI_SCALEY }, prop("title"), "label", textOf(row), 50, 58 },
            numberOf(row, row.option("seconds", "2")));
    }

    void music(const Row& row)
    {
        if (row.words[0] == "off")
            add(STORY_MUSIC_PARAM { STORY_MUSIC_STOP });
        else
            add(STORY_MUSIC_PARAM { STORY_MUSIC_PLAY, sound(row.words[0], "sound/music_android/"), -1, 1 });
    }

    void effect(const Row& row) { add(STORY_EFFECT_PARAM { STORY_MUSIC_PLAY, -1, sound(row.words[0]) }); }
    void shake(const Row& row) { act(STORY_ACTION_SHAKE, numberOf(row, row.option("seconds", "0.4"), 1000)); }
    // Changes only this reader's copy of the cast, so the name is valid from this line to the end
    // of this story. It replaces a general or enemy of the same name.
    void cast(const Row& row) { m_cast[row.text] = { 0, need({ "publish/Card/" }, row.words[0], ".ccbi", "figure") }; }
    void remember(const Row&) { act(STORY_ACTION_CHOICE, STORY_CONDITION_PARAM::kChoiceOfTest); }
    void forget(const Row&) { act(STORY_ACTION_CHOICE, 0); }
    void answer(const Row& row) { act(STORY_ACTION_SEND_CHAT_CHOICE, numberOf(row, row.words[0])); }
    void award(const Row&) { act(STORY_ACTION_ADMIRE_AWARD); }
    void end(const Row&) { act(STORY_ACTION_EXIT); }

    void again(const Row& row)
    {
        // 0 can safely mean "no question", because readBranches() never puts one at position 0.
        if (!m_question)
            row.fail("'[again]' belongs below an answer");
        act(STORY_ACTION_GOTOSTEP, m_question);
    }

    void story(const Row& row)
    {
        int number = numberOf(row, row.words[0]);
        // `m_stories` has the numbers from all files, so a jump to a later story is accepted.
        if (!m_stories.contains(number))
            row.fail("there is no story " + row.words[0]);
        act(STORY_ACTION_GOTOSCENE, number);
    }

    const Plan& m_plan;
    Cast m_cast;
    const std::set<int>& m_stories;
    std::span<const StoryLine> m_lines; // the lines that haven't been read yet
    // Messages from need() refer to this line, so a line must be taken before its files are
    // checked.
    const StoryLine* m_line = nullptr; // the last line that was read

    Steps m_steps;
    std::map<std::string, Side> m_sides;
    std::map<std::string, int> m_props; // the ids of the scene files that the story has shown, by the files' names
    Side m_lastSide = kRightSide;
    int m_question = 0; // the position of the question whose answers are being read; 0 outside of a question
    // The position of the question or condition whose blocks were finished last.
    int m_lastBranching = 0;
    bool m_hasJustSpoken = false;
};

// Each usage is both the text of the error messages and the pattern that readDirection() checks
// lines against. An option needs a space before it and a '=' after it, or checkOptions() won't
// find it.
const StoryReader::Direction StoryReader::kDirections[] = {
    { "place SCENE", &StoryReader::place },
    { "show SCENE x= y= from= play= wait= sound=", &StoryReader::show },
    { "hide SCENE to= play= wait=", &StoryReader::hide },
    { "title \"text\" seconds=", &StoryReader::title },
    { "music NAME", &StoryReader::music },
    { "sound NAME", &StoryReader::effect },
    { "shake seconds=", &StoryReader::shake },
    { "cast FIGURE \"name\"", &StoryReader::cast },
    { "press SCENE x= y=", &StoryReader::press },
    { "search SCENE x= y=", &StoryReader::search },
    { "remember", &StoryReader::remember },
    { "forget", &StoryReader::forget },
    { "if-remembered", &StoryReader::condition },
    { "again", &StoryReader::again },
    { "answer NUMBER", &StoryReader::answer },
    { "award", &StoryReader::award },
    { "story NUMBER", &StoryReader::story },
    { "end", &StoryReader::end },
};

void StoryReader::readDirection(const StoryLine& line)
{
    if (!line.text.ends_with(']'))
        line.fail("a direction ends with ']'");
    Row row { line.place };
    readWords(row, line.text.substr(1, line.text.size() - 2));
    // The usage is split by the same function as the line, so the two can be compared part by
    // part.
    for (auto& [usage, read] : kDirections) {
        Row form;
        readWords(form, usage);
        if (form.name != row.name)
            continue;
        // Makes sure that the methods can use `words[0]` without a check when their usage has an
        // argument. Options aren't compared here, since all of them may be left out.
        if (row.words.size() != form.words.size() || (row.text.empty() && !form.text.empty()))
            line.fail("the syntax is [" + usage + "]");
        checkOptions(row, usage);
        return (this->*read)(row);
    }
    // An '[else]' that doesn't follow the block of an '[if-remembered]' ends here too, because it
    // isn't in the table.
    line.fail("no direction is named '" + row.name + "'");
}

}

Steps readStory(const Plan& plan, Cast cast, const std::set<int>& stories, std::span<const StoryLine> lines)
{
    return StoryReader(plan, std::move(cast), stories, lines).read();
}

}
