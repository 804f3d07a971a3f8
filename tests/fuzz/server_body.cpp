// Fuzz target. Input: two bytes with a command's id, and then the body of the server's message.
#include "network/protocol/packet.h"
#include <cstdlib>
#include <vector>

using namespace CProto;
using Bytes = std::vector<unsigned char>;

namespace {

struct Received {
    Bytes memory;
    packs packet;

    Received(int command, const unsigned char* bytes, unsigned int length)
        : memory(PacksHelper::GetBodySize(command))
    {
        packet.Init(command, memory.data());
        if (packet.body)
            packet.body->Decode(bytes, length);
    }

    Bytes encoded()
    {
        unsigned int length = 1 << 20;
        static Bytes buffer(length);
        packet.body->Encode(buffer.data(), length);
        return { buffer.begin(), buffer.begin() + length };
    }
};

}

// If a body can be decoded, encoding it must result in bytes that can be decoded to the same values.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    if (size < 2)
        return 0;
    const int command = data[0] << 8 | data[1];
    Bytes sent;
    try {
        Received first(command, data + 2, static_cast<unsigned int>(size - 2));
        if (!first.packet.body)
            return 0;
        sent = first.encoded();
    } catch (const DecodeError&) {
        return 0;
    } catch (const EncodeError&) {
        // If the input ends within a record, encoding adds the missing fields. The record may then be too long to be
        // encoded, because its length must fit into a byte.
        return 0;
    }
    // From here on, exceptions aren't caught, because everything that was encoded must be readable.
    if (Received(command, sent.data(), static_cast<unsigned int>(sent.size())).encoded() != sent)
        abort();
    return 0;
}
