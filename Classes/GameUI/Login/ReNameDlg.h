#pragma once

#include "Framework/Screen.h"

// Asks the player for a new name. It closes when the server has accepted the name.
class ReNameDlg : public Screen {
public:
    bool init() override;
    void refresh() override;

private:
    void setName(const std::string& name);
    void randomName(); // replaces the text with a name from the server, as soon as there is one
    void onTyped(const std::string& text);
    void rename();

    // What the input field contained when a name was requested. If the player has typed something else since, the name
    // that the server proposes is ignored.
    std::string m_textBefore;
};
