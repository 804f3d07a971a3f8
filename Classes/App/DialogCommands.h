#pragma once

#include <string_view>

// Buttons of dialogs can carry a command: "0,12" opens the home screen and there feature 12. The server sends such
// texts, and some screens use them.
//
//     0,FEATURE    home, and the feature behind home button FEATURE
//     1            buying coins
//     2,ITEM       the shop, at the item
//     3            the community's web page
//     above 100    is sent back to the server unchanged
//
// Anything else does nothing.
void runCommand(std::string_view command);
