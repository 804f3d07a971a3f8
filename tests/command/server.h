/*
 * Plays the server's part at the level of frames. hear() encodes a message, puts a length and a
 * header before it and hands the frame to the packet cache, while sent() takes the next request
 * from the same cache, opens it and decodes it. The cache is a singleton, so the constructor
 * empties it and settles the keys before a test sends anything.
 */
#pragma once

#include "Base/GameSettings.h"
#include "engine/base/log.h"
#include "engine/text/label.h"
#include "ModelManager/ReplyViews.h"
#include "network/commands/DataPacketHandler.h"
#include "network/DataPacketCache.h"
#include "network/protocol/LoginRecords.h"
#include "tests/shell/game.h"

// Returns the text of the open dialog, or "(none)" if there is none.
inline std::string dialogText()
{
    // A tipLabel whose first child isn't a label counts as no dialog too.
    auto* place = engine::findMember("tipLabel");
    auto* label = place ? engine::as<engine::Label>(place->getFirstChild()) : nullptr;
    return label ? label->getString() : "(none)";
}

// The game without a server. Tests provide the messages that the game receives, and read the requests that it sends.
class CommandTest : public GameTest {
protected:
    CommandTest()
    {
        packets->ClearCache();
        CProto::stEncryptInfo keysStay;
// Expands the command list to one push_back for each CLIENT entry, so that these commands keep the
// fixed key. sentBytes() relies on it, as it opens frames with the frameKey setting.
#define CLIENT(id, name) keysStay.fixed_key_cmds.push_back(id);
#define SERVER(id, name)
#include "network/protocol/commands.def"
        packets->AgreeOnKey(keysStay);
        packets->ClearCache();
        tips->StopWaiting();
        game->setInGame(true);
    }

    void hear(uint16_t command, const std::vector<unsigned char>& body = {}, uint16_t frameNumber = kUncounted)
    {
        CProto::stSCHead head;
        head.command = command;
        std::vector<unsigned char> frame(kRoom);
        auto length = unsigned(kRoom);
        CProto::encode(head, frame.data() + kPacketStart, length);
        frame.resize(kPacketStart + length);
        frame.insert(frame.end(), body.begin(), body.end());
        // The length counts its own four bytes but not the frame head. A header of 10 bytes and a
        // body of 6 would give 4 + 10 + 6 = 20. It has to be written before closeFrame(), which
        // needs the complete frame.
        CProto::PutUInt32BE(frame.data() + kFrameHeadLength, uint32_t(frame.size() - kFrameHeadLength));
        closeFrame(frame, FrameKey::none, "", frameNumber);
        packets->CreateDpFromStream(frame);
    }
    void hear(CProto::PackBody& message)
    {
        std::vector<unsigned char> body(kRoom);
        auto length = unsigned(kRoom);
        message.Encode(body.data(), length);
        body.resize(length);
        hear(uint16_t(message.CommandID()), body);
    }

    // Returns the header and the body of the next request that the game sends.
    std::pair<CProto::stCSHead, std::vector<unsigned char>> sentBytes()
    {
        std::vector<unsigned char> frame;
        CProto::stCSHead head;
        if (!packets->NextFrame(frame) || frame.empty()) {
            // ADD_FAILURE doesn't end the test, so the caller gets an empty header and body.
            ADD_FAILURE() << "Nothing was sent";
            return {};
        }
        packets->FrameSent();
        auto bytes = m_opener.open(frame, gameSetting("frameKey"));
        // decode() lowers left to the number of bytes it didn't read, and these are the body. Of
        // 30 opened bytes, 26 would follow the first four, and a header of 16 would leave the last
        // 10.
        auto left = unsigned(bytes.size() - sizeof(uint32_t));
        CProto::decode(head, bytes.data() + sizeof(uint32_t), left);
        return { head, { bytes.end() - left, bytes.end() } };
    }
    template <class Body>
    std::pair<CProto::stCSHead, Body> sent()
    {
        auto [head, bytes] = sentBytes();
        Body body;
        EXPECT_EQ(head.command, Body::GetCommandID());
        if (head.command != Body::GetCommandID())
            return { head, body };
        if constexpr (requires { body.login_info; })
            // Only command 110 contains a timestamp, and Decode() reads it only if this field isn't empty.
            body.login_info.timestamp = head.command == 110 ? "?" : "";
        auto left = unsigned(bytes.size());
        body.Decode(bytes.data(), left);
        EXPECT_EQ(left, 0u);
        return { head, body };
    }

    DataPacketCache* packets = DataPacketCache::Instance();
    DataPacketHandler* handler = DataPacketHandler::Instance();

private:
    static constexpr size_t kRoom = 0x10000, kPacketStart = kFrameHeadLength + sizeof(uint32_t);
    FrameOpener m_opener;
};
