#pragma once

#include <string>
#include <string_view>

// Builds markup for a ZQText.
//
//     ZQTextBuilder line;
//     line.AppendString(name, 0xD0FF, "cuid" + std::to_string(guid));
//     line.AppendIcon(std::to_string(vipLevel), 4);
//     line.AppendString(said, 0xFFFDE1);
//
// Players can't inject markup, because tags such as <S> are removed from texts, names and links.
class ZQTextBuilder {
public:
    void AppendString(std::string_view text, unsigned color, std::string_view link = {}); // the colour is 0xRRGGBB
    void AppendIcon(std::string_view name, int kind, std::string_view link = {}); // ZQTextNodeIcon lists the kinds
    void AppendNewLine() { m_text += "<N>"; }
    void AppendRichText(std::string_view markup) { m_text += markup; } // appends markup without any changes

    const std::string& GetText() const { return m_text; }

private:
    void append(std::string_view text);
    void appendLink(std::string_view link);

    std::string m_text;
};
