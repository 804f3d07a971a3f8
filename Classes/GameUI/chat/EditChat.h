#pragma once

#include "engine/node/node.h"

#include <string>
#include <vector>

// Builds a message of text and emoticons, and shows it in a node after each change.
class EditChat {
public:
    EditChat(engine::Node* parent, int fontSize, int width);
    EditChat(const EditChat&) = delete;
    EditChat& operator=(const EditChat&) = delete;
    ~EditChat();

    void AddFont(const std::string& text); // ignores the text if it's malformed or too long
    void AddFace(int index);
    void Backspace();

private:
    struct CHATNODE {
        std::string text; // empty for an emoticon
        int face = 0;
    };
    void CreateText();

    engine::WeakRef<engine::Node> m_parent, m_text;
    int m_fontSize, m_width;
    std::vector<CHATNODE> m_runs;
};
