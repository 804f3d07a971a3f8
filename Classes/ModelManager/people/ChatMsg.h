#pragma once

#include <cstdint>
#include <string>

class ZQText;

// A chat message that waits to be shown. It doesn't contain the players' names. When its line is created, the
// ChatManager supplies them.
struct ChatMsg {
    std::string content; // plain text, or markup if the server is the sender and the text begins with "<S>"
    int chattype = 0; // the channel
    uint64_t senderGuid = 0;
    uint64_t receiverGuid = 0; // only set for a private message
    int receiverVip = 0;
    int senderVip = 0;

    // Returns the line "[channel] name VIP: content" as markup. The name is a link, unless it's the player's own.
    std::string markup() const;
    ZQText* parse2ZQText() const; // the text's tag is the low half of the sender's guid
};

inline constexpr std::string_view kChatLink = "cuid"; // in a link, this is followed by a player's guid
