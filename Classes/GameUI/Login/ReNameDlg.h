#pragma once

#include "Framework/Screen.h"

// Asks for the player's new name. The server's reply closes it.
class ReNameDlg : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void setName(const std::string& name);
    void randomName(); // takes a name that the server proposes, which may arrive later
    void onTyped(const std::string& text);
    void rename();

    std::string m_textBefore; // a proposed name replaces this text, unless the player has changed it meanwhile
};
