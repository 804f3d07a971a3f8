#pragma once

#include <string>

// What the log may tell of a text that somebody reads, in which players may be named:
//
//     $FriendOvertaken You've overtaken ...! Tell them?     one of the table, by the name that steps know, without what
//                                                           was filled in, but for numbers
//     ... is now your friend.                               the server's, with the words that the table has as well
std::string textForLog(const std::string& text);
