/*
 * Parses the elements of a rich text from markup or from a binary stream, and lays them out as
 * labels, links and icons. The elements share one TextLines: each starts at its x and y and leaves
 * them where the next one begins, so elements must be installed in their order in the text.
 * Strings are wrapped in two stages, first by estimated and then by measured widths.
 */
#include "Extensions/ZQTextNode.h"

#include "Base/ZQStream.h"
#include "engine/base/log.h"
#include "engine/draw/sprite.h"
#include "engine/text/font.h"
#include "Extensions/ZQUnderline.h"

#include <algorithm>

using namespace engine;

namespace {

// The room per line of a string when the text has no width of its own. It doesn't shrink with x,
// and a longer string still wraps.
constexpr int kUnwrappedWidth = 1280;

enum Flags { kHasColor = 1, kHasLink = 2 };

// Returns the text between two tags, or an empty text if either tag is missing.
std::string_view between(std::string_view element, std::string_view open, std::string_view close)
{
    size_t from = element.find(open), to = element.find(close);
    // Also rejects a closing tag that comes before the opening one, for which the length below
    // would wrap around.
    if (from == element.npos || to == element.npos || to < from + open.size())
        return {};
    return element.substr(from + open.size(), to - from - open.size());
}

uint32_t hex2dec(std::string_view digits)
{
    uint32_t value = 0;
    for (char c : digits) {
        int digit = c >= 'A' && c <= 'F' ? c - 'A' + 10 : c >= 'a' && c <= 'f' ? c - 'a' + 10 : c - '0';
        value = value * 16 + uint32_t(digit);
    }
    return value;
}

}

void TextLines::newLine()
{
    x = 0;
    y -= lineHeight();
}

void TextLines::moveTo(int right)
{
    x = right;
    maxWidth = std::max(maxWidth, right);
}

bool TextLines::hasRoom() const
{
    // y is 0 at the top and falls by a line height per line. With font size 24 and maxHeight 100,
    // lines at 0, -29 and -58 fit, but at -87 the sum is -106. A line may stick out by up to 5.
    return (maxHeight < 1 || y - fontSize + 5 >= -maxHeight) && pieces.size() < kMostPieces;
}

Callback<void(Object*)> TextLines::follower(const std::string& link) const
{
    // The callback holds copies, so it doesn't depend on this TextLines later. `follow` must be
    // set before links are placed.
    return [open = follow, link](Object* tapped) { open(tapped, link); };
}

void ZQTextNodeString::Parse(ZQStream& body)
{
    int flags = body.ReadChar();
    if (flags & kHasColor)
        m_color = Color::fromArgb(uint32_t(body.ReadInt()));
    m_text = utf8::decode(body.ReadString());
    if (flags & kHasLink)
        m_link = body.ReadString();
}

void ZQTextNodeString::Parse(std::string_view element)
{
    // The text lies between `from` and `to`. A colour moves `from` behind its closing tag, and a
    // link moves `to` forward to its opening tag.
    size_t from = std::string_view("<S>").size(), to = element.find("</S>");
    size_t colorEnd = element.find("</C>"), link = element.find("<A>");
    if (auto color = between(element, "<C>", "</C>"); !color.empty()) {
        m_color = Color::fromArgb(hex2dec(color.substr(std::min<size_t>(2, color.size())))); // skips "0x"
        from = colorEnd + std::string_view("</C>").size();
    }
    if (link != element.npos) {
        m_link = between(element.substr(link), "<A>", "</A>");
        to = link;
    }
    if (to != element.npos && from < to)
        m_text = utf8::decode(element.substr(from, to - from));
}

// Estimates how many characters fit on a line. Chinese characters are as wide as the font is high, others half as wide.
// A word that doesn't fit moves to the next line, unless it's longer than a line.
static size_t fitting(std::u32string_view text, int room, int fontSize, bool lineIsEmpty)
{
    size_t count = 0, wordStart = 0;
    for (int taken = 0; count < text.size() && text[count] != '\n'; ++count) {
        char32_t letter = text[count];
        if (count > 0 && mayBreakBetween(text[count - 1], letter))
            wordStart = count;
        taken += isIdeograph(letter) ? fontSize : fontSize / 2;
        // The first character of an empty line is accepted even if it's too wide. Otherwise the
        // result would be 0 on each new line, and InstallLabel would make no progress.
        if (taken >= room && !(lineIsEmpty && count == 0)) {
            if (letter == ' ')
                return count + 1;
            // A result of 0 is possible only if the line already holds something. The caller then
            // starts a new line and tries again with the full width.
            return wordStart > 0 || !lineIsEmpty ? wordStart : count;
        }
    }
    return count;
}

// Returns how many characters really fit on a line. `fitting` only estimates this, and capitals are wider than it
// assumes.
static size_t fittingAsDrawn(std::u32string_view text, int room, int fontSize, bool lineIsEmpty)
{
    for (int granted = room;;) {
        size_t length = fitting(text, granted, fontSize, lineIsEmpty);
        auto line = text.substr(0, length);
        // Spaces at the end aren't measured, because they may hang over the edge.
        line = line.substr(0, line.find_last_not_of(' ') + 1);
        int excess = int(Fonts::width(utf8::encode(line), kTextFont, float(fontSize))) - room;
        if (excess <= 0 || granted <= 0)
            return length;
        // The minimum step guarantees that the loop ends. With room 100 and font size 24, a line
        // drawn 130 wide lowers the grant by 15 to 85, and one drawn 110 wide lowers it by 13 to
        // 87.
        granted -= std::max(excess / 2, fontSize / 2 + 1);
    }
}

// Lines always break as they will in the complete text. Otherwise words would jump to the next line while the text
// appears letter by letter.
void ZQTextNodeString::InstallLabel(TextLines& lines, int count) const
{
    std::u32string_view text = m_text;
    while (count > 0 && !text.empty() && lines.hasRoom()) {
        int room = lines.width > 1 ? lines.width - lines.x : kUnwrappedWidth;
        size_t length = fittingAsDrawn(text, room, lines.fontSize, lines.x == 0);
        // A space at which the line wraps isn't drawn, but it still counts as a character in
        // `count` and is removed from the text.
        bool endsInSpace = length > 1 && length < text.size() && text[length - 1] == ' ';
        if (length > 0)
            place(lines, text.substr(0, std::min(length - endsInSpace, size_t(count))));
        text.remove_prefix(length);
        count -= int(length);
        // Leaves before the line break, so the position stays behind the last character and the
        // next element continues on the same line.
        if (text.empty() || count <= 0)
            break;
        lines.newLine();
        // The line break itself has already happened above. Here its character is only consumed,
        // and it uses up one step like a letter.
        if (text.front() == '\n') {
            text.remove_prefix(1);
            --count;
        }
    }
}

void ZQTextNodeString::place(TextLines& lines, std::u32string_view text) const
{
    auto string = utf8::encode(text);
    Node* piece = nullptr;
    if (m_link.empty()) {
        piece = Label::create(string, kTextFont, float(lines.fontSize), {}, kAlignLeft);
        lines.parent->addChild(piece);
    } else {
        auto* link = ZQMenuItemFontLink::create(string, kTextFont, float(lines.fontSize), lines.follower(m_link));
        link->setShowLink(!lines.typing);
        lines.menu->addChild(link);
        piece = link;
    }
    piece->setColor(m_color);
    // The anchor is the upper left corner, so y is the top of the line.
    piece->setAnchorPoint({ 0, 1 });
    piece->setPosition(float(lines.x), float(lines.y));
    lines.pieces.push_back(piece);
    // Advances by the real width of the label, not by the estimate used for wrapping.
    lines.moveTo(int(float(lines.x) + piece->getContentSize().width));
}

void ZQTextNodeIcon::Parse(ZQStream& body)
{
    int flags = body.ReadChar();
    setKind(body.ReadChar());
    m_name = body.ReadString();
    if (flags & kHasLink)
        m_link = body.ReadString();
}

void ZQTextNodeIcon::Parse(std::string_view element)
{
    auto body = between(element, "<I>", element.find("<A>") != element.npos ? "<A>" : "</I>");
    m_link = between(element, "<A>", "</A>");
    // The kind stays -1, so the icon shows nothing but still takes up its space in the line.
    if (body.empty())
        return;
    setKind(body[0] - '0');
    m_name = body.substr(1);
}

void ZQTextNodeIcon::setKind(int kind)
{
    m_kind = kind;
    // The emblem is looked up by its frame name in InstallLabel, so the sheet must be loaded by
    // then.
    if (kind == kVipBadge)
        m_badges.emplace({ "publish/Common/UI/vip.plist" });
}

void ZQTextNodeIcon::InstallLabel(TextLines& lines, int) const
{
    int size = lines.fontSize;
    // If the text's width is 1 or less, this is true for any usual font size, so the icon gets a
    // line of its own together with the check at the end.
    if (lines.width - lines.x < size)
        lines.newLine();
    if (!lines.hasRoom())
        return;

    Sprite* icon = nullptr;
    if (m_kind == kCard)
        icon = Sprite::create("publish/Card/" + m_name);
    else if (m_kind == kVipBadge)
        icon = Sprite::createWithFrameName("vip" + m_name + ".png");
    else
        logOnce("Rich text has no icons of kind %d", m_kind);
    Point place { float(lines.x),
        float(lines.y) - Fonts::lineHeight(kTextFont, float(size)) / 2 }; // at the middle of the line's height
    if (icon) {
        auto picture = icon->getContentSize();
        // Stretches the picture to a square as high as the font: 48 x 96 at font size 24 is scaled
        // by 0.5 and 0.25. The lower bound of 1 avoids a division by zero.
        icon->setScale(float(size) / std::max(picture.width, 1.f), float(size) / std::max(picture.height, 1.f));
        icon->setAnchorPoint({ 0, 0.5f });
        icon->setPosition(place);
        lines.parent->addChild(icon);
        lines.pieces.push_back(icon);
    }
    // The link is a separate item over the icon's square, so it can be tapped even if there's no
    // picture.
    if (!m_link.empty()) {
        auto* link = MenuItem::create(lines.follower(m_link));
        link->setContentSize({ float(size), float(size) });
        link->setAnchorPoint({ 0, 0.5f });
        link->setPosition(place);
        lines.menu->addChild(link);
        lines.pieces.push_back(link);
    }
    lines.moveTo(lines.x + size);
    if (lines.x >= lines.width)
        lines.newLine();
}
