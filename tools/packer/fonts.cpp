// TrueType fonts under the names that the game asks for, and bitmap fonts baked from them.
#include "tools/packer/look.h"

#include <cmath>
#include <set>

namespace pack {

namespace fs = std::filesystem;

namespace {

// The letters with accents, Greek and Cyrillic ones that texts, scene files and tables write: those of two bytes.
std::set<std::string> lettersInUse(const Sources& sources)
{
    std::set<std::string> letters;
    auto collect = [&](const fs::path& path) {
        const auto text = readFile(path);
        for (size_t i = 0; i + 1 < text.size(); ++i)
            if ((text[i] & 0xE0) == 0xC0)
                letters.insert(text.substr(i, 2));
    };
    for (auto* room : { "texts.txt", "styles.json", "styles", "tables", "publish" })
        for (auto& place : sources.rooms(room)) {
            if (is_regular_file(place))
                collect(place);
            else
                for (auto& entry : fs::recursive_directory_iterator(place))
                    if (auto kind = entry.path().extension();
                        kind == ".ccbi" || kind == ".json" || kind == ".textproto")
                        collect(entry.path());
        }
    return letters;
}

std::vector<std::string> charactersOf(const Row& row, std::set<std::string> inUse)
{
    std::vector<std::string> all;
    auto set = row.option("chars", "latin");
    if (set == "digits")
        for (char c : std::string("0123456789+-/%:.,xX "))
            all.emplace_back(1, c);
    else if (set == "latin") {
        for (char c = ' '; c <= '~'; ++c)
            all.emplace_back(1, c);
        inUse.insert({ "·", "×", "…", "’", "–", "é" });
        all.insert(all.end(), inUse.begin(), inUse.end());
    } else
        row.fail("chars is 'digits' or 'latin'");
    return all;
}

// The texture and its letters: [x, y, width, height, x offset, y offset, advance].
std::vector<std::string> bake(const Sources& sources, const Row& row, const Tone& tone, const Tone& rim,
    const std::set<std::string>& inUse)
{
    constexpr int kWidth = 512, kGap = 2;
    double size = std::stod(row.words[0]), edge = std::max(2.0, std::round(size * 0.1));
    struct Letter {
        std::string text;
        int x, y, width;
    };
    std::vector<Letter> placed;
    Canvas measure(1, 1);
    Letters letters(measure, sources.textFont, size);
    int high = int(std::ceil(letters.height() + edge * 2)), x = kGap, y = kGap;
    for (auto& text : charactersOf(row, inUse)) {
        int wide = int(std::ceil(letters.width(text) + edge * 2));
        if (x + wide + kGap > kWidth) {
            x = kGap;
            y += high + kGap;
        }
        placed.push_back({ text, x, y, wide });
        x += wide + kGap;
    }

    Canvas canvas(kWidth, y + high + kGap);
    Letters ink(canvas, sources.textFont, size);
    auto texture = row.name.substr(0, row.name.rfind('.')) + ".png";
    std::string list;
    for (auto& [text, left, top, wide] : placed) {
        double baseline = top + edge + ink.ascent();
        ink.path(text, left + edge, baseline);
        canvas.use(rim);
        canvas.strokeKeep(edge * 1.7);
        double shine = tone.light() < rim.light() ? 0.1 : 0.75; // dark letters stay dark
        canvas.down(baseline - size * 0.85, baseline + size * 0.1,
            { { 0, tone.lighter(shine) }, { 0.5, tone }, { 1, tone.darker(0.12) } });
        if (row.option("bold", "yes") == "yes")
            canvas.strokeKeep(size * 0.05);
        canvas.fill();
        auto quoted = text == "\"" || text == "\\" ? "\\" + text : text;
        list += (list.empty() ? "\n    \"" : ",\n    \"") + quoted + "\": [" + std::to_string(left) + ", "
            + std::to_string(top) + ", " + std::to_string(wide) + ", " + std::to_string(high) + ", " + std::to_string(-int(std::round(edge * 0.85))) + ", 0, "
            + std::to_string(wide - int(edge * 1.7)) + "]";
    }
    return { "{ \"texture\": \"" + texture + "\", \"lineHeight\": " + std::to_string(high) + ",\n  \"chars\": {" + list
            + " } }\n",
        canvas.png() };
}

}

void planFonts(Plan& plan)
{
    Palette palette(plan);
    const auto inUse = lettersInUse(plan.sources);
    std::string key;
    for (auto& letter : inUse)
        key += letter;
    for (auto& row : readRows(plan, "fonts"))
        plan.attempt([&] {
            if (row.name.ends_with(".ttf")) {
                auto& font = plan.sources.textFont;
                plan.add({ { row.path() }, font + stampOf(font), [font] { return std::vector { readFile(font) }; } });
                return;
            }
            if (!row.name.ends_with(".fnt") || row.words.size() < 2 || std::atof(row.words[0].c_str()) < 4)
                row.fail("a font is a NAME.ttf, or a NAME.fnt with its size and colour");
            Tone tone, rim;
            try {
                tone = palette.find(row.words[1]);
                rim = row.words.size() > 2 ? palette.find(row.words[2]) : tone.darker(0.8);
            } catch (const std::exception& error) {
                row.fail(error.what());
            }
            auto texture = row.folder + row.name.substr(0, row.name.size() - 4) + ".png";
            plan.add({ { row.path(), texture }, row.key + palette.key() + key,
                [&sources = plan.sources, row, tone, rim, inUse] { return bake(sources, row, tone, rim, inUse); } });
        });
}

}
