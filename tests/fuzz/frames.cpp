// Fuzz target. Input: the bytes that the client receives from a server.
#include "network/DataPacketCache.h"

#include <cstdio>
#include <cstdlib>

namespace {

using Frames = std::vector<std::vector<unsigned char>>;

// Adds the frames that are now complete to `frames`. Returns false if the data can't be split into frames.
bool cut(FrameCutter& cutter, std::span<const unsigned char> data, Frames& frames)
{
    return cutter.append(data, [&](auto frame) { frames.emplace_back(frame.begin(), frame.end()); });
}

}

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    return std::freopen("/dev/null", "w", stdout) ? 0 : 1; // discards the log
}

// The stream must result in the same frames, whether it arrives in one piece or byte by byte. No frame may crash the
// client.
extern "C" int LLVMFuzzerTestOneInput(const unsigned char* data, size_t size)
{
    Frames whole, pieces;
    FrameCutter atOnce, byByte;
    bool good = cut(atOnce, { data, size }, whole);
    bool goodSoFar = true;
    for (size_t i = 0; i < size && goodSoFar; ++i)
        goodSoFar = cut(byByte, { data + i, 1 }, pieces);
    if (good != goodSoFar || whole != pieces)
        abort();

    DataPacketCache packets;
    packets.SetPublicKey("0123456789abcdef01");
    for (auto& frame : whole)
        packets.CreateDpFromStream(frame);
    packets.HandleRecvDPs();
    return 0;
}
