#pragma once

#include "engine/node/node.h"
#include "Extensions/ZQTextNode.h"

#include <memory>

inline constexpr int kInk = 0x753414; // brown, of texts on paper

// A text with colours, small pictures, line breaks and links. Screens write its markup with ZQTextBuilder, or get it
// from tables and the server; ZQTextNode.h tells how it looks. The text runs down from the node's position, whatever
// its anchor. What follows something that isn't an element is left out.
//
//     auto* rules = ZQText::Create(StringManager::GetString(kTextTrainingRule), 400, 24, kInk);
//     rules->setPosition(0, panelHeight);
class ZQText : public engine::Node {
public: // nothing in the game uses CreateVertical or getNodeCnt
    // With a width of 1 and less, lines end only where the text says so, and around icons. Below `maxHeight` nothing is
    // shown; 0 and less: no limit. The colour, 0xRRGGBB, is for strings without their own.
    static ZQText* Create(const std::string& markup, int width, int fontSize, int color, int maxHeight = -1);
    static ZQText* Create(ZQStream& stream, int width, int fontSize, int color); // the binary form
    // Plain text in columns from right to left, each less than `height` long.
    static engine::Node* CreateVertical(const std::string& text, int height, int fontSize, int color);

    // For a typewriter: nothing at first, then a character, an icon or a line break with each step. True: that's all.
    static ZQText* CreateByStory(const std::string& markup, int width, int fontSize, int color);
    bool UpdateByStory() { return type(1); }
    void UpdateByStoryAll(unsigned limit) { type(limit > 0 ? limit - 1 : 0); } // at most limit - 1 steps at once
    int getStrLen() const; // all steps, but for empty strings
    int getNodeCnt() const { return int(m_nodes.size()); }

    engine::Size GetContentSize() const; // the width that was asked for, and the height of all lines
    engine::Size getContentSize() const override { return GetContentSize(); }
    int GetMaxWidth() const { return m_lines.maxWidth; } // the widest line's

    // Only links in texts of the system's own may open web pages and send commands to the server. Never say this of a
    // text in which a player's words or name stand as markup.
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
