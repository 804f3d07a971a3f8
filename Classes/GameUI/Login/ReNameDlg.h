#pragma once

#include "Framework/Screen.h"

// Asks for the player's new name. The server's reply closes it.
class ReNameDlg : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void setName(const std::string& name);
    void randomName(); // from those that the server proposes; may come later
    void onTyped(const std::string& text);
    void rename();

    std::string m_textBefore; // what a proposed name replaces, unless the player has typed meanwhile
};
