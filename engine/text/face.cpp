/*
 * Turns font names into FreeType faces and renders their letters one at a time onto the shared
 * glyph sheet. `Face::find` resolves a name to a cached face, which measures letters for font size
 * 1 and hands out a `Strike` for each size and outline. A strike renders a letter when it's first
 * asked for and keeps its place on the sheet. Those places become worthless when the sheet drops
 * its letters, so `Face::strike` compares drop counts first.
 */
#include "engine/text/face.h"

#include "engine/base/log.h"
#include "engine/file/files.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H

namespace engine {

namespace {
constexpr char kDefaultFont[] = "publish/font/youyuan.ttf";
// Family names that texts and scene files use.
constexpr std::pair<std::string_view, const char*> kAliases[] = {
    { "Helvetica", kDefaultFont },
    { "Arial", kDefaultFont },
    { "YouYuan", kDefaultFont },
    { "FZZhuanYuan-M02S", kDefaultFont },
    { "FZZhunYuan-M02S", kDefaultFont },
};

FT_Library library()
{
    static FT_Library only = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return only;
}

FT_Stroker stroker()
{
    static FT_Stroker only = [] {
        FT_Stroker made = nullptr;
        FT_Stroker_New(library(), &made);
        return made;
    }();
    return only;
}

// Reads a font file piece by piece. FreeType itself would map the whole file into memory, although a screen needs only
// a few letters of a large Chinese font.
struct FontFile : FT_StreamRec {
    explicit FontFile(const std::string& path)
        : FT_StreamRec {}
        , in(path, std::ios::binary | std::ios::ate)
    {
        // Opening at the end makes `tellg` return the size. A file that can't be opened counts as
        // empty, and FreeType rejects it.
        size = in ? static_cast<unsigned long>(in.tellg()) : 0;
        close = [](FT_Stream stream) { delete static_cast<FontFile*>(stream); };
        read = [](FT_Stream stream, unsigned long at, unsigned char* to, unsigned long count) -> unsigned long {
            auto& file = static_cast<FontFile*>(stream)->in;
            // A read that hit the end of the file leaves error flags set, which would make the
            // next `seekg` fail.
            file.clear();
            return file.seekg(std::streamoff(at)).read(reinterpret_cast<char*>(to), std::streamsize(count)).gcount();
        };
    }
    std::ifstream in;
};

// Returns null if the file isn't a font that can be drawn in every size.
FT_Face openFace(const std::string& file)
{
    FT_Open_Args source { .flags = FT_OPEN_STREAM, .stream = new FontFile(file) }; // FreeType deletes the stream
    FT_Face face = nullptr;
    if (FT_Open_Face(library(), &source, 0, &face))
        return nullptr;
    if (FT_IS_SCALABLE(face))
        return face;
    FT_Done_Face(face);
    return nullptr;
}

// Returns true for control characters, which aren't drawn.
bool isSilent(char32_t letter)
{
    constexpr std::pair<char32_t, char32_t> kSilent[] = { { 0, 0x1F }, { 0x7F, 0x9F }, { 0xAD, 0xAD }, { 0x61C, 0x61C },
        { 0x200B, 0x200F }, { 0x2028, 0x202E }, { 0x2060, 0x206F }, { 0xFE00, 0xFE0F }, { 0xFEFF, 0xFEFF },
        { 0xE0000, 0xE0FFF } };
    return std::ranges::any_of(kSilent, [=](auto& range) { return letter >= range.first && letter <= range.second; });
}
}

const Glyph& Strike::glyph(char32_t letter, int quarter)
{
    // The quarter, 0 to 3, fills the two lowest bits: 'A' (65) at quarter 3 has the key 65 * 4 + 3
    // = 263. Empty results are kept too, so a failed letter isn't tried again in this strike.
    auto [entry, added] = m_glyphs.try_emplace(letter << 2 | char32_t(quarter));
    if (added)
        entry->second = render(letter, quarter);
    return entry->second;
}

Glyph Strike::render(char32_t letter, int quarter) const
{
    Glyph made;
    if (isSilent(letter))
        return made;
    auto* face = m_face.withLetter(letter);
    // Strikes of all sizes share one FreeType face, so the size is set before each letter. At 72
    // dpi a point is a pixel: 1536 means 1536 / 64 = 24 pixels.
    if (FT_Set_Char_Size(face, 0, m_size, 72, 72)
        || FT_Load_Char(face, letter, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP))
        return made;
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(face->glyph, &glyph))
        return made;
    // The outer border replaces the letter's outline. The result is a thicker filled letter, which
    // labels draw beneath the normal one.
    if (m_stroke > 0) {
        FT_Stroker_Set(stroker(), m_stroke, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker(), false, true);
    }
    // In 64ths of a pixel: quarter 3 gives 48 / 64 = 0.75.
    FT_Vector shift { quarter * 16, 0 };
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true)) {
        auto* picture = reinterpret_cast<FT_BitmapGlyph>(glyph);
        auto& bitmap = picture->bitmap;
        // `GlyphSheet::add` puts an empty border of one pixel around the letter, so the corner
        // moves one pixel left and up.
        made.corner = { float(picture->left - 1), float(picture->top + 1) };
        if (bitmap.width && bitmap.rows)
            GlyphSheet::add(made, int(bitmap.width), int(bitmap.rows), bitmap.buffer, bitmap.pitch);
    }
    // If the conversion succeeded, `glyph` is now the bitmap, otherwise it's still the outline.
    // This frees either.
    FT_Done_Glyph(glyph);
    return made;
}

Face* Face::find(const std::string& font)
{
    for (auto& [family, file] : kAliases)
        if (font == family)
            return open(file);
    if (auto* face = open(font))
        return face;
    auto* standard = open(kDefaultFont);
    if (!standard)
        flaw("The default font %s is missing", kDefaultFont);
    else if (!font.empty())
        flaw("Font %s is missing", font);
    return standard;
}

Face* Face::open(const std::string& name)
{
    static auto& faces = *new std::map<std::string, Face*>; // by file path; null if the file isn't a font
    auto file = Files::fullPath(name);
    auto known = faces.find(file);
    if (known != faces.end())
        return known->second;
    // A missing file isn't remembered, so it's found once an update has added it. A file that
    // isn't a font is remembered as null.
    if (name.empty() || !Files::exists(name))
        return nullptr;
    FT_Face opened = nullptr;
    if (!Files::load(name, [&opened](auto& path) { return (opened = openFace(path)); })) {
        flaw("%s isn't a font", file);
        return faces[file] = nullptr;
    }
    return faces[file] = new Face(file, opened);
}

Face::Face(const std::string& file, FT_FaceRec_* face)
    : m_file(file)
    , m_face(face)
    , m_ascent(float(face->ascender) / float(face->units_per_EM))
    , m_lineHeight(float(face->ascender - face->descender) / float(face->units_per_EM))
{
}

// An update may add fonts while the game runs, so this looks for the extra font files each time.
FT_FaceRec_* Face::withLetter(char32_t letter) const
{
    if (FT_Get_Char_Index(m_face, letter))
        return m_face;
    // The first missing number ends the search, so the files must be numbered without gaps. A file
    // that isn't a font is passed over.
    for (int number = 1;; ++number) {
        const auto name = format("publish/font/more%d.ttf", number);
        if (!Files::exists(name))
            return m_face;
        if (auto* other = open(name); other && FT_Get_Char_Index(other->m_face, letter))
            return other->m_face;
    }
}

float Face::advance(char32_t letter)
{
    auto [entry, added] = m_advances.try_emplace(letter);
    if (!added || isSilent(letter))
        return entry->second;
    FT_Fixed units = 0;
    auto* face = withLetter(letter);
    // The units are those of the face that has the letter, which may be an extra font with another
    // `units_per_EM`. 500 of 1000 units give 0.5, or 10 points at size 20.
    if (!FT_Get_Advance(face, FT_Get_Char_Index(face, letter), FT_LOAD_NO_SCALE, &units))
        entry->second = float(units) / float(face->units_per_EM);
    return entry->second;
}

Strike& Face::strike(float pixels, float stroke)
{
    if (m_drops != GlyphSheet::drops()) {
        m_drops = GlyphSheet::drops();
        m_strikes.clear();
    }
    // Rounding to 64ths lets nearly equal sizes share a strike: 24 and 24.005 pixels both give
    // 1536.
    int size = int(std::lround(pixels * 64)), outline = int(std::lround(stroke * 64));
    auto& strike = m_strikes[{ size, outline }];
    if (!strike)
        strike = std::make_unique<Strike>(*this, size, outline);
    return *strike;
}

}
