// Copies the TrueType font under the names that the game uses, and makes bitmap fonts from it.
#include "engine/text/font.h"
#include "tools/packer/look.h"

#include <cmath>
#include <set>

namespace pack {

namespace fs = std::filesystem;

namespace {

// Returns all letters in texts, tables, stories and scene files. Chinese characters are left out, because there are too
// many of them for one texture.
std::u32string lettersInUse(Plan& plan)
{
    // These six go in whether or not a file uses them. `known` holds the letters above '~' that
    // were already looked at, so each is checked against the font once, and a missing one is
    // reported only at the first place where it occurs.
    std::set<char32_t> letters { U'é', U'·', U'×', U'…', U'’', U'–' }, known;
    for (char32_t letter = ' '; letter <= '~'; ++letter)
        letters.insert(letter);
    auto read = [&](const fs::path& path) {
        eachLine(readFile(path), [&](int number, std::string line) {
            const auto written = engine::utf8::decode(line);
            if (engine::utf8::encode(written) != line) // decoding skips bytes that aren't UTF-8
                plan.mistake(Mistake({ nameOf(plan.sources, path), number }, "this isn't saved as UTF-8").what());
            for (char32_t letter : written) {
                // Printable ASCII is already in the set, and control characters such as tabs
                // mustn't get into a font.
                if (letter <= '~' || !known.insert(letter).second)
                    continue;
                if (!hasLetter(plan.sources.textFont, letter))
                    plan.mistake(Mistake(writtenAt(line, { nameOf(plan.sources, path), number }),
                        "no font has '" + engine::utf8::encode({ &letter, 1 }) + "'")
                                     .what());
                else if (!engine::isIdeograph(letter))
                    letters.insert(letter);
            }
        });
    };
    const std::set<fs::path> kinds { ".txt", ".json", ".ccbi", ".textproto" };
    // `made` can be empty, and iterating over an empty path would throw.
    for (auto& root : { plan.sources.folder, plan.sources.made })
        if (!root.empty())
            for (auto& entry : fs::recursive_directory_iterator(root))
                if (kinds.contains(entry.path().extension()))
                    read(entry.path());
    // The set yields code point order, so the result doesn't depend on the order in which the
    // folders are listed. planFonts makes this text part of the key of its fonts, where another
    // order would look like a change.
    return { letters.begin(), letters.end() };
}

// Returns the files of a bitmap font: the texture, and for each letter [x, y, width, height, x offset, y offset,
// advance].
std::vector<std::string> bake(
    const Sources& sources, const Row& row, const Tone& tone, const Tone& rim, const std::u32string& characters)
{
    constexpr int kGap = 2;
    // The edge is the room around a letter for its rim: size 40 gives 4, and size 12 gives the
    // minimum of 2.
    double size = std::stod(row.words[0]), edge = std::max(2.0, std::round(size * 0.1));
    struct Letter {
        std::string text;
        int x, y, width;
    };
    std::vector<Letter> placed;
    // Large letters need a wide texture, because some phones allow only 2048 rows.
    const int width = size < 60 ? 512 : 1024;
    // The texture's height is known only after all letters have their places, so they're measured
    // on a tiny canvas first and painted on the real one below.
    Canvas measure(1, 1);
    Letters letters(measure, sources.textFont, size);
    int high = int(std::ceil(letters.height() + edge * 2)), x = kGap, y = kGap;
    for (char32_t character : characters) {
        auto text = engine::utf8::encode({ &character, 1 });
        int wide = int(std::ceil(letters.width(text) + edge * 2));
        // Starts a new row when the letter and the gap after it don't fit. At width 512, a letter
        // 31 wide at x 480 needs 513, so it moves down.
        if (x + wide + kGap > width) {
            x = kGap;
            y += high + kGap;
        }
        placed.push_back({ text, x, y, wide });
        x += wide + kGap;
    }

    Canvas canvas(width, y + high + kGap);
    Letters ink(canvas, sources.textFont, size);
    auto texture = row.name.substr(0, row.name.rfind('.')) + ".png";
    std::string list;
    for (auto& [text, left, top, wide] : placed) {
        // Leaves one edge above and to the left of the letter, as the measured box has one on each
        // side.
        double baseline = top + edge + ink.ascent();
        ink.path(text, left + edge, baseline);
        canvas.use(rim);
        // Half of the stroke lies outside the letter's outline. That is 0.85 of the edge, so the
        // rim stays inside the box. The path is kept for the fill that covers the inner half.
        canvas.strokeKeep(edge * 1.7);
        double shine = tone.light() < rim.light() ? 0.1 : 0.75; // dark letters get no highlight
        canvas.down(baseline - size * 0.85, baseline + size * 0.1,
            { { 0, tone.lighter(shine) }, { 0.5, tone }, { 1, tone.darker(0.12) } });
        if (row.option("bold", "yes") == "yes")
            canvas.strokeKeep(size * 0.05);
        canvas.fill();
        // Quotes and backslashes are the only characters here that JSON wants escaped, because the
        // sets contain no control characters.
        auto quoted = text == "\"" || text == "\\" ? "\\" + text : text;
        // The x offset and the advance take back most of the room for the rim, so that letters
        // stand close together. With an edge of 4, a letter that measures 20 has a box of 28, an x
        // offset of -3 and an advance of 28 - 6 = 22.
        list += (list.empty() ? "\n    \"" : ",\n    \"") + quoted + "\": [" + std::to_string(left) + ", "
            + std::to_string(top) + ", " + std::to_string(wide) + ", " + std::to_string(high) + ", "
            + std::to_string(-int(std::round(edge * 0.85))) + ", 0, " + std::to_string(wide - int(edge * 1.7)) + "]";
    }
    row.checkOptions();
    // Some letters aren't in the texture. The game draws them with the TrueType font, in these colours.
    auto plain = std::to_string(int(size));
    for (auto& one : { tone, rim })
        for (double part : { one.r, one.g, one.b })
            plain += ", " + std::to_string(int(std::round(part * 255)));
    // The order, first the list and then the picture, must match the paths that planFonts passes
    // to plan.add.
    return { "{ \"texture\": \"" + texture + "\", \"lineHeight\": " + std::to_string(high) + ", \"plain\": [" + plain
            + "],\n  \"chars\": {" + list + " } }\n",
        canvas.png() };
}

}

// Plans one output for a .ttf row and two for a .fnt row. The letters are collected once, before
// the rows are read, so mistakes in the texts are reported even if no font uses the set.
void planFonts(Plan& plan)
{
    Palette palette(plan);
    const auto latin = lettersInUse(plan);
    for (auto& row : readRows(plan, "fonts"))
        plan.attempt([&] {
            if (row.name.ends_with(".ttf")) {
                auto& font = plan.sources.textFont;
                plan.add({ { row.path() }, font + stampOf(font), [font] { return std::vector { readFile(font) }; } });
                return;
            }
            // atof returns 0 for a word that isn't a number, so this also rejects those, and
            // std::stod in `bake` finds a number.
            if (!row.name.ends_with(".fnt") || row.words.size() < 2 || std::atof(row.words[0].c_str()) < 4)
                row.fail("a font is a NAME.ttf, or a NAME.fnt with its size and colour");
            Tone tone, rim;
            try {
                tone = palette.find(row.words[1]);
                rim = row.words.size() > 2 ? palette.find(row.words[2]) : tone.darker(0.8);
            } catch (const std::exception& error) {
                // An unknown colour is reported through the row, like the row's other mistakes.
                row.fail(error.what());
            }
            const auto set = row.option("chars", "latin");
            if (set != "latin" && set != "digits")
                row.fail("chars is 'digits' or 'latin'");
            const auto characters = set == "latin" ? latin : U"0123456789+-/%:.,xX ";
            // `bake` writes the same name into the .fnt, without the folder. Change both together.
            auto texture = row.folder + row.name.substr(0, row.name.size() - 4) + ".png";
            // The key includes the characters, so a new letter in any text changes the key of the
            // 'latin' fonts. The function refers to plan.sources, which must outlive it, and has
            // its own copies of the rest.
            plan.add({ { row.path(), texture }, row.key + palette.key() + engine::utf8::encode(characters),
                [&sources = plan.sources, row, tone, rim, characters] {
                    return bake(sources, row, tone, rim, characters);
                } });
        });
}

}
