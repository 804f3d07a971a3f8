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

inline constexpr const char* kTextFont = "FZZhuanYuan-M02S"; // of rich texts and dialogue

// The most elements of a text, and pieces on its lines, so that a text from outside can't stall the game. No real text
// has as many.
inline constexpr size_t kMostPieces = 5000;

// The layout of a rich text in progress: its nodes place themselves from left to right, and from the top down.
struct TextLines {
    engine::Node* parent; // gets the labels and icons
    engine::Menu* menu; // gets the links
    int width, fontSize; // width 1 or less: a line ends only where the text says so
    int maxHeight = 0; // pieces below this height aren't placed; 0 and less: no limit
    bool typing = false; // links aren't underlined
    std::function<void(engine::Object* tapped, const std::string& link)> follow = {};

    int x = 0, y = 0; // where the next piece goes
    int maxWidth = 0; // the widest line's end
    std::vector<engine::WeakRef<engine::Node>> pieces = {}; // the labels and icons placed so far

    int lineHeight() const { return fontSize + 5; }
    void newLine();
    void moveTo(int right);
    bool hasRoom() const;
    engine::Callback<void(engine::Object*)> follower(const std::string& link) const; // opens the link
};

// One element of a rich text. The markup:
//
//     <S><C>0xRRGGBB</C>text<A>link</A></S>    a string; colour and link may be missing
//     <I>4name<A>link</A></I>                  an icon: its kind is one digit
//     <N>                                      the line ends
//
// In the binary form (ZQStream) an element is a byte for the node's type, and a body with the same content.
class ZQTextNode {
public:
    virtual ~ZQTextNode() = default;
    virtual void Parse(ZQStream& body) { }
    virtual void Parse(std::string_view element) { }
    // Places the first `count` characters of a string, or the whole of another element, and moves on.
    virtual void InstallLabel(TextLines& lines, int count) const = 0;
    virtual int getStrLen() const { return 1; } // typing steps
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

// Kinds: 0 a general's card by its file's name, 4 the badge of a VIP level. Others show nothing.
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
    std::optional<LoadedSheets> m_badges; // held here, since the text's screen may not use the sheet
};

class ZQTextNodeWrap : public ZQTextNode {
public:
    void InstallLabel(TextLines& lines, int) const override { lines.newLine(); }
};

// An element type of the binary form that was never implemented.
class ZQTextNodeBmf : public ZQTextNode {
public:
    void InstallLabel(TextLines&, int) const override { }
};
