#pragma once

#include <string>

// Returns a text from the screen as it may be logged, without the names of players. A text of the string table is
// logged with its name. Numbers in it stay, and inserted texts become "...":
//
//     $FriendOvertaken You've overtaken ...! Tell them?
//
// In a text from the server, only words that also occur in the string table stay:
//
//     ... is now your friend.
std::string textForLog(const std::string& text);
