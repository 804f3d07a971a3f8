/*
 * Finds the body class for a direction and command, constructs it in the caller's memory, and
 * converts head and body to and from bytes. Init has to run first if a body is to take part, since
 * Encode and Decode skip a null body.
 */
#include "packet.h"
#include "modules.h"

namespace CProto {

namespace {

constexpr unsigned int headSize = 24; // bytes: 4 for the packet's length, and 20 for stCSHead

const BodyClass* findBody(Direction direction, int command)
{
    using Table = std::array<const BodyClass*, firstHeadOnlyCommand>;
    // Filled once, on the first call, from the tables of the modules. Slots that no module fills
    // stay null, which means that the command has no body.
    static const std::array<Table, 2> tables = [] {
        std::array<Table, 2> result {};
#define MODULE(name)                                                                                                   \
    for (const BodyClass& body : name())                                                                               \
        result[static_cast<int>(body.direction)][body.command] = &body;
#include "modules.def"
#undef MODULE
        return result;
    }();
    return command >= 0 && command < firstHeadOnlyCommand ? tables[static_cast<int>(direction)][command] : nullptr;
}

unsigned int bodySize(Direction direction, int command)
{
    const BodyClass* found = findBody(direction, command);
    // Init rejects null memory even for a packet without a body, so the caller still needs a block
    // of 1 byte.
    return found ? found->size : 1;
}

}

unsigned int PackcHelper::GetBodySize(int command)
{
    return bodySize(Direction::toServer, command);
}
unsigned int PacksHelper::GetBodySize(int command)
{
    return bodySize(Direction::toClient, command);
}

Packet::~Packet()
{
    if (body)
        body->~PackBody();
}

bool Packet::Init(int command, void* memory)
{
    if (!memory)
        return false;
    head.command = static_cast<uint16_t>(command);
    body_memory = memory;
    const BodyClass* found = findBody(m_direction, head.command);
    body = found ? found->construct(memory) : nullptr;
    return true;
}

void Packet::Encode(unsigned char* buffer, unsigned int& written)
{
    Encoder encoder(buffer, written);
    uint32_t total = headSize;
    encoder(total, head);
    if (body && head.command < firstHeadOnlyCommand) {
        // With less room than 24 bytes, the encoder has already thrown, so this can't wrap around.
        // Given room for 100 bytes, the body may use 76; if it writes 6, the total of 24 at the
        // front is overwritten with 30.
        unsigned int bodyLength = written - headSize;
        body->Encode(buffer + headSize, bodyLength);
        total += bodyLength;
        PutUInt32BE(buffer, total);
    }
    written = total;
}

void Packet::DecodeHead(const unsigned char* buffer, unsigned int& left)
{
    Decoder decoder(buffer, left);
    decoder(length, head);
    left = static_cast<unsigned int>(decoder.left());
}

void Packet::Decode(const unsigned char* buffer, unsigned int& left)
{
    // Reduces `left` to the bytes after the head, which is the input size that the body expects.
    DecodeHead(buffer, left);
    if (body && head.command < firstHeadOnlyCommand)
        body->Decode(buffer + headSize, left);
}

}
