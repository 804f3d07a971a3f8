#include "Extensions/ZQTextBuilder.h"

#include "engine/base/format.h"

static constexpr std::string_view kMarkers[] = { "<S>", "</S>", "<C>", "</C>", "<A>", "</A>", "<I>", "</I>", "<N>" };

void ZQTextBuilder::AppendString(std::string_view text, unsigned color, std::string_view link)
{
    m_text += engine::format("<S><C>0x%X</C>", color);
    append(text);
    appendLink(link);
    m_text += "</S>";
}

void ZQTextBuilder::AppendIcon(std::string_view name, int kind, std::string_view link)
{
    m_text += "<I>";
    m_text += char('0' + kind);
    append(name);
    appendLink(link);
    m_text += "</I>";
}

void ZQTextBuilder::appendLink(std::string_view link)
{
    if (link.empty())
        return;
    m_text += "<A>";
    append(link);
    m_text += "</A>";
}

// Appends the text without its tags. When a tag is removed, the letters before and after it can form a new tag. So at
// each ">", the loop checks whether the cleaned text now ends in a tag.
void ZQTextBuilder::append(std::string_view text)
{
    std::string clean;
    clean.reserve(text.size());
    for (char letter : text) {
        clean += letter;
        if (letter == '>')
            for (auto marker : kMarkers)
                if (clean.ends_with(marker)) {
                    clean.resize(clean.size() - marker.size());
                    break;
                }
    }
    m_text += clean;
}
