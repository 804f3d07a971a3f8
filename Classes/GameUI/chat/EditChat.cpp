/*
 * The message is a list of runs, and CreateText() rebuilds the whole node from them after an edit.
 * A run with empty text stands for an emoticon, so a text run must never be left empty.
 */
#include "GameUI/chat/EditChat.h"

#include "Base/ZQStringTool.h"
#include "engine/base/log.h"
#include "Extensions/ZQText.h"
#include "Extensions/ZQTextBuilder.h"

EditChat::EditChat(engine::Node* parent, int fontSize, int width)
    : m_parent(parent)
    , m_fontSize(fontSize)
    , m_width(width)
{
}

EditChat::~EditChat()
{
    // The parent holds the node and this object has only a weak reference, so the text would stay
    // on the screen without this.
    if (m_text)
        m_text->removeFromParent();
}

void EditChat::AddFont(const std::string& text)
{
    constexpr size_t kLongestRun = 511; // in bytes
    const bool goesOn = !m_runs.empty() && !m_runs.back().text.empty();
    if (!ZQStringTool::CheckStrFormat(text))
        return engine::log("the chat text isn't valid UTF-8");
    // The limit applies to the run that the text would join: after 500 bytes, 11 more fit but 12
    // are refused.
    if (text.size() + (goesOn ? m_runs.back().text.size() : 0) > kLongestRun)
        return engine::log("the chat message is too long.");
    if (goesOn)
        m_runs.back().text += text;
    else if (!text.empty())
        m_runs.push_back({ text });
    CreateText();
}

void EditChat::AddFace(int index)
{
    m_runs.push_back({ "", index });
    CreateText();
}

void EditChat::Backspace()
{
    if (m_runs.empty())
        return;
    // An emoticon's run is dropped whole. A text run goes with its last character, or it would
    // turn into an emoticon.
    ZQStringTool::DelLastFont(m_runs.back().text);
    if (m_runs.back().text.empty())
        m_runs.pop_back();
    CreateText();
}

void EditChat::CreateText()
{
    constexpr int kFaceIcon = 3;
    ZQTextBuilder markup;
    for (auto& run : m_runs)
        if (run.text.empty())
            markup.AppendIcon("face.png", kFaceIcon);
        else
            markup.AppendString(run.text, 0xFFFFFFFF);
    if (m_text)
        m_text->removeFromParent();
    if (!m_parent)
        return;
    m_text = ZQText::Create(markup.GetText(), m_width, m_fontSize, kInk);
    m_parent->addChild(m_text.get());
}
