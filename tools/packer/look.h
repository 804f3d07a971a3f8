#pragma once

#include "tools/packer/canvas.h"
#include "tools/packer/rows.h"

namespace pack {

// Colours by their names in bundle/palette.txt.
class Palette {
public:
    explicit Palette(Plan& plan);
    Tone find(const std::string& name) const; // also accepts "#rrggbb"
    const std::string& key() const { return m_key; }

private:
    std::map<std::string, Tone> m_tones;
    std::string m_key;
};

// The options of a picture, from its row in a list of pictures.
struct Look {
    const Row& row;
    const Sources& sources;
    std::vector<Tone> tones;
    uint32_t seed; // computed from the picture's name, or from the option `seed`; varies the drawing

    Tone tone(size_t index, const Tone& byDefault) const { return index < tones.size() ? tones[index] : byDefault; }
    std::string option(const char* name, const char* byDefault = "") const { return row.option(name, byDefault); }
    double number(const char* name, double byDefault) const { return row.number(name, byDefault); }
    const std::string& text() const { return row.text; }
};

// A random number generator. The same seed always gives the same numbers.
class Dice {
public:
    explicit Dice(uint32_t seed)
        : m_state(seed * 2654435761u + 12345u)
    {
        next();
    }
    uint32_t next()
    {
        m_state ^= m_state << 13;
        m_state ^= m_state >> 17;
        m_state ^= m_state << 5;
        return m_state ? m_state : m_state = 1;
    }
    int upTo(int count) { return int(next() % uint32_t(count)); } // returns 0 to count - 1
    double between(double low, double high) { return low + (high - low) * (next() % 10000) / 10000.0; }

private:
    uint32_t m_state;
};

// Colours that many pictures use.
namespace tones {
inline const Tone night { 0.09, 0.12, 0.2 }, cream { 1, 0.99, 0.88 }, gold { 0.93, 0.72, 0.34 },
    bronze { 0.49, 0.31, 0.16 }, ink { 0.36, 0.15, 0.05 };
}

using Painter = void (*)(Canvas&, const Look&);
Painter findPainter(const std::string& shape); // returns null for an unknown shape

Painter findLight(const std::string& shape); // finds only the shapes that lights.cpp paints
// Each of the following functions has a file of its own.
void paintPortrait(Canvas&, const Look&);
void paintBeast(Canvas&, const Look&);
void paintScenery(Canvas&, const Look&);
void paintBattlefield(Canvas&, const Look&);
void paintCracks(Canvas&, const Look&);
void paintBrush(Canvas&, const Look&);
void paintRush(Canvas&, const Look&);
void paintCloud(Canvas&, const Look&);
void paintRoad(Canvas&, const Look&);
void paintLand(Canvas&, const Look&);
void paintLantern(Canvas&, const Look&);
void paintVillage(Canvas&, const Look&);
void paintValley(Canvas&, const Look&);
void paintHouse(Canvas&, const Look&);
void paintTerraces(Canvas&, const Look&);
void paintHall(Canvas&, const Look&);
void paintCardBack(Canvas&, const Look&);
void paintCardRim(Canvas&, const Look&);
void paintAura(Canvas&, const Look&);
void paintRoom(Canvas&, const Look&);
void paintTower(Canvas&, const Look&);
void paintLanding(Canvas&, const Look&);
void paintWays(Canvas&, const Look&);
void paintCoffer(Canvas&, const Look&);
void paintLetter(Canvas&, const Look&);
void paintBubble(Canvas&, const Look&);

void drawCracks(const Canvas&, int count, const Tone& rim); // draws cracks that spread from the middle

constexpr auto kDrawings = "drawings.txt"; // contains the drawings of beasts and bodies
// Draws the body `name` of drawings.txt. It fits below a face whose middle is at (0, 0) and whose radius is 1.
void drawBelowFace(const Canvas&, const Look&, const std::string& name, const Tone& dress, const Tone& skin);

// Paints the background, name and rim of a card. `figure` draws the person or beast on the card. Its arguments are the
// position and the radius of the face.
void paintCard(Canvas&, const Look&, const std::function<void(double x, double y, double radius)>& figure);

// Writes a text with a dark rim, centred on a point. If it's wider than `room`, the letters become smaller.
void caption(
    const Canvas&, const Look&, const std::string& text, double x, double y, double room, double size, const Tone&);

}
