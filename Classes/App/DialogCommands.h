#pragma once

#include <string_view>

// Runs the command of a dialog's button. Commands come from the server or from the screen that has opened the dialog.
// For example, "0,12" goes to the home screen and opens the feature of button 12 there.
//
//     0,FEATURE    home, and the feature behind home button FEATURE
//     1            buying coins
//     2,ITEM       the shop, at the item
//     3            the community's web page
//     above 100    is sent back to the server unchanged
//
// Anything else does nothing.
void runCommand(std::string_view command);
