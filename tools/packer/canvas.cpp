/*
 * Wraps cairo, FreeType and libpng for drawing pictures in memory. Shapes, symbols and letters add
 * to cairo's current path, use(), down() and around() set the colour, and strokes and fills then
 * paint with it. The path, the colour and the font are state of the cairo context, so the order of
 * calls matters. Pixels hold colours multiplied by their alpha: blur() works on them in this form,
 * and png() converts them back.
 */
#include "tools/packer/canvas.h"

#include <cairo-ft.h>
#include <png.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <numbers>
#include <stdexcept>

namespace pack {

using std::numbers::pi;

// A `t` of 0 gives this tone and 1 gives `o`. The alpha is mixed too, and `t` isn't limited to
// that range.
Tone Tone::mix(const Tone& o, double t) const
{
    return { r + (o.r - r) * t, g + (o.g - g) * t, b + (o.b - b) * t, a + (o.a - a) * t };
}

Tone Tone::grey(double share) const
{
    double l = light();
    return mix({ l, l, l, a }, share);
}

Tone Tone::fromHex(const std::string& hex)
{
    // Checking the digits first keeps stoi from accepting signs or stopping early.
    if ((hex.size() != 6 && hex.size() != 8) || hex.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos)
        throw std::runtime_error("'" + hex + "' isn't a colour");
    // Without the last two digits the alpha is 1: "ff8000" gives 1, 0.502, 0 and 1.
    auto part = [&](size_t at) { return at < hex.size() ? std::stoi(hex.substr(at, 2), nullptr, 16) / 255.0 : 1; };
    return { part(0), part(2), part(4), part(6) };
}

Canvas::Canvas(int w, int h)
    : width(w)
    , height(h)
    , m_surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, w, h))
    , m_context(cairo_create(m_surface.get()))
{
    // On failure cairo returns a surface in an error state rather than null, so the check can wait
    // until after the context is made.
    if (cairo_surface_status(m_surface.get()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("a picture can't be " + std::to_string(w) + "x" + std::to_string(h));
    cairo_set_line_join(cr(), CAIRO_LINE_JOIN_ROUND);
    cairo_set_line_cap(cr(), CAIRO_LINE_CAP_ROUND);
}

void Canvas::box(double x, double y, double w, double h, double radius) const
{
    // Limits the radius to half the shorter side: a box of 22 by 12 gets at most 6. A negative
    // radius becomes 0.
    double r = std::max(0.0, std::min({ radius, w / 2, h / 2 }));
    // Without a new sub-path, cairo would join the arc to the end of the shape before it.
    cairo_new_sub_path(cr());
    cairo_arc(cr(), x + w - r, y + r, r, -pi / 2, 0);
    cairo_arc(cr(), x + w - r, y + h - r, r, 0, pi / 2);
    cairo_arc(cr(), x + r, y + h - r, r, pi / 2, pi);
    cairo_arc(cr(), x + r, y + r, r, pi, pi * 1.5);
    cairo_close_path(cr());
}

void Canvas::circle(double x, double y, double radius) const
{
    cairo_new_sub_path(cr());
    cairo_arc(cr(), x, y, std::max(0.0, radius), 0, 2 * pi);
    cairo_close_path(cr());
}

void Canvas::ellipse(double x, double y, double rx, double ry) const
{
    // Restoring resets the scale but keeps the path, so a later stroke has an even width. Neither
    // radius may be 0, because cairo can't invert such a scale.
    cairo_save(cr());
    cairo_translate(cr(), x, y);
    cairo_scale(cr(), rx, ry);
    circle(0, 0, 1);
    cairo_restore(cr());
}

void Canvas::star(double x, double y, double radius, int points, double inner, double turn) const
{
    for (int i = 0; i < points * 2; ++i) {
        // Even corners lie on the outer radius and odd ones on the inner. Five points give ten
        // corners, 36 degrees apart, the first at the top if `turn` is 0.
        double angle = turn - pi / 2 + i * pi / points, r = i % 2 ? radius * inner : radius;
        (i ? cairo_line_to : cairo_move_to)(cr(), x + r * std::cos(angle), y + r * std::sin(angle));
    }
    cairo_close_path(cr());
}

void Canvas::polygon(std::initializer_list<double> xy) const
{
    cairo_new_sub_path(cr());
    // The first point starts the shape. A last number without a partner is ignored.
    for (auto* p = xy.begin(); p + 1 < xy.end(); p += 2)
        cairo_line_to(cr(), p[0], p[1]);
    cairo_close_path(cr());
}

void Canvas::use(const Tone& t) const
{
    cairo_set_source_rgba(cr(), t.r, t.g, t.b, t.a);
}

static void setGradient(cairo_t* cr, cairo_pattern_t* pattern, std::initializer_list<Stop> stops)
{
    for (auto& [at, t] : stops)
        cairo_pattern_add_color_stop_rgba(pattern, at, t.r, t.g, t.b, t.a);
    cairo_set_source(cr, pattern);
    // The context holds its own reference to the pattern, so this releases only the one from its
    // creation.
    cairo_pattern_destroy(pattern);
}

void Canvas::down(double y0, double y1, std::initializer_list<Stop> stops) const
{
    setGradient(cr(), cairo_pattern_create_linear(0, y0, 0, y1), stops);
}

void Canvas::around(double x, double y, double radius, std::initializer_list<Stop> stops) const
{
    setGradient(cr(), cairo_pattern_create_radial(x, y, 0, x, y, radius), stops);
}

void Canvas::stroke(double w) const
{
    cairo_set_line_width(cr(), w);
    cairo_stroke(cr());
}

void Canvas::strokeKeep(double w) const
{
    cairo_set_line_width(cr(), w);
    cairo_stroke_preserve(cr());
}

void Canvas::within(const std::function<void()>& paint) const
{
    cairo_save(cr());
    // Clipping uses up the path, so `paint` starts with an empty one. The restore lifts the clip,
    // but a path that `paint` leaves behind stays.
    cairo_clip(cr());
    paint();
    cairo_restore(cr());
}

void Canvas::shadow(double softness, double dx, double dy, const Tone& tone) const
{
    auto* path = cairo_copy_path(cr());
    // The shadow needs a layer of its own, because blur() changes every pixel of a canvas.
    // Afterwards the path is put back, so that the caller can fill the shape over its shadow.
    Canvas layer(width, height);
    cairo_translate(layer.cr(), dx, dy);
    cairo_append_path(layer.cr(), path);
    layer.use(tone);
    layer.fill();
    layer.blur(softness);
    cairo_new_path(cr());
    draw(layer, 0, 0);
    cairo_append_path(cr(), path);
    cairo_path_destroy(path);
}

void Canvas::draw(const Canvas& picture, double x, double y, double scale) const
{
    cairo_save(cr());
    cairo_translate(cr(), x, y);
    cairo_scale(cr(), scale, scale);
    cairo_set_source_surface(cr(), picture.m_surface.get(), 0, 0);
    cairo_paint(cr());
    cairo_restore(cr());
}

// Replaces each pixel by the average of its neighbours, three times. The result looks almost like a Gaussian blur.
void Canvas::blur(double radius)
{
    // The average spans 2 * reach + 1 pixels: a radius of 4 gives a reach of 2 and a span of 5. A
    // radius below 1 changes nothing.
    int reach = int(std::lround(radius / 2));
    if (reach < 1)
        return;
    // Cairo must finish its drawing before the pixels are touched directly, and must be told of
    // the change at the end.
    cairo_surface_flush(m_surface.get());
    auto* pixels = cairo_image_surface_get_data(m_surface.get());
    int stride = cairo_image_surface_get_stride(m_surface.get());
    std::vector<uint8_t> line(size_t(std::max(width, height)) * 4);
    // Blurs one row or column, whose pixels are `step` bytes apart. It reads from a copy, because
    // the results overwrite the originals. The sums move along by adding one pixel and dropping
    // one, so the time doesn't depend on the reach.
    auto pass = [&](uint8_t* start, int count, int step) {
        for (int i = 0; i < count; ++i)
            std::memcpy(&line[size_t(i) * 4], start + size_t(i) * step, 4);
        int sums[4] = {};
        auto add = [&](int i, int sign) {
            // Pixels beyond the edge count as transparent, while the divisor stays the same, so
            // the picture fades at its edges.
            if (i >= 0 && i < count)
                for (int c = 0; c < 4; ++c)
                    sums[c] += sign * line[size_t(i) * 4 + c];
        };
        // Starts one pixel short of the full reach, because the first step of the next loop adds
        // that pixel.
        for (int i = 0; i < reach; ++i)
            add(i, 1);
        for (int i = 0; i < count; ++i) {
            add(i + reach, 1);
            add(i - reach - 1, -1);
            for (int c = 0; c < 4; ++c)
                start[size_t(i) * step + c] = uint8_t(sums[c] / (2 * reach + 1));
        }
    };
    for (int round = 0; round < 3; ++round) {
        for (int y = 0; y < height; ++y)
            pass(pixels + size_t(y) * stride, width, 4);
        for (int x = 0; x < width; ++x)
            pass(pixels + size_t(x) * 4, height, stride);
    }
    cairo_surface_mark_dirty(m_surface.get());
}

std::string Canvas::png() const
{
    cairo_surface_flush(m_surface.get());
    auto* pixels = cairo_image_surface_get_data(m_surface.get());
    int stride = cairo_image_surface_get_stride(m_surface.get());

    std::string file;
    auto* png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    auto* info = png_create_info_struct(png);
    png_set_write_fn(
        png, &file,
        [](png_structp p, png_bytep data, size_t size) {
            static_cast<std::string*>(png_get_io_ptr(p))->append(reinterpret_cast<char*>(data), size);
        },
        nullptr);
    png_set_IHDR(png, info, png_uint_32(width), png_uint_32(height), 8, PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
        PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    // A low level and one fixed filter save time at the cost of a larger file; the pixels stay
    // exact.
    png_set_compression_level(png, 2);
    png_set_filter(png, 0, PNG_FILTER_SUB);
    png_write_info(png, info);
    std::vector<uint8_t> row(size_t(width) * 4);
    for (int y = 0; y < height; ++y) {
        auto* source = reinterpret_cast<const uint32_t*>(pixels + size_t(y) * stride);
        for (int x = 0; x < width; ++x) {
            // Divides the colour by the alpha, rounded: a stored 64 with an alpha of 128 gives (64
            // * 255 + 64) / 128 = 128. An alpha of 0 gives 0 and avoids the division. Shifting the
            // whole number works with either byte order.
            uint32_t p = source[x], a = p >> 24;
            auto part = [&](int shift) {
                return uint8_t(a ? std::min<uint32_t>(255, (((p >> shift) & 255) * 255 + a / 2) / a) : 0);
            };
            auto* out = &row[size_t(x) * 4];
            out[0] = part(16), out[1] = part(8), out[2] = part(0), out[3] = uint8_t(a);
        }
        png_write_row(png, row.data());
    }
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
    return file;
}

std::unique_ptr<Canvas> Canvas::fromPng(const std::string& file)
{
    std::unique_ptr<cairo_surface_t, Free> picture(cairo_image_surface_create_from_png(file.c_str()));
    if (cairo_surface_status(picture.get()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(file + ": not a PNG picture");
    // Copies the picture onto a canvas of its own, because cairo may load a PNG in another pixel
    // format than the one blur() and png() expect.
    auto canvas = std::make_unique<Canvas>(
        cairo_image_surface_get_width(picture.get()), cairo_image_surface_get_height(picture.get()));
    cairo_set_source_surface(canvas->cr(), picture.get(), 0, 0);
    cairo_paint(canvas->cr());
    return canvas;
}

namespace {

// A font of FreeType. Each thread has its own, because FreeType doesn't allow threads to share them.
struct Face {
    explicit Face(const std::string& file)
    {
        FT_Init_FreeType(&library);
        if (FT_New_Face(library, file.c_str(), 0, &face))
            throw std::runtime_error("the font " + file + " can't be read");
        // The cairo font uses `face` without owning it, so the face must live as long as the font.
        font = cairo_ft_font_face_create_for_ft_face(face, FT_LOAD_NO_HINTING);
    }
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    cairo_font_face_t* font = nullptr;
};

Face& faceOf(const std::string& file)
{
    thread_local std::map<std::string, std::unique_ptr<Face>> faces;
    // If the font can't be read, the entry stays empty and the next call tries again.
    auto& face = faces[file];
    if (!face)
        face = std::make_unique<Face>(file);
    return *face;
}

}

void Canvas::glyph(const std::string& iconFont, const std::string& icon, double x, double y, double size) const
{
    auto& face = faceOf(iconFont);
    auto index = FT_Get_Name_Index(face.face, icon.c_str());
    // FreeType returns 0 for a name that the font doesn't have.
    if (!index)
        throw std::runtime_error("no symbol is named '" + icon + "'");
    cairo_set_font_face(cr(), face.font);
    cairo_set_font_size(cr(), size);
    cairo_glyph_t glyph { index, 0, 0 };
    cairo_text_extents_t extents;
    // Measured at the origin first, then moved so that the visible shape is centred. With a
    // bearing of 2 and a width of 10, x = 50 puts the origin at 43 and the shape at 45 to 55.
    cairo_glyph_extents(cr(), &glyph, 1, &extents);
    glyph.x = x - extents.x_bearing - extents.width / 2;
    glyph.y = y - extents.y_bearing - extents.height / 2;
    cairo_glyph_path(cr(), &glyph, 1);
}

bool hasLetter(const std::string& font, char32_t letter)
{
    return FT_Get_Char_Index(faceOf(font).face, letter) != 0;
}

// The font and its size are set in the canvas's context, not kept here. A call of glyph() or
// another Letters on the same canvas replaces them.
Letters::Letters(const Canvas& canvas, const std::string& font, double size)
    : m_canvas(canvas)
{
    cairo_set_font_face(canvas.cr(), faceOf(font).font);
    resize(size);
}

void Letters::resize(double size)
{
    m_size = size;
    cairo_set_font_size(m_canvas.cr(), size);
    cairo_font_extents_t extents;
    cairo_font_extents(m_canvas.cr(), &extents);
    m_ascent = extents.ascent;
    m_height = extents.ascent + extents.descent;
}

double Letters::width(const std::string& text) const
{
    cairo_text_extents_t extents;
    cairo_text_extents(m_canvas.cr(), text.c_str(), &extents);
    // The advance includes spaces at the end, unlike the width of the visible shape.
    return extents.x_advance;
}

void Letters::path(const std::string& text, double x, double baseline) const
{
    cairo_move_to(m_canvas.cr(), x, baseline);
    cairo_text_path(m_canvas.cr(), text.c_str());
}

void Letters::fitted(const std::string& text, double room)
{
    // Only shrinks: at size 40, a text 200 wide with room for 150 gets size 30. The new size also
    // holds for later texts, and an empty text changes nothing.
    if (double w = width(text); w > room && w > 0)
        resize(m_size * room / w);
}

}
