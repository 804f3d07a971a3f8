#pragma once

#include "engine/node/node.h"
#include "Extensions/ZQTextNode.h"

#include <memory>

inline constexpr int kInk = 0x753414; // brown, for texts on paper

// A rich text: colours, small pictures, line breaks and links. ZQTextNode.h describes its markup, which comes from
// ZQTextBuilder, a table or the server. The text extends down from the node's position, regardless of the anchor.
// Everything from the first invalid element on is left out.
//
//     auto* rules = ZQText::Create(StringManager::GetString(kTextTrainingRule), 400, 24, kInk);
//     rules->setPosition(0, panelHeight);
class ZQText : public engine::Node {
public:
    // If `width` is 1 or less, lines end only at line breaks in the markup and around icons. Nothing is shown below
    // `maxHeight`, unless that is 0 or less. The colour, 0xRRGGBB, applies to strings that have none of their own.
    static ZQText* Create(const std::string& markup, int width, int fontSize, int color, int maxHeight = -1);
    static ZQText* Create(ZQStream& stream, int width, int fontSize, int color); // reads the binary form of the markup
    // Shows plain text in columns, which run from right to left. Each column is shorter than `height`.
    static engine::Node* CreateVertical(const std::string& text, int height, int fontSize, int color);

    // For a text that appears letter by letter. It's empty at first. Each call of UpdateByStory adds a character, an
    // icon or a line break, and returns true when the text is complete.
    static ZQText* CreateByStory(const std::string& markup, int width, int fontSize, int color);
    bool UpdateByStory() { return type(1); }
    void UpdateByStoryAll(unsigned limit) { type(limit > 0 ? limit - 1 : 0); } // like limit - 1 calls of UpdateByStory
    int getStrLen() const; // number of letters, icons and line breaks; UpdateByStory shows one of them at a time
    int getNodeCnt() const { return int(m_nodes.size()); }

    engine::Size GetContentSize() const; // the requested width, and the height of all lines
    engine::Size getContentSize() const override { return GetContentSize(); }
    int GetMaxWidth() const { return m_lines.maxWidth; } // width of the widest line

    // Marks the text as written by the system. Only links in such a text may open web pages and send commands to the
    // server. So never mark a text whose markup contains words or names of players.
    void setSystemText(bool system) { m_systemText = system; }
    // For a text on a modal layer, where links with the default priority would get no touches.
    void setLinkPriority(int touchPriority);

    using Node::init;
    bool init(int width, int fontSize, int maxHeight, bool typing);

private:
    void parse(std::string_view markup, engine::Color color);
    void installAll();
    bool type(unsigned steps);

    std::vector<std::unique_ptr<ZQTextNode>> m_nodes;
    TextLines m_lines;
    bool m_systemText = false;

    // State of a text that appears letter by letter.
    size_t m_installed = 0; // nodes that are completely visible
    unsigned m_shown = 0; // number of visible characters of the first incomplete node
};
