#pragma once

#include <cairo.h>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

namespace pack {

// A colour. Lighter tones of it are warmer and darker ones cooler, so that different colours go well together.
struct Tone {
    double r = 1, g = 1, b = 1, a = 1;

    Tone mix(const Tone& other, double share) const;
    Tone lighter(double share) const { return mix({ 1, 0.98, 0.9, a }, share); }
    Tone darker(double share) const { return mix({ 0.07, 0.07, 0.16, a }, share); }
    Tone grey(double share) const;
    Tone alpha(double value) const { return { r, g, b, a * value }; }
    double light() const { return 0.3 * r + 0.59 * g + 0.11 * b; }
    static Tone fromHex(const std::string& rrggbb); // or "rrggbbaa"
};

struct Stop {
    double at;
    Tone tone;
};

// A picture that is being painted. Its origin is the upper left corner.
class Canvas {
public:
    Canvas(int width, int height);

    const int width, height;
    cairo_t* cr() const { return m_context.get(); }

    // Adding to the current path
    void box(double x, double y, double w, double h, double radius) const;
    void circle(double x, double y, double radius) const;
    void ellipse(double x, double y, double rx, double ry) const;
    void star(double x, double y, double radius, int points, double inner, double turn = 0) const;
    void polygon(std::initializer_list<double> xy) const;
    void glyph(const std::string& iconFont, const std::string& icon, double x, double y, double size) const;

    // Choosing the paint for the next fill or stroke
    void use(const Tone& tone) const;
    void down(double y0, double y1, std::initializer_list<Stop> stops) const;
    void around(double x, double y, double radius, std::initializer_list<Stop> stops) const;

    void fill() const { cairo_fill(cr()); }
    void fillKeep() const { cairo_fill_preserve(cr()); }
    void stroke(double width) const;
    void strokeKeep(double width) const;
    // Draws a soft shadow of the current path, and keeps the path.
    void shadow(double blur, double dx, double dy, const Tone& tone) const;
    // Paints only inside the current path while `paint` runs.
    void within(const std::function<void()>& paint) const;

    void draw(const Canvas& picture, double x, double y, double scale = 1) const;
    void blur(double radius);

    std::string png() const; // optimised for speed, not size; the colours aren't premultiplied by the alpha
    static std::unique_ptr<Canvas> fromPng(const std::string& file);

private:
    struct Free {
        void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
        void operator()(cairo_t* context) const { cairo_destroy(context); }
    };
    std::unique_ptr<cairo_surface_t, Free> m_surface;
    std::unique_ptr<cairo_t, Free> m_context;
};

bool hasLetter(const std::string& font, char32_t letter);

// Draws letters as outlines, a little bolder than in the font.
class Letters {
public:
    Letters(const Canvas& canvas, const std::string& font, double size);
    double width(const std::string& text) const; // includes the space after the last letter
    double ascent() const { return m_ascent; }
    double height() const { return m_height; }
    void path(const std::string& text, double x, double baseline) const; // adds the outlines of letters to the path
    void fitted(const std::string& text, double width); // makes the letters smaller until the text fits

private:
    void resize(double size);
    const Canvas& m_canvas;
    double m_size, m_ascent = 0, m_height = 0;
};

}
