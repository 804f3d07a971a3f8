#pragma once

#include <cstdint>
#include <string>

class ZQText;

// A chat message that waits to be shown. It contains no names: its line gets them from the ChatManager.
struct ChatMsg {
    std::string content; // markup, if the server has written it and it begins with "<S>"
    int chattype = 0; // the channel
    uint64_t senderGuid = 0;
    uint64_t receiverGuid = 0; // only for a private message
    int receiverVip = 0;
    int senderVip = 0;

    // The line reads "[channel] name VIP: content". The name is a link, unless it's the player's own.
    std::string markup() const;
    ZQText* parse2ZQText() const; // its tag is the low half of the sender's guid
};

inline constexpr std::string_view kChatLink = "cuid"; // followed by a player's guid
