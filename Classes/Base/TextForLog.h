#pragma once

#include <string>

// A text on screen as it may be logged, without the names of players:
//
//     $FriendOvertaken You've overtaken ...! Tell them?     a text of the table, after the name that steps use for it,
//                                                           with only the numbers that were filled in
//     ... is now your friend.                               a text of the server, with only the words that the table
//                                                           has as well
std::string textForLog(const std::string& text);
