#pragma once

#include "engine/node/node.h"

#include <string>
#include <vector>

// Composes a message of words and faces, and shows it as a rich text in a node while it grows.
// Nothing in the game uses it.
class EditChat {
public:
    EditChat(engine::Node* parent, int fontSize, int width);
    EditChat(const EditChat&) = delete;
    EditChat& operator=(const EditChat&) = delete;
    ~EditChat();

    void AddFont(const std::string& text); // ignores a text that is malformed or too long
    void AddFace(int index);
    void Backspace();

private:
    struct CHATNODE {
        std::string text; // empty: a face
        int face = 0;
    };
    void CreateText();

    engine::WeakRef<engine::Node> m_parent, m_text;
    int m_fontSize, m_width;
    std::vector<CHATNODE> m_runs;
};
