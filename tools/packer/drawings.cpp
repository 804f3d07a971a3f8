// Draws the beasts and bodies in bundle/drawings.txt, which explains its own format.
#include "tools/packer/look.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace pack {

namespace {

// Turns lines of text into painted figures. readDrawings sorts the lines into named lists of
// parts, and Drawing goes through one list in order, finding each part's colour, tracing its knots
// and painting it over the earlier ones. A part with a full outline is remembered, because later
// parts can be clipped to it. Mistakes in the text are reported with the place of their line. At
// the end, drawBelowFace and paintBeast choose where a drawing goes and how large it is.
constexpr double kSheetWidth = 200, kSheetHeight = 270, kInkWidth = 5.5;
const Tone kPupil { 0.15, 0.1, 0.16 };

struct Knot {
    double x, y;
    bool corner = false;
};

// A line of drawings.txt.
struct Part {
    Place place;
    // The first word is a colour or one of "with", "eyes", "eye" and "face"; the rest are options.
    // readDrawings rejects a part without words, so words[0] exists.
    std::vector<std::string> words;
    // For most shapes these are points on the outline, but for ovals, glows, eyes and faces the
    // first pair is the middle and the second holds the radii.
    std::vector<Knot> knots;

    bool is(const char* word) const { return std::ranges::count(words, word) > 0; }
    const Knot& knot(size_t index) const
    {
        return index < knots.size() ? knots[index] : throw Mistake(place, "a pair of numbers is missing");
    }
};

using Drawings = std::map<std::string, std::vector<Part>>;

Drawings readDrawings(const Sources& sources)
{
    auto path = sources.folder / kDrawings;
    Drawings all;
    std::string name;
    eachLine(readFile(path), [&](int number, const std::string& line) {
        if (line[0] == '[') {
            name = line.substr(1, line.find(']') - 1);
            return;
        }
        // A name enters the map with its first part, so a heading without parts counts as an
        // unknown drawing, and no list is empty. A repeated heading adds to the same list.
        auto& part = all[name].emplace_back(Part { { nameOf(sources, path), number }, {}, {} });
        std::istringstream words(line);
        for (std::string word; words >> word && word != "//";) {
            // "12,-5!" becomes a knot at (12, -5) with a corner. A word that doesn't begin with
            // two numbers joined by a comma is kept as a word. "//" must stand alone to start a
            // comment.
            if (Knot knot { 0, 0, word.back() == '!' }; std::sscanf(word.c_str(), "%lf,%lf", &knot.x, &knot.y) == 2)
                part.knots.push_back(knot);
            else
                part.words.push_back(word);
        }
        if (part.words.empty())
            throw Mistake(part.place, "a part begins with its colour");
    });
    return all;
}

class Drawing {
public:
    Drawing(const Canvas& canvas, const Look& look, const std::string& name, const Tone& fur, const Tone& skin = {})
        : c(canvas)
        , cr(canvas.cr())
        , m_drawings(readDrawings(look.sources))
        , m_name(name)
        , m_cross(look.option("mood") == "cross")
        , m_element(look.tone(0, tones::gold))
        , m_fur(fur)
        , m_skin(skin)
    {
        // Checked here so that draw and drawFace can look up the name without a test of their own.
        if (!m_drawings.contains(m_name))
            look.row.fail("no drawing is named '" + m_name + "'");
    }

    // Draws everything, with the drawing's origin at (x, y).
    void draw(double x, double y, double scale)
    {
        cairo_save(cr);
        cairo_translate(cr, x, y);
        cairo_scale(cr, scale, scale);
        drawParts(m_drawings.at(m_name));
        cairo_restore(cr);
    }

    // Places the drawing so that its face has its middle at (x, y). The first part must hold the
    // face's middle and radius. With a face at 0,83 of radius 45 and a wanted radius of 90, the
    // scale is 2.3 and the origin lies 190.9 above y.
    void drawFace(double x, double y, double radius)
    {
        auto& face = m_drawings.at(m_name).front();
        double scale = 1.15 * radius / face.knot(1).x;
        draw(x - face.knot(0).x * scale, y - face.knot(0).y * scale, scale);
    }

private:
    void drawParts(const std::vector<Part>& parts)
    {
        for (auto& part : parts) {
            auto& first = part.words[0];
            if (first == "with") {
                auto other = m_drawings.find(part.words.back());
                // Parts of the other drawing are painted in place, and its last outline stays in
                // m_last for the parts that follow. Drawings mustn't include each other in a
                // circle, since the recursion has no other end.
                drawParts(other != m_drawings.end() ? other->second : throw Mistake(part.place, "no such drawing"));
            } else if (first == "eyes" || first == "eye") {
                eye(part, 1);
                if (first == "eyes")
                    eye(part, -1);
            } else if (first != "face") {
                // A "face" part is skipped because it just gives measurements to drawFace.
                shape(part);
            }
        }
    }

    // The names follow the tones given to the constructor, so in a body from drawBelowFace "fur"
    // means the dress.
    Tone tone(const Part& part) const
    {
        const std::map<std::string, Tone> named { { "fur", m_fur }, { "dark", m_fur.darker(0.28) },
            { "pale", m_fur.lighter(0.7) }, { "element", m_element }, { "skin", m_skin }, { "ink", kPupil },
            { "white", tones::cream }, { "pink", Tone { 0.97, 0.62, 0.62 }.mix(m_fur, 0.15) },
            { "horn", { 0.95, 0.85, 0.62 } }, { "gold", tones::gold }, { "red", { 0.83, 0.27, 0.22 } } };
        auto& name = part.words[0];
        if (name[0] == '=')
            return Tone::fromHex(name.substr(1));
        return named.contains(name) ? named.at(name) : throw Mistake(part.place, "no colour is named '" + name + "'");
    }

    void shape(const Part& part)
    {
        auto paint = tone(part);
        cairo_save(cr);
        // If no outline has been drawn yet, the part is painted without a clip. The cairo_restore
        // at the end removes the clip again.
        if (part.is("in") && m_last) {
            trace(*m_last);
            cairo_clip(cr);
        }
        trace(part);
        // The first word that matches decides, so a part with both "in" and "line" is stroked, but
        // still clipped.
        if (part.is("glow")) {
            auto [x, y, corner] = part.knot(0);
            c.around(
                x, y, part.knot(1).x, { { 0, paint.alpha(0.8) }, { 0.4, paint.alpha(0.35) }, { 1, paint.alpha(0) } });
            c.fill();
        } else if (part.is("line")) {
            c.use(paint);
            c.stroke(3);
        } else if (part.is("rod")) {
            c.use(paint.darker(0.7));
            c.strokeKeep(7 + kInkWidth);
            c.use(paint);
            c.stroke(7);
        } else if (part.is("in") || part.is("flat")) {
            c.use(paint);
            c.fill();
        } else {
            solid(paint);
            m_last = &part;
        }
        cairo_restore(cr);
    }

    // Fills the current path, with an outline, light from above, and a shadow along its lower right edge.
    void solid(const Tone& paint)
    {
        double left, top, right, bottom;
        cairo_path_extents(cr, &left, &top, &right, &bottom);
        // A shape of 100 by 60 gets an edge of 4.8, so its light copy moves 3.36 to the left and
        // 4.8 up. The darker fill stays visible where the copy no longer covers it.
        double edge = std::min(right - left, bottom - top) * 0.08;
        c.use(paint.darker(0.7));
        c.strokeKeep(kInkWidth);
        c.use(paint.darker(0.17));
        c.fillKeep();
        // The copy is needed to add the same outline again after the shift, while the original one
        // serves as the clip.
        auto* path = cairo_copy_path(cr);
        c.within([&] {
            cairo_translate(cr, -edge * 0.7, -edge);
            cairo_append_path(cr, path);
            c.down(top, bottom, { { 0, paint.lighter(0.2) }, { 0.6, paint } });
            c.fill();
        });
        cairo_path_destroy(path);
    }

    void trace(const Part& part)
    {
        cairo_new_path(cr);
        for (int side : { 1, -1 }) {
            if (side < 0 && !part.is("both"))
                break;
            // A copy, so that adding and mirroring knots leaves the part unchanged for a later
            // trace as a clip.
            auto knots = part.knots;
            if (part.is("oval") || part.is("glow")) {
                c.ellipse(side * part.knot(0).x, part.knot(0).y, part.knot(1).x, part.knot(1).y);
                continue;
            }
            // Adds the mirrored knots in reverse order, so that the outline returns on the other
            // side. Knots at x = 0 lie on the axis and aren't doubled: 0,10 20,0 0,-10 gains just
            // -20,0.
            for (size_t i = part.is("half") ? knots.size() : 0; i-- > 0;)
                if (auto knot = knots[i]; knot.x != 0)
                    knots.push_back({ -knot.x, knot.y, knot.corner });
            for (auto& knot : knots)
                knot.x *= side;
            curve(knots, !part.is("line") && !part.is("rod"));
        }
    }

    // Draws a smooth curve through all knots.
    void curve(const std::vector<Knot>& knots, bool closed)
    {
        int count = int(knots.size());
        auto at = [&](int i) -> auto&
        {
            // A closed curve wraps around, so -1 is the last knot, while an open one repeats its
            // end knots.
            return knots[closed ? (i + count) % count : std::clamp(i, 0, count - 1)];
        };
        // Finds a control point on the line through knot i that is parallel to the one between its
        // neighbours. A corner keeps it on the knot itself, which allows a sharp bend. The minimum
        // of 1 prevents a division by zero when the neighbours coincide.
        auto handle = [&](int i, double length) {
            double dx = at(i + 1).x - at(i - 1).x, dy = at(i + 1).y - at(i - 1).y;
            double share = at(i).corner ? 0 : length / std::max(1.0, std::hypot(dx, dy));
            return Knot { at(i).x + dx * share, at(i).y + dy * share };
        };
        cairo_new_sub_path(cr);
        // Four knots make four pieces if closed and three if open. Knots 50 apart get handles of
        // 18, and the negative length puts the second handle before its knot.
        for (int i = 0; i < count - !closed; ++i) {
            double reach = 0.36 * std::hypot(at(i + 1).x - at(i).x, at(i + 1).y - at(i).y);
            auto from = handle(i, reach), to = handle(i + 1, -reach);
            if (i == 0)
                cairo_move_to(cr, at(0).x, at(0).y);
            cairo_curve_to(cr, from.x, from.y, to.x, to.y, at(i + 1).x, at(i + 1).y);
        }
        if (closed)
            cairo_close_path(cr);
    }

    // Friendly beasts have round, dark eyes. Angry ones show the white of the eye below a slanted lid.
    void eye(const Part& part, int side)
    {
        double r = part.knot(1).x, tall = part.knot(1).y / r;
        bool burning = part.is("burning");
        cairo_save(cr);
        cairo_translate(cr, side * part.knot(0).x, part.knot(0).y);
        // From here on the eye has a radius of 1, and line widths are in that unit too. A negative
        // side also mirrors the eye, so that the lids of a pair slant towards each other.
        cairo_scale(cr, side * r, r * tall);
        if (burning) {
            c.around(0, 0, 2.2, { { 0, tones::gold.alpha(0.6) }, { 1, tones::gold.alpha(0) } });
            cairo_paint(cr);
        }
        if (m_cross) {
            c.polygon({ -1.5, -0.15, 1.5, -1.15, 1.5, 1.5, -1.5, 1.5 });
            c.within([&] {
                c.circle(0, 0, 1.1);
                c.use(kPupil);
                // Burning eyes have no outline, pupil or lid line, hence the zeros.
                c.strokeKeep(burning ? 0 : 0.36);
                c.use(burning ? tones::gold.lighter(0.5) : tones::cream);
                c.fill();
                c.circle(-0.2, 0.1, burning ? 0 : 0.64);
                c.use(kPupil);
                c.fill();
            });
            cairo_move_to(cr, -1.3, -0.2);
            cairo_line_to(cr, 1.3, -1.1);
            c.use(kPupil);
            c.stroke(burning ? 0 : 0.42);
        } else {
            c.circle(0, 0, 0.95);
            c.down(-1, 1, { { 0.4, kPupil }, { 1, kPupil.mix(m_element, 0.6) } });
            c.fill();
        }
        if (!burning) {
            // Multiplying by side cancels the mirroring, so the highlight sits to the left in both
            // eyes, as if from one light.
            m_cross ? c.circle(-0.2 - side * 0.2, 0, 0.18) : c.circle(-side * 0.3, -0.35, 0.36);
            c.use({ 1, 1, 1 });
            c.fill();
        }
        cairo_restore(cr);
    }

    const Canvas& c;
    cairo_t* cr;
    const Drawings m_drawings;
    const std::string m_name;
    const bool m_cross;
    const Tone m_element, m_fur, m_skin;
    const Part* m_last = nullptr; // the last part with an outline; it clips the parts marked "in" in drawings.txt
};

}

// Moves the middle of the face to the origin and makes its radius 1, so the caller must set
// position and size on the canvas first. A point at 0,128 lands on (0, 1).
void drawBelowFace(const Canvas& c, const Look& look, const std::string& name, const Tone& dress, const Tone& skin)
{
    constexpr double kFaceMiddle = 83, kFaceRadius = 45;
    Drawing(c, look, name, dress, skin).draw(0, -kFaceMiddle / kFaceRadius, 1 / kFaceRadius);
}

void paintBeast(Canvas& c, const Look& look)
{
    Drawing beast(c, look, look.option("kind", "fox"), look.tone(1, look.tone(0, tones::gold)));
    if (look.option("bare") != "yes")
        return paintCard(c, look, [&](double x, double y, double head) { beast.drawFace(x, y, head); });
    // Fits the whole sheet in the picture and stands it on the bottom edge, with x = 0 in the
    // middle. A picture of 200 by 540 gives a scale of 1 and starts the sheet at 270.
    double scale = std::min(c.width / kSheetWidth, c.height / kSheetHeight);
    beast.draw(c.width / 2.0, c.height - kSheetHeight * scale, scale);
}

}
