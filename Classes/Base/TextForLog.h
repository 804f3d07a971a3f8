#pragma once

#include <string>

// Makes a text from the screen safe to log, by removing the names of players. If the text comes from the string table,
// the name of its id is put in front. Numbers that were filled in stay, and texts that were filled in become "...":
//
//     $FriendOvertaken You've overtaken ...! Tell them?
//
// In a text from the server, only words that also occur in the string table stay:
//
//     ... is now your friend.
std::string textForLog(const std::string& text);
