#include "tools/packer/look.h"

#include <algorithm>
#include <array>
#include <fstream>

namespace pack {

Palette::Palette(Plan& plan)
{
    auto path = plan.sources.folder / "palette.txt";
    m_key = readFile(path);
    eachLine(m_key, [&](int number, const std::string& line) {
        auto blank = line.find(' '), start = line.find_first_not_of(' ', blank);
        Place place { nameOf(plan.sources, path), number };
        if (start == std::string::npos)
            throw Mistake(place, "a line is a name and a colour");
        if (m_tones.contains(line.substr(0, blank)))
            plan.mistake(Mistake(place, "'" + line.substr(0, blank) + "' is defined twice").what());
        // The name is stored even if its colour is wrong. Otherwise, each use of the name would also be reported.
        auto& tone = m_tones[line.substr(0, blank)];
        try {
            tone = Tone::fromHex(line.substr(start, line.find(' ', start) - start));
        } catch (const std::exception& error) {
            plan.mistake(Mistake(place, error.what()).what());
        }
    });
}

Tone Palette::find(const std::string& name) const
{
    if (name[0] == '#')
        return Tone::fromHex(name.substr(1));
    auto found = m_tones.find(name);
    if (found == m_tones.end())
        throw std::runtime_error("no colour is named '" + name + "'");
    return found->second;
}

namespace {

// A picture that is ready for painting: a row of a list of pictures, with its size, shape and colours already parsed.
struct Picture {
    Row row;
    std::vector<Tone> tones;
    Painter painter = nullptr;
    int width = 0, height = 0;
    std::string art; // if not empty, a picture file that goes on the sheet in place of the generated picture
    std::string key;

    std::unique_ptr<Canvas> paint(const Sources& sources) const
    {
        if (!art.empty())
            return Canvas::fromPng(art);
        auto canvas = std::make_unique<Canvas>(width, height);
        uint32_t seed = 0;
        for (unsigned char c : row.option("seed", row.name))
            seed = seed * 31 + c;
        try {
            painter(*canvas, { row, sources, tones, seed });
        } catch (const Mistake&) {
            throw;
        } catch (const std::exception& error) {
            row.fail(error.what());
        }
        row.checkOptions();
        return canvas;
    }
};

Picture understand(const Plan& plan, const Palette& palette, Row row)
{
    Picture picture;
    if (row.words.size() < 2 || std::sscanf(row.words[0].c_str(), "%dx%d", &picture.width, &picture.height) != 2)
        row.fail("a picture is a name, WIDTHxHEIGHT, a shape and colours");
    if (picture.width < 1 || picture.height < 1 || picture.width > 2048 || picture.height > 2048)
        row.fail("a picture is 1 to 2048 pixels wide and high");
    picture.painter = findPainter(row.words[1]);
    if (!picture.painter)
        row.fail("no shape is named '" + row.words[1] + "'");
    picture.key = row.key;
    if (picture.painter == paintBeast || row.options.contains("body"))
        picture.key += stampOf(plan.sources.folder / kDrawings);
    for (size_t i = 2; i < row.words.size(); ++i) {
        try {
            picture.tones.push_back(palette.find(row.words[i]));
        } catch (const std::exception& error) {
            row.fail(error.what());
        }
        auto& t = picture.tones.back();
        picture.key += " " + std::to_string(t.r) + " " + std::to_string(t.g) + " " + std::to_string(t.b);
    }
    if (auto art = plan.sources.folder / (row.folder + "#" + row.name); exists(art)) {
        picture.art = art.string();
        picture.key = stampOf(art);
    }
    picture.row = std::move(row);
    return picture;
}

// Checks a picture from an artist. It must have the same size as the generated picture that it replaces. Otherwise it
// could cover other things on the screen.
void checkArt(const Plan& plan, const Picture& picture)
{
    auto path = picture.art.empty() ? plan.sources.folder / picture.row.path() : std::filesystem::path(picture.art);
    std::ifstream file(path, std::ios::binary);
    if (!file)
        return;
    std::array<unsigned char, 24> head {}; // the start of a PNG file; the last 8 of these bytes are the picture's size
    file.read(reinterpret_cast<char*>(head.data()), head.size());
    if (head[0] != 0x89)
        throw Mistake({ nameOf(plan.sources, path), 1 }, "this isn't a PNG picture");
    auto number = [&](size_t at) { return head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3]; };
    if (number(16) != picture.width || number(20) != picture.height)
        throw Mistake({ nameOf(plan.sources, path), 1 },
            "this should have the size of the picture that it replaces, " + picture.row.words[0]);
}

// Places pictures in rows on a sprite sheet that is about as wide as high. Sorts them by height, to waste less space.
std::vector<std::string> paintSheet(
    const Sources& sources, const std::string& sheet, const std::vector<Picture>& pictures)
{
    constexpr int kGap = 2, kLargest = 2048;
    struct Placed {
        std::string name;
        std::unique_ptr<Canvas> canvas;
        int x = 0, y = 0;
    };
    std::vector<Placed> placed;
    for (auto& picture : pictures)
        placed.push_back({ picture.row.name, picture.paint(sources) });
    std::stable_sort(
        placed.begin(), placed.end(), [](auto& a, auto& b) { return a.canvas->height > b.canvas->height; });

    int width = 64, height = 0;
    for (bool fits = false; !fits; width *= 2) {
        int x = kGap, y = kGap, shelf = 0;
        fits = true;
        for (auto& p : placed) {
            if (x + p.canvas->width + kGap > width) {
                x = kGap;
                y += shelf + kGap;
                shelf = 0;
            }
            fits &= x + p.canvas->width + kGap <= width;
            p.x = x, p.y = y;
            x += p.canvas->width + kGap;
            shelf = std::max(shelf, p.canvas->height);
        }
        height = y + shelf + kGap;
        fits &= height <= width;
        if (fits)
            break;
        if (width == kLargest)
            pictures.front().row.fail("the pictures of this sheet don't fit on one of 2048 x 2048: split it");
    }

    Canvas all(width, height);
    auto texture = sheet.substr(sheet.rfind('/') + 1);
    texture.replace(texture.size() - 6, 6, ".png");
    std::string text = "{ \"texture\": \"" + texture + "\",\n  \"frames\": {";
    for (auto& p : placed) {
        all.draw(*p.canvas, p.x, p.y);
        text += (&p == &placed.front() ? "\n    \"" : ",\n    \"") + p.name + "\": { \"rect\": [" + std::to_string(p.x)
            + ", " + std::to_string(p.y) + ", " + std::to_string(p.canvas->width) + ", "
            + std::to_string(p.canvas->height) + "] }";
    }
    return { text + " } }\n", all.png() };
}

}

Extent Plan::pictureSize(const std::string& output) const
{
    if (auto art = sources.folder / output; exists(art)) {
        auto picture = Canvas::fromPng(art.string());
        return { picture->width, picture->height };
    }
    auto found = m_sizes.find(output);
    return found == m_sizes.end() ? Extent {} : found->second;
}

void planPictures(Plan& plan)
{
    Palette palette(plan);
    std::map<std::string, std::vector<Picture>> sheets;
    std::map<std::string, Row> rows; // the first row of each picture, by the picture's folder and name
    for (auto& row : readRows(plan, "pictures"))
        plan.attempt([&] {
            if (row.folder.ends_with(".plist") && !plan.has(row.folder))
                // The picture is added even if its row has a mistake. Otherwise, each use of the picture would also be
                // reported.
                plan.addFrame(row.folder, row.name);
            auto picture = understand(plan, palette, row);
            auto& made = picture.row;
            if (auto [known, isNew] = rows.emplace(made.folder + "#" + made.name, made); !isNew) {
                auto& first = known->second;
                if (first.words != made.words || first.options != made.options || first.text != made.text)
                    made.fail("'" + made.name + "' looks different in " + first.place.file + ":"
                        + std::to_string(first.place.line));
                return; // not a mistake, because many records of a table may use the same picture
            }
            plan.attempt([&] { checkArt(plan, picture); });
            if (made.folder.ends_with(".plist"))
                sheets[made.folder].push_back(std::move(picture));
            else {
                plan.setPictureSize(made.path(), { picture.width, picture.height });
                plan.add({ { made.path() }, picture.key,
                    [&sources = plan.sources, picture] { return std::vector { picture.paint(sources)->png() }; } });
            }
        });
    eachFile(plan, [&plan](const std::filesystem::path& path, const std::string& output) {
        if (output.find('#') != std::string::npos && !plan.hasFrame(output))
            plan.mistake(Mistake({ nameOf(plan.sources, path), 1 }, "no picture of the sheet has this name").what());
    });
    for (auto& [sheet, pictures] : sheets) {
        std::string key;
        for (auto& picture : pictures)
            key += picture.key + "\n";
        auto texture = sheet.substr(0, sheet.size() - 6) + ".png";
        plan.add({ { sheet, texture }, key,
            [&sources = plan.sources, sheet, pictures] { return paintSheet(sources, sheet, pictures); } });
    }
}

}
