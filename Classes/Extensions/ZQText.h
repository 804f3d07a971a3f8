#pragma once

#include "engine/node/node.h"
#include "Extensions/ZQTextNode.h"

#include <memory>

inline constexpr int kInk = 0x753414; // brown, of texts on paper

// A text with colours, small pictures, line breaks and links. Screens write its markup with ZQTextBuilder, or get it
// from tables and the server; ZQTextNode.h describes it. The text extends down from the node's position, whatever its
// anchor. It ends before the first part that isn't an element.
//
//     auto* rules = ZQText::Create(StringManager::GetString(kTextTrainingRule), 400, 24, kInk);
//     rules->setPosition(0, panelHeight);
class ZQText : public engine::Node {
public: // nothing in the game uses CreateVertical or getNodeCnt
    // With a width of 1 or less, lines end only where the text says so, and around icons. Nothing is shown below
    // `maxHeight`; 0 or less: no limit. The colour, 0xRRGGBB, is for strings without their own.
    static ZQText* Create(const std::string& markup, int width, int fontSize, int color, int maxHeight = -1);
    static ZQText* Create(ZQStream& stream, int width, int fontSize, int color); // the binary form
    // Plain text in columns from right to left, each less than `height` long.
    static engine::Node* CreateVertical(const std::string& text, int height, int fontSize, int color);

    // For typing a text: it's empty at first, and each step adds a character, an icon or a line break. True when the
    // text is complete.
    static ZQText* CreateByStory(const std::string& markup, int width, int fontSize, int color);
    bool UpdateByStory() { return type(1); }
    void UpdateByStoryAll(unsigned limit) { type(limit > 0 ? limit - 1 : 0); } // at most limit - 1 steps at once
    int getStrLen() const; // number of typing steps, without those for empty strings
    int getNodeCnt() const { return int(m_nodes.size()); }

    engine::Size GetContentSize() const; // the width that was asked for, and the height of all lines
    engine::Size getContentSize() const override { return GetContentSize(); }
    int GetMaxWidth() const { return m_lines.maxWidth; } // width of the widest line

    // Marks a text as the system's own. Only its links may open web pages and send commands to the server, so never
    // mark a text that contains a player's words or name as markup.
    void setSystemText(bool system) { m_systemText = system; }
    void setLinkPriority(int touchPriority); // for texts on a modal layer, whose links get no touch otherwise

    using Node::init;
    bool init(int width, int fontSize, int maxHeight, bool typing);

private:
    void parse(std::string_view markup, engine::Color color);
    void installAll();
    bool type(unsigned steps);

    std::vector<std::unique_ptr<ZQTextNode>> m_nodes;
    TextLines m_lines;
    bool m_systemText = false;

    // Typing
    size_t m_installed = 0; // nodes that are shown whole
    unsigned m_shown = 0; // steps into the next one
};
