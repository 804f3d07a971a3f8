#pragma once

#include "engine/base/callback.h"
#include "engine/base/geometry.h"
#include "Extensions/ZQPlistManager.h"

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Menu;
class Node;
}
class ZQStream;

inline constexpr const char* kTextFont = "FZZhuanYuan-M02S"; // the font of rich texts and dialogue

// The most elements that a text may have, and the most labels and icons that it may place. Without this limit, a text
// from another player could stall the game. No real text comes near it.
inline constexpr size_t kMostPieces = 5000;

// The state of a rich text's layout. The text's elements are placed one by one, from left to right and from top to
// bottom.
struct TextLines {
    engine::Node* parent; // labels and icons become its children
    engine::Menu* menu; // links become its items
    int width, fontSize; // if width is 1 or less, lines end only at line breaks in the markup
    int maxHeight = 0; // pieces below this height aren't placed; no limit if 0 or less
    bool typing = false; // the text appears letter by letter; its links aren't underlined
    std::function<void(engine::Object* tapped, const std::string& link)> follow = {};

    int x = 0, y = 0; // position of the next piece
    int maxWidth = 0; // width of the widest line so far
    std::vector<engine::WeakRef<engine::Node>> pieces = {}; // the labels and icons of the element that is being placed

    int lineHeight() const { return fontSize + 5; }
    void newLine();
    void moveTo(int right);
    bool hasRoom() const;
    engine::Callback<void(engine::Object*)> follower(const std::string& link) const; // a callback that opens the link
};

// One element of a rich text. The markup:
//
//     <S><C>0xRRGGBB</C>text<A>link</A></S>    a string; the colour and the link are optional
//     <I>4name<A>link</A></I>                  an icon; the digit is its kind, the link is optional
//     <N>                                      a line break
//
// In the binary form, which is read from a ZQStream, an element is a byte for its type, followed by the same content.
class ZQTextNode {
public:
    virtual ~ZQTextNode() = default;
    virtual void Parse(ZQStream& body) { }
    virtual void Parse(std::string_view element) { }
    // Places this element, but only the first `count` characters if it's a string. Then advances the writing
    // position in `lines` past the element.
    virtual void InstallLabel(TextLines& lines, int count) const = 0;
    // Returns the number of steps in which the element appears. A string appears character by character.
    virtual int getStrLen() const { return 1; }
};

class ZQTextNodeString : public ZQTextNode {
public:
    explicit ZQTextNodeString(engine::Color defaultColor)
        : m_color(defaultColor)
    {
    }
    void Parse(ZQStream& body) override;
    void Parse(std::string_view element) override;
    void InstallLabel(TextLines& lines, int count) const override;
    int getStrLen() const override { return int(m_text.size()); }

private:
    void place(TextLines& lines, std::u32string_view text) const;

    engine::Color m_color;
    std::u32string m_text;
    std::string m_link;
};

// An icon in a text. Its kind is 0 for the picture of a general's card, or 4 for the emblem of a VIP level. Other kinds
// show nothing.
class ZQTextNodeIcon : public ZQTextNode {
public:
    void Parse(ZQStream& body) override;
    void Parse(std::string_view element) override;
    void InstallLabel(TextLines& lines, int) const override;

private:
    enum { kCard = 0, kVipBadge = 4 };
    void setKind(int kind);

    int m_kind = -1;
    std::string m_name;
    std::string m_link;
    // Loads the sprite sheet that contains the VIP emblems, and keeps it loaded as long as this icon exists.
    std::optional<LoadedSheets> m_badges;
};

class ZQTextNodeWrap : public ZQTextNode {
public:
    void InstallLabel(TextLines& lines, int) const override { lines.newLine(); }
};

// Shows nothing, because the display of such elements was never implemented. They occur only in the binary markup.
class ZQTextNodeBmf : public ZQTextNode {
public:
    void InstallLabel(TextLines&, int) const override { }
};
