#pragma once
#include "head.h"

// A packet is the content of a frame. It has a length, a head, and the body of the command that the head names.
namespace CProto {

#define CLIENT(id, name) struct name##CS;
#define SERVER(id, name) struct name##SC;
#include "commands.def"

enum class Direction { toServer, toClient };

// Commands with this id or a higher one have no body.
constexpr int firstHeadOnlyCommand = 2000;

class Packet {
public:
    uint32_t length = 0; // total length of the last packet whose head was decoded
    stCSHead head;
    PackBody* body = nullptr;
    void* body_memory = nullptr;

    Packet(const Packet&) = delete;
    Packet& operator=(const Packet&) = delete;

    // Constructs the command's body in `memory`, which has GetBodySize(command) bytes and belongs to the caller. If the
    // command has no body in this direction, the packet consists of its head only.
    bool Init(int command, void* memory);
    void Encode(unsigned char* buffer, unsigned int& length);
    void Decode(const unsigned char* buffer, unsigned int& length);
    void DecodeHead(const unsigned char* buffer, unsigned int& length);
    void SetDefault() { body = nullptr; }

protected:
    explicit Packet(Direction direction)
        : m_direction(direction)
    {
    }
    ~Packet();

    // Returns the body as an object of its class, or null if the packet carries another command.
    template <class Class>
    Class* bodyOf(int command) const
    {
        return body && head.command == command ? static_cast<Class*>(body_memory) : nullptr;
    }

private:
    Direction m_direction;
};

// A packet from the client to the server.
class packc : public Packet {
public:
    packc()
        : Packet(Direction::toServer)
    {
    }

#define CLIENT(id, name)                                                                                               \
    name##CS* Get##name##CS() const                                                                                    \
    {                                                                                                                  \
        return bodyOf<name##CS>(id);                                                                                   \
    }
#define SERVER(id, name)
#include "commands.def"
};

// A packet from the server to the client.
class packs : public Packet {
public:
    packs()
        : Packet(Direction::toClient)
    {
    }

#define CLIENT(id, name)
#define SERVER(id, name)                                                                                               \
    name##SC* Get##name##SC() const                                                                                    \
    {                                                                                                                  \
        return bodyOf<name##SC>(id);                                                                                   \
    }
#include "commands.def"
};

// GetBodySize returns how many bytes of memory a command's body needs. The result is never 0.
struct PackcHelper {
    static unsigned int GetBodySize(int command);
};

struct PacksHelper {
    static unsigned int GetBodySize(int command);
};

}
