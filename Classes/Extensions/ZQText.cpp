/*
 * Turns markup or a binary stream into a list of text nodes and lays them out as labels, icons and
 * links. Each node continues at the position in m_lines where the previous one ended, so nodes
 * must be installed in order. The Create functions install the whole text at once. CreateByStory
 * installs nothing, and type then reveals the text step by step.
 */
#include "Extensions/ZQText.h"

#include "Base/ZQStream.h"
#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "engine/text/font.h"
#include "engine/text/label.h"
#include "engine/ui/menu.h"
#include "Extensions/ZQTextLink.h"

#include <algorithm>

using namespace engine;

bool ZQText::init(int width, int fontSize, int maxHeight, bool typing)
{
    auto* menu = Menu::create();
    addChild(menu);
    // `follow` reads m_systemText at the time of the tap, so it may be set after the text is
    // built.
    m_lines = { .parent = this,
        .menu = menu,
        .width = width,
        .fontSize = fontSize,
        .maxHeight = maxHeight,
        .typing = typing,
        .follow = [this](Object* tapped, const std::string& link) { ZQTextLink::DoLink(tapped, link, m_systemText); } };
    return true;
}

ZQText* ZQText::Create(const std::string& markup, int width, int fontSize, int color, int maxHeight)
{
    auto* text = make<ZQText>(width, fontSize, maxHeight, false);
    text->parse(markup, Color::fromArgb(uint32_t(color)));
    text->installAll();
    return text;
}

ZQText* ZQText::CreateByStory(const std::string& markup, int width, int fontSize, int color)
{
    auto* text = make<ZQText>(width, fontSize, 0, true);
    text->parse(markup, Color::fromArgb(uint32_t(color)));
    return text;
}

ZQText* ZQText::Create(ZQStream& stream, int width, int fontSize, int color)
{
    auto* text = make<ZQText>(width, fontSize, 0, false);
    // The stream holds the number of pieces, then the kind and the content of each piece. A count
    // of 0 or less gives an empty text.
    for (int left = std::min<int>(stream.ReadShort(), kMostPieces); left > 0; --left) {
        std::unique_ptr<ZQTextNode> node;
        switch (stream.ReadChar()) {
        case 0: node = std::make_unique<ZQTextNodeString>(Color::fromArgb(uint32_t(color))); break;
        case 1: node = std::make_unique<ZQTextNodeIcon>(); break;
        case 2: node = std::make_unique<ZQTextNodeBmf>(); break;
        case 3: node = std::make_unique<ZQTextNodeWrap>(); break;
        }
        if (node)
            node->Parse(stream);
        // The length of an unknown piece isn't known, so nothing after it can be read. The pieces
        // before it are kept, but one that failed halfway is dropped.
        if (!node || stream.HasFailed())
            break;
        text->m_nodes.push_back(std::move(node));
    }
    text->installAll();
    return text;
}

void ZQText::setLinkPriority(int touchPriority)
{
    m_lines.menu->setTouchPriority(touchPriority);
}

// If the end tag of an element is missing, only its start tag is skipped.
void ZQText::parse(std::string_view markup, Color color)
{
    struct End {
        std::string_view marker;
        // True if the rest of the text doesn't contain the marker. Then there's no need to search for it again.
        bool isMissing = false;
    } stringEnd { "</S>" }, iconEnd { "</I>" };
    // Returns the length of the element with both tags. For "<S>abc</S><N>" the end tag is at 6,
    // which gives 10. Without an end tag it's 3, the length of the start tag.
    auto lengthTo = [&](End& end) {
        size_t at = end.isMissing ? markup.npos : markup.find(end.marker);
        end.isMissing = at == markup.npos;
        return end.isMissing ? 3 : at + end.marker.size();
    };

    while (!markup.empty() && m_nodes.size() < kMostPieces) {
        std::unique_ptr<ZQTextNode> node;
        size_t length = 3;
        if (markup.starts_with("<S>")) {
            node = std::make_unique<ZQTextNodeString>(color);
            length = lengthTo(stringEnd);
        } else if (markup.starts_with("<I>")) {
            node = std::make_unique<ZQTextNodeIcon>();
            length = lengthTo(iconEnd);
        } else if (markup.starts_with("<N>")) {
            node = std::make_unique<ZQTextNodeWrap>();
        } else {
            // Text outside the known tags ends the parsing, and the rest of the markup is dropped.
            break;
        }
        node->Parse(markup.substr(0, length));
        m_nodes.push_back(std::move(node));
        markup.remove_prefix(length);
    }
}

void ZQText::installAll()
{
    for (auto& node : m_nodes)
        node->InstallLabel(m_lines, node->getStrLen());
}

// With each step, a string that is still incomplete is laid out again from its beginning.
bool ZQText::type(unsigned steps)
{
    // Suppose 3 of a node's 5 letters are shown and 4 steps are due. Two steps complete this node,
    // and the other two go to the next one.
    while (steps > 0 && m_installed < m_nodes.size()) {
        auto& node = *m_nodes[m_installed];
        // Removes the labels of the incomplete string from the last call, which is now laid out
        // again with more letters.
        for (auto& piece : std::exchange(m_lines.pieces, {}))
            if (piece)
                piece->removeFromParent();
        // A node without letters takes one step.
        unsigned length = unsigned(std::max(node.getStrLen(), 1));
        unsigned taken = std::min(steps, length - m_shown);
        steps -= taken;
        m_shown += taken;

        // Installing moves the position forward. An incomplete node must start from the same place
        // next time, so the position is put back.
        int x = m_lines.x, y = m_lines.y;
        node.InstallLabel(m_lines, int(m_shown));
        if (m_shown < length) {
            m_lines.x = x;
            m_lines.y = y;
            break;
        }
        // The node is complete. Its labels are forgotten here, so that the next round doesn't
        // remove them.
        m_lines.pieces.clear();
        m_shown = 0;
        ++m_installed;
    }
    return m_installed == m_nodes.size();
}

int ZQText::getStrLen() const
{
    int length = 0;
    for (auto& node : m_nodes)
        length += node->getStrLen();
    return length;
}

Size ZQText::GetContentSize() const
{
    // The width is the one given at creation, however short the lines are. y goes down from line
    // to line, so with a line height of 30 and y = -60 the height is 90. While a text is being
    // typed, an incomplete node doesn't add to y.
    return { float(m_lines.width), float(m_lines.lineHeight() - m_lines.y) };
}

Node* ZQText::CreateVertical(const std::string& text, int height, int fontSize, int color)
{
    auto* columns = Node::create();
    // Splitting decoded characters rather than bytes keeps a character of several bytes in one
    // piece.
    auto letters = utf8::decode(text);
    ENGINE_ASSERT(!letters.empty(), "src string is error.");
    // With a height of 100 and a font size of 20, a column has 99 / 20 = 4 letters. The lower
    // limits prevent a division by zero and columns without letters, with which the loop wouldn't
    // end.
    size_t longest = size_t(std::max((height - 1) / std::max(fontSize, 1), 1));
    // Columns run from right to left. With a font size of 20 they are at x = 0, -25, -50 and so
    // on, and the last one may be shorter.
    for (int x = 0; !letters.empty(); x -= fontSize + 5) {
        auto column = utf8::encode(letters.substr(0, longest));
        letters.erase(0, longest);
        auto* label = Label::create(ZQStringTool::GetPveLabelStr(column), kTextFont, float(fontSize));
        label->setColor(Color::fromArgb(uint32_t(color)));
        label->setAnchorPoint({ 0, 1 });
        label->setPosition(float(x), 0);
        columns->addChild(label);
    }
    return columns;
}
