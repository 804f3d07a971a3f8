// Input: a command's id in two bytes, then what the server would send as its body.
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

// A body that was decoded must encode to a form with the same meaning.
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
        return 0; // A record that was cut short may, once whole, outgrow its one-byte length.
    }
    // From here on, no error is caught: what the encoder wrote must be readable.
    if (Received(command, sent.data(), static_cast<unsigned int>(sent.size())).encoded() != sent)
        abort();
    return 0;
}
