/*
 * Measures the client's network code in two ways. For reading, one packed frame is built once and
 * then given to DataPacketCache again and again, while the peer makes direct calls to the crypto
 * library and zlib. For idling, a SocketThread connects to a socket in this same process, and the
 * processor time is taken while nothing is sent.
 */
#include "benchmarks/bench.h"
#include "engine/app/main_queue.h"
#include "network/DataPacketCache.h"
#include "network/protocol/GeneralMessages.h"
#include "network/SocketThread.h"

#include <arpa/inet.h>
#include <mbedtls/aes.h>
#include <random>
#include <stdexcept>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>
#include <zlib.h>

using namespace CProto;
using Bytes = std::vector<unsigned char>;

namespace {

constexpr int kFrames = 200;
// Has 18 characters. decipherBare takes its first 16 as the key and its first 14 for the start
// vector.
const std::string kKey = "0123456789abcdef01";

// Only counts what arrives, so that readFrames can tell whether each frame became a packet.
struct Counter final : PacketListener {
    void HandleDPs(DataPacket&) override { ++packets; }
    void awaitReply() override { }
    void replyCame() override { }

    int packets = 0;
};

// Returns the frame with which the server sends a list of 40 generals after a login.
Bytes generalsFrame()
{
    // The fixed seed gives the same generals in every run, so results can be compared.
    std::mt19937 random(1);
    ZQCMD_SC_USERGENERAL_FULLDATASC body;
    for (int16_t i = 0; i < 40; ++i) {
        stGeneralData general;
        general.container_index = i;
        general.general_id = int16_t(random() % 125);
        general.level = int16_t(random() % 80);
        general.exp = random() % 10'000;
        auto fill = [&](auto& values, unsigned below) {
            // The list must get its full size first, because the loop only visits values that
            // exist.
            for (values.setsize(values.capacity); auto& value : values)
                value = random() % below;
        };
        fill(general.base_attributes, 2'000);
        fill(general.attributes, 20'000);
        fill(general.element_attributes, 500);
        fill(general.special_attributes, 100);
        general.combat_power = random() % 50'000;
        body.generals.push_back(general);
    }
    Bytes packet(0x30000);
    stSCHead head;
    head.command = 600;
    auto length = unsigned(packet.size());
    // The packet begins with 4 bytes for its length. The head follows, and the body starts at byte
    // 24.
    encode(head, packet.data() + 4, length);
    length = unsigned(packet.size()) - 24;
    body.Encode(packet.data() + 24, length);
    // Encode has set `length` to the size of the body, and the 24 bytes before it are added here.
    // A body of 1000 bytes gives 1024.
    PutUInt32BE(packet.data(), length += 24);

    // The frame first gets room for the worst case. compress then sets `size` to the real length,
    // and the frame is cut to it before it's closed.
    uLongf size = compressBound(length);
    Bytes frame(kFrameHeadLength + size);
    compress(frame.data() + kFrameHeadLength, &size, packet.data(), length);
    frame.resize(kFrameHeadLength + size);
    closeFrame(frame, FrameKey::configured, kKey, kUncounted, true);
    return frame;
}

// Deciphers the data with nothing but the crypto library.
void decipherBare(std::span<unsigned char> data)
{
    auto* key = reinterpret_cast<const unsigned char*>(kKey.data());
    // Two zero bytes and 14 bytes of the key make up the 16 bytes of a block.
    unsigned char start[16] = { 0, 0 };
    std::copy_n(key, 14, start + 2);
    size_t position = 0;
    mbedtls_aes_context aes;
    mbedtls_aes_init(&aes);
    mbedtls_aes_setkey_dec(&aes, key, 128);
    mbedtls_aes_crypt_cfb128(&aes, MBEDTLS_AES_DECRYPT, data.size(), &position, start, data.data(), data.data());
    mbedtls_aes_free(&aes);
}

Measure readFrames()
{
    auto frame = generalsFrame();
    Counter handled;
    DataPacketCache packets;
    packets.SetListener(&handled);
    packets.SetPublicKey(kKey);
    Bytes work, inflated(kLargestPacket);
    return compare(
        [&] {
            for (int i = 0; i < kFrames; ++i) {
                // Both sides start from a new copy, because the peer works in place and would
                // spoil the frame for the next pass. The copying thus counts for both.
                work = frame;
                packets.CreateDpFromStream(work);
            }
            packets.HandleRecvDPs();
            // Sets the count back to 0 for the next run while checking that all 200 packets were
            // handled.
            if (std::exchange(handled.packets, 0) != kFrames)
                throw std::runtime_error("The client can't read the frame");
        },
        [&] {
            for (int i = 0; i < kFrames; ++i) {
                work = frame;
                auto payload = std::span(work).subspan(kFrameHeadLength);
                decipherBare(payload);
                // Goes in as the room available and comes out as the inflated size, so it's set
                // again for each frame.
                uLongf size = inflated.size();
                if (uncompress(inflated.data(), &size, payload.data(), payload.size()) != Z_OK)
                    throw std::runtime_error("The peer can't read the frame");
            }
        });
}

// Measures the processor time that an idle connection takes in a second.
Measure idle()
{
    int door = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address { AF_INET, 0, { htonl(INADDR_LOOPBACK) }, {} };
    socklen_t size = sizeof address;
    auto* any = reinterpret_cast<sockaddr*>(&address);
    // Port 0 lets the system choose a free one, and getsockname then writes it into `address`.
    // Nobody calls accept: the system completes the connection for a listening socket by itself.
    if (bind(door, any, size) != 0 || listen(door, 1) != 0 || getsockname(door, any, &size) != 0)
        throw std::runtime_error("No port");
    DataPacketCache packets;
    SocketThread connection(packets);
    connection.setServerIPAddress("127.0.0.1", ntohs(address.sin_port), 0);
    connection.start([](auto) {});
    std::this_thread::sleep_for(std::chrono::milliseconds(100)); // enough time for connecting to this machine
    // No main loop runs here, so posted work has to be run by hand before the connection is
    // checked.
    engine::runPosted();
    if (!connection.isOk())
        throw std::runtime_error("No connection");
    // This thread sleeps, so what is counted comes from the program's other threads. A result of 5
    // ms would be 0.5% of one processor.
    double used = cpuTimeOf([] { std::this_thread::sleep_for(std::chrono::seconds(1)); });
    connection.stop();
    close(door);
    return { used };
}

}

void addFrameCases(Bench& bench)
{
    bench.add("frames.read", readFrames); // compared with code that only deciphers and inflates the same bytes
    bench.add("frames.idle", idle);
}
