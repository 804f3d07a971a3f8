#pragma once

#include "Framework/Screen.h"

// Asks the player for a new name. It closes when the server has accepted the name.
class ReNameDlg : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void setName(const std::string& name);
    void randomName(); // replaces the text with a name that the server proposes, which may arrive later
    void onTyped(const std::string& text);
    void rename();

    // The text when a name was requested. If the player has changed it since, the proposed name is ignored.
    std::string m_textBefore;
};
