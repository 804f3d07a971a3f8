#include "tests/paths.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <complex>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <numbers>
#include <sstream>
#include <vorbis/vorbisfile.h>

namespace fs = std::filesystem;

namespace {

// Each test writes its own small bundle.
class Packer : public testing::Test {
protected:
    Packer()
        : m_folder(fs::temp_directory_path() / ("packer-" + std::to_string(getpid())))
    {
        fs::remove_all(m_folder);
        source("palette.txt", "gold EDB755\nred CF4337\n");
    }
    ~Packer() override { fs::remove_all(m_folder); }

    void source(const std::string& name, const std::string& text)
    {
        auto path = m_folder / "bundle" / name;
        fs::create_directories(path.parent_path());
        std::ofstream(path, std::ios::binary) << text;
        // Sets a different time for each write. Two writes within one tick of the file system's clock would look like
        // one.
        fs::last_write_time(path, fs::file_time_type::clock::now() + std::chrono::seconds(++m_writes));
    }
    std::string packed(const std::string& name) const
    {
        std::ifstream file(m_folder / "out" / name, std::ios::binary);
        std::ostringstream text;
        text << file.rdbuf();
        return text.str();
    }
    std::vector<float> heard(const std::string& name) const
    {
        std::vector<float> samples;
        OggVorbis_File file;
        if (ov_fopen((m_folder / "out" / name).c_str(), &file) != 0)
            return samples;
        float** channels;
        for (long count; (count = ov_read_float(&file, &channels, 4096, nullptr)) > 0;)
            samples.insert(samples.end(), channels[0], channels[0] + count);
        ov_clear(&file);
        return samples;
    }
    std::string pack() const // runs the packer, and returns its output
    {
        auto command = builtPath("tools/packer/packer") + " " + (m_folder / "bundle").string() + " "
            + (m_folder / "out").string() + " " + sourcePath("Classes") + " " + textFontPath() + " " + iconFontPath()
            + " 2>&1";
        std::string said;
        auto* pipe = popen(command.c_str(), "r");
        for (char part[256]; fgets(part, sizeof part, pipe);)
            said += part;
        bool failed = pclose(pipe);
        // Mistakes are printed before the line "bundle: ", and make the packer fail.
        EXPECT_EQ(failed, !said.starts_with("bundle: ")) << said;
        return said;
    }

private:
    fs::path m_folder;
    int m_writes = 0;
};

}

TEST_F(Packer, NamesFileAndLineOfEachMistake)
{
    source("publish/a.ccbi", "{ // a scene\n  \"root\": { \"class\": \"Layer\", } }");
    source("publish/b.ccbi",
        "{ \"autoPlay\": \"in\",\n"
        "  \"root\": { \"class\": \"Layer\", \"name\": \"root\", \"children\": [\n"
        "    { \"class\": \"Sprite\", \"displayFrame\": \"ui.plist#star.png\" },\n"
        "    { \"class\": \"Sprite\", \"displayFrame\": \"ui.plist#moon.png\" },\n"
        "    { \"class\": \"File\", \"file\": \"c\" } ] },\n"
        "  \"timelines\": { \"out\": { \"tracks\": {\n"
        "    \"nobody\": {} } } } }");
    source("pictures.txt", "[publish/ui.plist]\nstar.png 16x16 star gold\nsun.png 16x16 star yellow\n");
    source("palette.txt", "gold EDB755\nsand E2C9\n");
    source("texts.txt", "0 ...\n2 two\n2 again\n");
    source("tables/global.textproto",
        "# proto-file: Model/global.proto\n# proto-message: global.globallist\nversion: 1\nwrong: 2\n");
    source("pictures/particles.txt", "[particles/]\ndot.png 8x8 glow gold\n");
    source("particles/hit.json",
        "{ \"front\": [\n  { \"picture\": \"dot.png\",\n    \"from\": { \"box\": [1, 2], \"way\": \"sideways\" } } ] "
        "}");
    source("particles/heal.json", "{ \"front\": [\n  { \"picture\": \"dot.png\", \"colour\": \"gold\" } ] }");
    auto said = pack();
    for (auto* mistake : { "bundle/particles/hit.json:3: 'sideways' should be one of none, out,",
             "bundle/particles/heal.json:2: 'colour' isn't known here",
             "bundle/publish/a.ccbi:2:", "bundle/publish/b.ccbi:1: no timeline is named 'in'",
             "bundle/publish/b.ccbi:4: no picture 'ui.plist#moon.png'", "bundle/publish/b.ccbi:5: no scene file 'c'",
             "bundle/publish/b.ccbi:7: no node is named 'nobody'", "bundle/pictures.txt:3: no colour is named 'yellow'",
             "bundle/palette.txt:2: 'E2C9' isn't a colour", "bundle/texts.txt:3: text 2 is defined twice",
             "bundle/tables/global.textproto:4:" })
        EXPECT_NE(said.find(mistake), std::string::npos) << mistake << "\n" << said;
    EXPECT_EQ(said.find("star.png"), std::string::npos) << said;
}

TEST_F(Packer, WritesStylesOut)
{
    source("styles.json", R"({
        "text": { "class": "Label", "fontSize": 24, "color": "gold" },
        "small": { "fontSize": 20 },
        "box": { "class": "Node", "$title": "", "children": [
            { "like": "text", "string": "$title", "position": ["50%", "100%-10"] } ] } })");
    source("publish/a.ccbi", R"({ "root": { "like": "box", "contentSize": [200, 100], "$title": "Hi", "children": [
            { "like": "text small", "name": "n", "color": "red" },
            { "class": "Particles", "startColor": ["#ff0000", 0.5] } ] },
        "timelines": { "t": { "tracks": { "n": { "color": [[0, "gold"]] } } } } })");
    pack();
    EXPECT_EQ(packed("publish/a.ccbi"),
        R"({"root":{"class":"Node","children":[)"
        R"({"class":"Label","fontSize":24,"color":[237,183,85],"string":"Hi","position":[100,90]},)"
        R"({"class":"Label","fontSize":20,"color":[207,67,55],"name":"n"},)"
        R"({"class":"Particles","startColor":[1,0,0,0.5]}],"contentSize":[200,100]},)"
        R"("timelines":{"t":{"tracks":{"n":{"color":[[0,[237,183,85]]]}}}}})");

    source("palette.txt", "gold 010203\nred CF4337\n");
    pack();
    EXPECT_NE(packed("publish/a.ccbi").find("[1,2,3]"), std::string::npos) << "a scene follows its colours";
}

TEST_F(Packer, NamesMistakesWithStyles)
{
    source("styles.json", R"({ "box": { "class": "Node", "$title": "" },
        "loop": { "children": [ { "like": "loop" } ] },
        "picture": { "class": "Sprite", "displayFrame": "moon.png" } })");
    for (auto [root, mistake] : { std::pair { R"({ "like": "box bx" })", "a.ccbi:1: no style is named 'bx'" },
             { R"({ "like": "box", "$titel": "" })", "a.ccbi:1: 'box' has no blank '$titel'" },
             { R"({ "color": "yellow" })", "a.ccbi:1: no colour is named 'yellow'" },
             { R"({ "children": [ { "position": ["50%", 0] } ] })", "a.ccbi:1: '50%' can't be used here" },
             { R"({ "position": ["half", 0] })", "a.ccbi:1: 'half' should be a number" },
             { R"({ "like": "loop" })", "styles.json:2: 'loop' is based on itself" },
             { R"({ "like": "picture" })", "styles.json:3: no picture 'moon.png'" } }) {
        source("publish/a.ccbi", std::string("{ \"root\": ") + root + " }");
        auto said = pack();
        EXPECT_NE(said.find(mistake), std::string::npos) << said;
    }
}

TEST_F(Packer, RefusesWhatNoLoaderKnowsAndWhatStandsTwice)
{
    source("scene_classes.txt", "Node: position\nButton: Node\n  title\n");
    source("publish/a.ccbi", R"({ "root": { "name": "ok", "children": [
        { "class": "Button", "position": [1, 2], "title|2": "Fine" },
        { "class": "Lable" },
        { "class": "Button", "postion": [1, 2] },
        { "title|1": "Not of a node" },
        { "children": [ { "name": "ok" } ] } ] },
        "timeline": {} })");
    source("pictures.txt", "[publish/]\n{a,a,b}.png 16x16 star gold\nb.png 16x16 star red\n");
    auto said = pack();
    for (auto* mistake : { "a.ccbi:3: no class is named 'Lable'", "a.ccbi:4: a Button has no property 'postion'",
             "a.ccbi:5: a Node has no property 'title'",
             "a.ccbi:6: the name 'ok' is used twice in bundle/publish/a.ccbi",
             "a.ccbi:7: 'timeline' doesn't belong in a scene file",
             "pictures.txt:3: 'b.png' looks different in bundle/pictures.txt:2" })
        EXPECT_NE(said.find(mistake), std::string::npos) << mistake << "\n" << said;
    for (auto* sound : { "a.ccbi:2", "a.png" })
        EXPECT_EQ(said.find(sound), std::string::npos) << said;
}

TEST_F(Packer, TellsWhatPlayersWouldMissOrSeeWrongly)
{
    const std::string png = "\x89PNG\r\n\x1a\n" + std::string("\0\0\0\rIHDR\0\0\0\x20\0\0\0\x10", 16);
    source("styles.json", "{ \"box\": {},\n  \"box\": {} }");
    // Some editors write this byte order mark.
    source("publish/a.ccbi", "\xEF\xBB\xBF{ \"root\": { \"like\": \"box\" } }");
    source("pictures.txt",
        "[publish/]\n{wide,high}.png {32x16,16x32} star gold\n[publish/ui.plist]\nsun.png 16x16 star gold\n");
    source("publish/wide.png", png);
    source("publish/high.png", png);
    source("publish/ui.plist#son.png", png);
    source("sounds.txt", "[sound/]\na.ogg lose notes=69\nb.ogg lose seconds=-9\n");
    source("texts.txt", "0 a\n1 Caf\xE9\n");
    const auto said = pack();
    for (auto* mistake : { "styles.json:2: style 'box' is defined twice", "texts.txt:2: this isn't saved as UTF-8",
             "high.png:1: this should have the size of the picture that it replaces, 16x32",
             "ui.plist#son.png:1: no picture of the sheet has this name",
             "sounds.txt:2: the option 'notes' changes nothing here", "sounds.txt:3: a sound lasts up to 600 seconds" })
        EXPECT_NE(said.find(mistake), std::string::npos) << mistake << "\n" << said;
    EXPECT_EQ(std::ranges::count(said, '\n'), 7) << said;

    source("pictures.txt", "[publish/]\nsun.png 16x16 star gold pionts=6\n");
    EXPECT_NE(pack().find("pictures.txt:2: the option 'pionts' changes nothing here"), std::string::npos);
}

TEST_F(Packer, MakesAgainOnlyWhatChanged)
{
    source("pictures.txt", "[publish/]\n{a,b,c}.png 16x16 star gold\n");
    source("texts.txt", "0 ...\n");
    EXPECT_NE(pack().find(" 4 of 4 "), std::string::npos);
    EXPECT_NE(pack().find(" 0 of 4 "), std::string::npos);
    source("pictures.txt", "[publish/]\n{a,b}.png 16x16 star gold\nd.png 16x16 star red\n");
    EXPECT_NE(pack().find(" 1 of 4 "), std::string::npos);
    EXPECT_EQ(packed("publish/c.png"), ""); // deleted, because it's no longer listed
    source("palette.txt", "gold EDB755\nred FF0000\n");
    EXPECT_NE(pack().find(" 1 of 4 "), std::string::npos);
}

TEST_F(Packer, PicturesInTheBundleReplaceGeneratedOnes)
{
    source("pictures.txt", "[publish/]\na.png 16x16 star gold\n");
    source("publish/a.png", "art");
    EXPECT_NE(pack().find("bundle/publish/a.png:1: this isn't a PNG picture"), std::string::npos);
    EXPECT_EQ(packed("publish/a.png"), "art");
}

TEST_F(Packer, GeneratedNotesHaveTheRightPitch)
{
    source("sounds.txt", "[sound/]\na.ogg lose note=69\n");
    pack();
    auto samples = heard("sound/a.ogg");
    ASSERT_GT(samples.size(), 8000u) << "a quarter of a second is the first note";
    auto loudness = [&](double hertz) {
        std::complex<double> sum;
        for (int i = 0; i < 8000; ++i)
            sum += double(samples[i]) * std::polar(1.0, -2 * std::numbers::pi * hertz * i / 32000);
        return std::abs(sum);
    };
    double loudest = 400;
    for (double hertz = loudest; hertz < 480; ++hertz)
        if (loudness(hertz) > loudness(loudest))
            loudest = hertz;
    EXPECT_NEAR(loudest, 440, 1);
}

TEST_F(Packer, FontsHaveTheLettersThatTheBundleWrites)
{
    source("fonts.txt", "[publish/font/]\nname.fnt 20 gold\n");
    source("texts.txt", "0 Żółw\n");
    source("stories/a.txt", "== 1 Ключ “ 剑\n");
    pack();
    const auto font = packed("publish/font/name.fnt");
    for (auto* letter : { "ł", "ю", "“" })
        EXPECT_NE(font.find('"' + std::string(letter) + '"'), std::string::npos) << letter;
    EXPECT_EQ(font.find("剑"), std::string::npos) << "thousands of them fit on no texture";

    source("texts.txt", "0 a\n1 A duck 🦆\n");
    EXPECT_NE(pack().find("bundle/texts.txt:2: no font has '🦆'"), std::string::npos);
}

TEST_F(Packer, SaysWhereATableNamesWhatIsntThere)
{
    source("tables/item_new.textproto",
        "# proto-file: Model/item.proto\n# proto-message: item.itemlist\nitems { id: 7 icon: \"hat\" }\n");
    source("tables/storeitems.textproto",
        "# proto-file: Model/store.proto\n# proto-message: store.storeitemlist\n"
        "storeitems { id: 1 itemid: 7 }\nstoreitems { id: 2\n  itemid: 8 }\n"
        "storeitems\n{ id: 2 # by tools/gamedata/trade.py:33\nitemid: 9 # by tools/gamedata/trade.py:34\n}\n");
    const auto said = pack();
    for (auto* mistake : { "bundle/tables/storeitems.textproto:5: storeitems.storeitems[1].itemid names 8,",
             "tools/gamedata/trade.py:34: storeitems.storeitems[2].itemid names 9,",
             "tools/gamedata/trade.py:33: storeitems.storeitems[2].id: 2 is used twice",
             "bundle/tables/item_new.textproto:3: item_new.items[0].icon names publish/Equip/GoodsIcon/hat.png," })
        EXPECT_NE(said.find(mistake), std::string::npos) << mistake << "\n" << said;
    EXPECT_EQ(std::ranges::count(said, '\n'), 5) << said;
}

// A translation may need the values in another order.
TEST_F(Packer, ATextTakesTheValuesThatItsGiven)
{
    std::string rows =
        "# proto-file: Model/treasuerBox.proto\n# proto-message: treasuerBox.treasureboxlist\nversion: 1\n";
    for (auto* text : { "At %d with %s", "%2$s: 100%% at %1$d", // the first two are correct
             "At %s with %d", "%2$s: %d", "%1$d with %3$s", "At %d", "%1$d with %1$s" })
        rows += std::string("treasureboxes { box_des: \"") + text + "\" }\n";
    source("tables/box.textproto", rows);
    const auto said = pack();
    for (int line = 6; line <= 10; ++line)
        EXPECT_NE(said.find("box.textproto:" + std::to_string(line) + ": "), std::string::npos) << line << "\n" << said;
    EXPECT_EQ(std::ranges::count(said, '\n'), 6) << said;
}

TEST_F(Packer, PacksTextsByTheirIds)
{
    source("texts.txt", "# texts\n2:Two two\\nlines\n0 a\n");
    pack();
    EXPECT_EQ(packed("str.bin"),
        std::string("\0\3"
                    "\0\1a"
                    "\0\2#1"
                    "\0\x09two\nlines",
            20));
    for (auto [line, mistake] :
        { std::pair("1:Two 2", "another text is named Two"), { "1:two 2", "'two' isn't a name" },
            { "1: two", "'' isn't a name" }, { "1 %1$s of %d", "number either all values" } }) {
        source("texts.txt", std::string("0 a\n2:Two two\n") + line + "\n");
        EXPECT_NE(pack().find(std::string("bundle/texts.txt:3: ") + mistake), std::string::npos) << line;
    }
}

TEST_F(Packer, WritesAStoryWithItsJumps)
{
    source("stories/a.txt",
        "# Nothing is said\n== 7 Two ways\n[if-remembered]\n    [shake]\n[else]\n    [story 7]\n[end]\n");
    pack();
    using namespace std::string_literals;
    auto action = [](char id, const std::string& value, const std::string& word) {
        return "\0"s + id + "\0\0\0\3"s + value + '\0' + char(word.size()) + word;
    };
    EXPECT_EQ(packed("story/scene_7.bin"),
        // The first step does nothing. The packer has added it, because a jump to position 0 would end the story.
        "\0\0\0\7\0\0\0\0\0\6"s + action(0, "\0\0"s, "next")
            + "\0\1\0\0\0\x09\0\2\0\4test\0\0\0\2\0\x08gotostep\0\0\0\4\0\x08gotostep"s + action(2, "\x01\x90", "shake")
            + action(3, "\0\5"s, "gotostep") + action(4, "\0\7"s, "gotoscene") + action(5, "\0\0"s, "exit"));
}

TEST_F(Packer, NamesAWritersMistakes)
{
    source("publish/Card/ann.ccbi", R"({ "root": { "class": "Node" } })");
    source("publish/story/bg/desk.ccbi", R"({ "root": { "class": "Node", "name": "pen" } })");
    const std::pair<std::string, const char*> cases[] = { // in each case, the mistake is in the last line
        { "Bob: Hello.", "no speaker is named 'Bob'" }, { "Hello.", "a line is 'Name: a speech'" },
        { "Ann (glum): Hello.", "no mood is named 'glum'" }, { "Ann: *Hello.", "emphasis needs a star at both ends" },
        { "> " + std::string(30, 'a') + " b " + std::string(60, 'c') + " d " + std::string(60, 'e') + " f",
            "this is too long for the box" },
        { "* A\n* B\n* C\n* D", "there can't be more than 3 answers here" },
        { "* A\n    > One\n  > Two", "this line isn't indented like" },
        { "[again]", "'[again]' belongs below an answer" }, { "[place moon]", "no scene is named 'moon'" },
        { "[place]", "the syntax is [place SCENE]" }, { "[show desk form=left]", "'form=' isn't known here" },
        { "[hide desk]", "'desk' hasn't been shown" }, { "[search desk]\n* pen\n* ink", "'desk' has no member 'ink'" },
        { "[dance]", "no direction is named 'dance'" }, { "[story 99]", "there is no story 99" },
        { "[sound gong]", "no sound is named 'gong'" },
        { "== 1 Once more", "story 1 is already in bundle/stories/a.txt:1" }
    };
    std::string text;
    std::vector<std::string> mistakes;
    for (auto& [lines, mistake] : cases) {
        text += "== " + std::to_string(mistakes.size() + 1) + "\n[cast ann \"Ann\"]\n" + lines + "\n";
        mistakes.push_back("bundle/stories/a.txt:" + std::to_string(std::ranges::count(text, '\n')) + ": " + mistake);
    }
    source("stories/a.txt", text);
    auto said = pack();
    for (auto& mistake : mistakes)
        EXPECT_NE(said.find(mistake), std::string::npos) << mistake << "\n" << said;
}
