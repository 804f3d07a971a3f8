// Paints people on cards. The picture's name determines the face, hair and dress, so a person always looks the same.
#include "tools/packer/look.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace pack {

using std::numbers::pi;

namespace {

constexpr double kOutline = 0.1; // about as thick as the outlines of beasts
// The seed picks one entry from each of these tables. A longer or reordered table therefore
// changes people that already exist, not only new ones.
const Tone skins[] = { { 1, 0.89, 0.79 }, { 0.98, 0.84, 0.72 }, { 0.93, 0.77, 0.62 }, { 0.99, 0.92, 0.86 } };
const Tone hairs[] = { { 0.17, 0.15, 0.21 }, { 0.3, 0.2, 0.17 }, { 0.86, 0.88, 0.94 }, { 0.49, 0.22, 0.17 },
    { 0.15, 0.2, 0.34 }, { 0.36, 0.25, 0.45 }, { 0.72, 0.55, 0.33 } };
const Tone irises[] = { { 0.3, 0.2, 0.16 }, { 0.18, 0.36, 0.6 }, { 0.2, 0.45, 0.35 }, { 0.5, 0.28, 0.55 },
    { 0.62, 0.36, 0.12 } };

// Paints a person. The middle of the face is (0, 0), and 1 is its radius.
class Figure {
public:
    // Moves and scales the canvas so that the drawing methods can use face units: with `head`
    // 22.5, a length of 0.1 is 2.25 pixels. The dress takes the second colour of the row, or else
    // a slightly paler version of the first. The kind is rolled only if the row names neither
    // "woman" nor "man". That roll comes before those for skin, hair and irises, so adding the
    // option `kind` to a row can change these too.
    Figure(const Canvas& canvas, const Look& look, double x, double y, double head)
        : c(canvas)
        , cr(canvas.cr())
        , m_look(look)
        , dice(look.seed)
        , m_dress(look.tone(1, look.tone(0, { 0.3, 0.45, 0.7 }).mix({ 0.9, 0.9, 0.95 }, 0.12)))
        , m_woman(look.option("kind") == "woman" || (look.option("kind") != "man" && dice.upTo(2)))
        , m_hushed(look.option("hushed") == "yes")
    {
        cairo_save(cr);
        cairo_translate(cr, x, y);
        cairo_scale(cr, head, head);
        skin = skins[dice.upTo(std::size(skins))];
        hair = hairs[dice.upTo(std::size(hairs))];
        iris = irises[dice.upTo(std::size(irises))];
    }
    // Undoes the save in the constructor. What is drawn after the figure is measured in pixels
    // again.
    ~Figure() { cairo_restore(cr); }

    // Paints from back to front, because each part covers some of the earlier ones: the dress
    // hides the lower end of long hair, and the face hides the middle of the hood.
    void person()
    {
        // Both are rolled before anything that depends on the kind or on `hushed`. A hushed person
        // skips the rolls in backHair(), but still has the same fringe.
        int fringe = dice.upTo(4), top = dice.upTo(4);
        if (!m_hushed)
            backHair();
        // Rolled for each man, even if a drawn body makes it irrelevant, so that the option `body`
        // doesn't change the later roll for the beard.
        bool plated = !m_woman && dice.upTo(2);
        m_look.option("body").empty() ? dress(plated) : body();
        m_hushed ? hood() : neck();
        face();
        eyes();
        if (m_hushed)
            muffler();
        else if (!m_woman && dice.upTo(4) == 0)
            beard();
        frontHair(fringe);
        if (!m_hushed)
            ornament(top);
    }

private:
    struct Spot {
        double x, y;
    };
    // Paints the current path and uses it up. The stroke is centred on the path and the fill then
    // covers its inner half, so about 0.05 of the outline stays visible. The gradient has the same
    // ends for each part, so parts higher up are lighter.
    void outlined(const Tone& tone)
    {
        c.use(tone.darker(0.68));
        c.strokeKeep(kOutline);
        c.down(-1.2, 1.4, { { 0, tone.lighter(0.16) }, { 1, tone.darker(0.08) } });
        c.fill();
    }
    // Draws a line through the spots. cairo_move_to() keeps an unfinished path, so the path before
    // must already be filled or stroked, or it would be stroked again here.
    void stroke(std::initializer_list<Spot> spots, double width, const Tone& tone = { 0.2, 0.13, 0.17 })
    {
        for (auto& spot : spots)
            (&spot == spots.begin() ? cairo_move_to : cairo_line_to)(cr, spot.x, spot.y);
        c.use(tone);
        c.stroke(width);
    }
    void arc(double x, double y, double r, double from, double to, double width = 0.05)
    {
        // Without a new sub-path, cairo would draw a line from the current point to the start of
        // the arc. Angles grow from right to down here, so the arc from 0.2 pi to 0.8 pi is a
        // smile.
        cairo_new_sub_path(cr);
        cairo_arc(cr, x, y, r, from, to);
        c.use({ 0.2, 0.13, 0.17 });
        c.stroke(width);
    }

    void backHair()
    {
        // Women always have long hair, and one man in three. The length is rolled only for long
        // hair; short hair ends at 0.8, above the chin.
        bool isLong = m_woman || dice.upTo(3) == 0;
        double end = isLong ? dice.between(1.9, 2.7) : 0.8;
        // The hair begins at the sides of the head, near the ends of the arc in frontHair(), so
        // that both parts look like one.
        cairo_move_to(cr, -1.08, -0.1);
        cairo_curve_to(cr, -1.5, end * 0.5, -1.35, end, -1.0, end);
        cairo_line_to(cr, 1.0, end);
        cairo_curve_to(cr, 1.35, end, 1.5, end * 0.5, 1.08, -0.1);
        cairo_close_path(cr);
        outlined(hair.darker(0.25));
    }

    void body()
    {
        // The order matters: what the person holds lies over the body, and the hands lie over
        // both.
        for (auto& name : { m_look.option("body"), m_look.option("holds"), std::string("hands") })
            drawBelowFace(c, m_look, name, m_dress, skin);
    }

    void dress(bool plated)
    {
        double wide = m_woman ? 1.5 : 1.95;
        cairo_move_to(cr, -0.38, 1.02);
        cairo_curve_to(cr, -0.7, 1.42, -wide, 1.3, -wide - 0.12, 2.3);
        // 9 is far below the edge of a usual card. On one of 100 x 150 without a text, the face is
        // at y = 72.4 and `head` is 22.5, so the card ends 3.45 units below the face.
        cairo_line_to(cr, -wide - 0.3, 9);
        cairo_line_to(cr, wide + 0.3, 9);
        cairo_line_to(cr, wide + 0.12, 2.3);
        cairo_curve_to(cr, wide, 1.3, 0.7, 1.42, 0.38, 1.02);
        cairo_close_path(cr);
        c.use(m_dress.darker(0.65));
        c.strokeKeep(0.08);
        c.down(1, 4, { { 0, m_dress.lighter(0.25) }, { 1, m_dress.darker(0.35) } });
        // The path is kept because within() uses it as the clip for the collar, the sash and the
        // plates.
        c.fillKeep();
        // A light dress gets a dark trim and other dresses a cream one, so that the collar stands
        // out.
        Tone trim = m_dress.light() > 0.6 ? m_dress.darker(0.55) : Tone { 0.97, 0.93, 0.84 };
        c.within([&] {
            // The collar crosses left over right.
            for (int side : { -1, 1 }) {
                // Side 1 is on the viewer's right, which is the person's left. It's painted last,
                // so it lies on top.
                c.polygon({ side * 0.62, 0.85, side * 0.25, 0.85, -side * 0.85, 3.3, -side * 0.35, 3.6 });
                c.use(trim.darker(0.5));
                c.strokeKeep(0.07);
                c.use(trim);
                c.fill();
                c.polygon({ side * 0.86, 0.95, side * 0.62, 0.95, -side * 0.42, 3.5, -side * 0.12, 3.6 });
                c.use(tones::gold);
                c.fill();
            }
            c.box(-3, 3.3, 6, 0.5, 0); // a sash
            c.down(3.3, 3.8, { { 0, trim }, { 1, trim.darker(0.25) } });
            c.fill();
            c.box(-0.3, 3.2, 0.6, 0.7, 0.12);
            outlined(tones::gold);
            if (plated)
                for (int side : { -1, 1 }) { // shoulder plates
                    // The plates reach x = 2.41, but the dress is only about 2.07 wide at the
                    // shoulders. The clip cuts off the rest.
                    c.ellipse(side * 1.75, 1.95, 0.66, 0.6);
                    c.use(tones::gold.darker(0.6));
                    c.strokeKeep(0.08);
                    c.down(1.3, 2.6, { { 0, tones::gold.lighter(0.5) }, { 1, tones::gold.darker(0.35) } });
                    c.fill();
                    c.ellipse(side * 1.75, 1.95, 0.36, 0.32);
                    c.use(m_dress.darker(0.2));
                    c.fill();
                }
        });
    }

    void neck()
    {
        if (!m_look.option("body").empty()) // drawn bodies have their own neck
            return;
        // The lower tip lies over the dress and forms its neckline. The darker tone at the top is
        // the shadow of the chin.
        c.polygon({ -0.3, 0.7, 0.3, 0.7, 0.36, 1.16, 0, 1.6, -0.36, 1.16 });
        c.down(0.8, 1.5, { { 0, skin.mix({ 0.75, 0.42, 0.36 }, 0.4) }, { 0.6, skin } });
        c.fill();
    }

    void face()
    {
        // The ears come first, so that the face covers their inner halves.
        for (int side : { -1, 1 })
            c.ellipse(side * 0.93, 0.2, 0.16, 0.22);
        outlined(skin.darker(0.05));
        double chin = m_woman ? 1.0 : 1.05, jaw = m_woman ? 0.42 : 0.56;
        cairo_move_to(cr, -0.93, -0.2);
        cairo_curve_to(cr, -0.95, 0.5, -jaw, 0.96, 0, chin);
        cairo_curve_to(cr, jaw, 0.96, 0.95, 0.5, 0.93, -0.2);
        // The curve rises only to 0.25 * -0.2 + 0.75 * -1.15 = -0.91. The front hair, which
        // reaches -1.2, covers this edge.
        cairo_curve_to(cr, 0.9, -1.15, -0.9, -1.15, -0.93, -0.2);
        cairo_close_path(cr);
        c.use(skin.darker(0.65));
        c.strokeKeep(kOutline);
        c.use(skin);
        c.fill();
        for (int side : { -1, 1 }) {
            // cairo_paint() fills the whole clip, not just the cheek. The gradient must therefore
            // end with alpha 0, or everything around would turn red.
            c.around(
                side * 0.52, 0.5, 0.24, { { 0, Tone { 0.96, 0.45, 0.42, 0.4 } }, { 1, Tone { 0.96, 0.45, 0.42, 0 } } });
            cairo_paint(cr);
        }
        cairo_move_to(cr, -0.03, 0.42);
        cairo_line_to(cr, 0.04, 0.47);
        c.use(skin.darker(0.4));
        c.stroke(0.05);
        if (m_woman) {
            c.ellipse(0, 0.7, 0.11, 0.055);
            c.use({ 0.83, 0.27, 0.3 });
            c.fill();
        } else
            arc(0, 0.58, 0.17, pi * 0.2, pi * 0.8);
    }

    void eyes()
    {
        double high = m_woman ? 0.21 : 0.165;
        for (int side : { -1, 1 }) {
            double x = side * 0.41, y = 0.2;
            c.ellipse(x, y, 0.19, high);
            c.use({ 1, 1, 1 });
            c.fill();
            c.ellipse(x - side * 0.01, y + 0.01, 0.135, high * 0.96);
            c.down(y - high, y + high, { { 0, iris.darker(0.6) }, { 1, iris.lighter(0.35) } });
            c.fill();
            // Unlike the other parts of the eye, the highlight isn't mirrored: it's on the right
            // in both eyes, as if from a single light.
            c.circle(x + 0.05, y - high * 0.4, 0.05);
            c.use({ 1, 1, 1, 0.95 });
            c.fill();
            cairo_move_to(cr, x - side * 0.2, y - high * 0.55);
            cairo_curve_to(cr, x - side * 0.08, y - high * 1.3, x + side * 0.12, y - high * 1.25, x + side * 0.26,
                y - high * 0.35);
            c.use({ 0.16, 0.1, 0.15 });
            c.stroke(m_woman ? 0.085 : 0.075);
            // Lowers the inner end of a man's brow from -0.12 to -0.04 and raises the outer one
            // from -0.17 to about -0.2, for a sterner look.
            double slope = m_woman ? 0 : 0.08;
            stroke({ { x - side * 0.2, -0.12 + slope }, { x + side * 0.2, -0.17 - slope * 0.4 } },
                m_woman ? 0.05 : 0.09, hair.darker(0.2));
        }
    }

    void beard()
    {
        cairo_move_to(cr, -0.2, 0.72);
        cairo_curve_to(cr, -0.3, 1.1, -0.08, 1.5, 0, 1.75);
        cairo_curve_to(cr, 0.08, 1.5, 0.3, 1.1, 0.2, 0.72);
        // The upper edge sags to y = 0.825 in the middle. The mouth ends at about 0.775 there, so
        // it stays visible.
        cairo_curve_to(cr, 0.1, 0.86, -0.1, 0.86, -0.2, 0.72);
        c.use(hair);
        c.fill();
    }

    void frontHair(int fringe)
    {
        // cairo_arc() would join the arc to a point left over from an earlier path.
        cairo_new_path(cr);
        cairo_arc(cr, 0, -0.12, 1.08, pi * 0.98, pi * 2.02); // from left to right over the top of the head
        // The arc ends at the right side of the head. Each case must therefore lead from right to
        // left, where the path is closed.
        switch (fringe) {
        case 0: // parted in the middle
            cairo_line_to(cr, 0.98, 0.5);
            cairo_curve_to(cr, 0.85, -0.1, 0.55, -0.5, 0.03, -0.72);
            cairo_curve_to(cr, -0.55, -0.5, -0.85, -0.1, -0.98, 0.5);
            break;
        case 1: // swept to one side
            cairo_line_to(cr, 1.0, 0.42);
            cairo_curve_to(cr, 0.9, -0.05, 0.75, -0.4, 0.5, -0.6);
            cairo_curve_to(cr, 0.1, -0.2, -0.5, -0.08, -0.82, -0.08);
            cairo_line_to(cr, -0.98, 0.45);
            break;
        case 2: // locks of hair on the forehead
            // The points alternate between tips and gaps. The tips at y = 0.02 hang over the
            // brows, which works because person() paints the hair after the eyes.
            for (auto [x, y] : { Spot { 0.98, 0.45 }, { 0.74, -0.2 }, { 0.52, 0.02 }, { 0.34, -0.32 }, { 0.06, -0.02 },
                     { -0.2, -0.34 }, { -0.48, 0.02 }, { -0.7, -0.24 }, { -0.98, 0.45 } })
                cairo_line_to(cr, x, y);
            break;
        default: // a straight fringe
            cairo_line_to(cr, 1.0, 0.6);
            cairo_line_to(cr, 0.8, -0.02);
            cairo_curve_to(cr, 0.4, -0.16, -0.4, -0.16, -0.8, -0.02);
            cairo_line_to(cr, -1.0, 0.6);
        }
        cairo_close_path(cr);
        c.use(hair.darker(0.68));
        c.strokeKeep(kOutline);
        c.down(-1.2, 0.3, { { 0, hair.lighter(0.2) }, { 1, hair } });
        c.fillKeep();
        c.within([&] {
            cairo_arc(cr, 0, 0.15, 1.02, pi * 1.22, pi * 1.72);
            c.use(hair.lighter(0.6).alpha(0.4));
            c.stroke(0.1);
        });
    }

    // `top` is 0 to 3. Half of the women have buns, and each has a flower. Men get a knot with a
    // pin for 0, a knot with a crown for 1, a knot and a band for 2, and only a band for 3.
    void ornament(int top)
    {
        if (m_woman) {
            if (top < 2) // buns
                for (int side : { -1, 1 }) {
                    c.circle(side * 0.78, -1.08, 0.36);
                    outlined(hair);
                    c.circle(side * 0.78, -0.82, 0.1);
                    outlined(m_dress.lighter(0.2));
                }
            c.star(0.72, -0.62, 0.26, 5, 0.55);
            outlined({ 0.95, 0.45, 0.5 });
            c.circle(0.72, -0.62, 0.08);
            c.use(tones::gold.lighter(0.4));
            c.fill();
            return;
        }
        if (top < 3) { // a knot of hair with a pin, or a crown
            c.ellipse(0, -1.3, 0.3, 0.34);
            outlined(hair);
        }
        if (top == 0) {
            // The wider dark line under the golden one leaves an edge of 0.03 on each side.
            stroke({ { -0.62, -1.2 }, { 0.62, -1.36 } }, 0.13, tones::gold.darker(0.55));
            stroke({ { -0.62, -1.2 }, { 0.62, -1.36 } }, 0.07, tones::gold);
        } else if (top == 1) {
            c.polygon({ -0.38, -1.02, -0.48, -1.5, -0.2, -1.3, 0, -1.66, 0.2, -1.3, 0.48, -1.5, 0.38, -1.02 });
            outlined(tones::gold);
            c.circle(0, -1.2, 0.09);
            c.use({ 0.85, 0.2, 0.22 });
            c.fill();
        } else { // a band around the forehead
            cairo_arc(cr, 0, 0.42, 1.25, pi * 1.27, pi * 1.73);
            c.use(m_dress.darker(0.5));
            c.strokeKeep(0.2);
            c.use(m_dress.lighter(0.1));
            c.stroke(0.13);
        }
    }

    // Draws a hood. It's worn by people with the option `hushed`, who also have a cloth over their mouths.
    void hood()
    {
        cairo_move_to(cr, 0, -1.75);
        cairo_curve_to(cr, 0.7, -1.4, 1.45, -0.8, 1.45, 0.3);
        cairo_curve_to(cr, 1.45, 1.1, 0.8, 1.5, 0, 1.7);
        cairo_curve_to(cr, -0.8, 1.5, -1.45, 1.1, -1.45, 0.3);
        cairo_curve_to(cr, -1.45, -0.8, -0.7, -1.4, 0, -1.75);
        outlined(m_dress.darker(0.2));
        // The dark inside of the hood. It's a little wider than the ears, which reach x = 1.09, so
        // a dark rim stays visible around the head.
        c.ellipse(0, 0.02, 1.16, 1.26);
        c.use(m_dress.darker(0.75));
        c.fill();
    }

    void muffler()
    {
        // The cloth begins just below the eyes, which reach down to y = 0.41 at most, and hides
        // the mouth.
        cairo_move_to(cr, -1.02, 0.42);
        cairo_curve_to(cr, -0.4, 0.55, -0.2, 0.4, 0, 0.4);
        cairo_curve_to(cr, 0.2, 0.4, 0.4, 0.55, 1.02, 0.42);
        cairo_curve_to(cr, 1.05, 1.1, 0.4, 1.4, 0, 1.65);
        cairo_curve_to(cr, -0.4, 1.4, -1.05, 1.1, -1.02, 0.42);
        outlined({ 0.33, 0.3, 0.42 });
        Tone thread { 0.85, 0.82, 0.9 };
        stroke({ { -0.4, 0.86 }, { 0.4, 0.86 } }, 0.05, thread);
        for (double x : { -0.26, 0.0, 0.26 })
            stroke({ { x, 0.75 }, { x, 0.97 } }, 0.05, thread);
    }

    const Canvas& c;
    cairo_t* cr;
    const Look& m_look;
    // Must stay above `m_woman`: members are initialized in the order of their declaration, and
    // the initializer of `m_woman` may roll the dice.
    Dice dice;
    Tone skin, hair, iris, m_dress;
    bool m_woman, m_hushed;
};

}

// Paints the card around a figure. `figure` gets the middle and the radius of the face in pixels,
// and must leave the canvas's transformation as it was, because the plate with the text is painted
// afterwards. With the option `bare`, there is only the figure, without background, text or frame.
void paintCard(Canvas& c, const Look& look, const std::function<void(double x, double y, double head)>& figure)
{
    auto tone = look.tone(0, { 0.3, 0.45, 0.7 });
    double w = c.width, h = c.height, s = std::min(w, h);
    bool named = !look.text().empty(), bare = look.option("bare") == "yes";
    // A bare figure has 1.85 radii of space above the middle of the face, enough for the tip of
    // the hood at 1.75 and its outline.
    double head = look.number("head", s * 0.225), x = w / 2, y = bare ? head * 1.85 : h * (named ? 0.42 : 0.46);
    if (bare) {
        figure(x, y, head);
        if (look.option("mask") == "yes") { // the client animates the green area with a ripple
            // IN replaces the colour but keeps the alpha of what is already there, so the figure
            // becomes a green silhouette and the empty area stays empty. OVER must be set again
            // for later drawing.
            cairo_set_operator(c.cr(), CAIRO_OPERATOR_IN);
            c.use({ 0, 1, 0 });
            cairo_paint(c.cr());
            cairo_set_operator(c.cr(), CAIRO_OPERATOR_OVER);
        }
        if (double fading = look.number("fading", 0); fading > 0) {
            // DEST_IN keeps the picture's colours and multiplies its alpha by that of the
            // gradient. With a height of 300 and `fading` 60, the figure fades out from y = 240 to
            // the lower edge.
            cairo_set_operator(c.cr(), CAIRO_OPERATOR_DEST_IN);
            c.down(h - fading, h, { { 0, {} }, { 1, Tone {}.alpha(0) } });
            cairo_paint(c.cr());
            cairo_set_operator(c.cr(), CAIRO_OPERATOR_OVER);
        }
        return;
    }
    double r = look.number("round", s * 0.07);
    c.box(0, 0, w, h, r);
    c.within([&] {
        c.around(x, y, std::hypot(w, h) * 0.6, { { 0, tone.lighter(0.62) }, { 0.45, tone }, { 1, tone.darker(0.6) } });
        cairo_paint(c.cr());
        // The seed also varies the rays: 47 gives 17 / 30, for example.
        c.star(x, y, std::hypot(w, h) * 0.7, 14, 0.2, (look.seed % 30) / 30.0);
        c.around(x, y, s, { { 0, Tone { 1, 1, 1, 0.3 } }, { 1, Tone { 1, 1, 1, 0 } } });
        c.fill();
        c.circle(x, y, head * 1.95);
        c.use(Tone { 1, 1, 0.95, 0.32 });
        c.stroke(std::max(1.0, s * 0.012));
        figure(x, y + head * 0.15, head);
        if (named) {
            // At least 18 pixels, so that the text stays readable on small cards: a height of 300
            // gives 48, but 100 gives 18 instead of 16. The strip comes after the figure, to cover
            // the dress, and begins transparent, to have no hard edge.
            double plate = std::max(h * 0.16, 18.0);
            cairo_rectangle(c.cr(), 0, h - plate * 1.7, w, plate * 1.7);
            c.down(h - plate * 1.7, h,
                { { 0, tone.darker(0.85).alpha(0) }, { 0.5, tone.darker(0.85).alpha(0.85) }, { 1, tone.darker(0.9) } });
            c.fill();
            caption(c, look, look.text(), x, h - plate * 0.62, w - s * 0.12, look.number("font", plate * 0.72),
                tones::cream);
        }
    });
    double t = std::max(1.5, s * 0.02);
    // The path is inset by half the line's width, so that the whole frame is on the canvas. With
    // `t` = 4 it runs 2 pixels inside the edge, and the radius is smaller by 2, so the frame's
    // outer corners match those of the card.
    c.box(t / 2, t / 2, w - t, h - t, r - t / 2);
    c.down(0, h, { { 0, tones::gold.lighter(0.5) }, { 0.5, tones::gold }, { 1, tones::gold.darker(0.3) } });
    c.stroke(t);
}

void paintPortrait(Canvas& c, const Look& look)
{
    // The temporary Figure is destroyed at the end of this statement, even after an exception, so
    // paintCard() continues in pixels.
    paintCard(c, look, [&](double x, double y, double head) { Figure(c, look, x, y, head).person(); });
}

}
