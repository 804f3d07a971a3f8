/*
 * Turns a list of body classes into a table that the packet code can search and construct from
 * without knowing the classes. The macros make a Listed specialization for each entry in
 * commands.def, and bodies() combines its command and direction with the class's size and a
 * construct function.
 */
#pragma once
#include "packet.h"
#include <new>
#include <span>

// What the message modules need to register their message bodies.
namespace CProto {

struct BodyClass {
    int command;
    Direction direction;
    unsigned int size;
    PackBody* (*construct)(void* memory);
};

using Bodies = std::span<const BodyClass>;

#define MODULE(name) Bodies name();
#include "modules.def"
#undef MODULE

// The command and the direction of a body class, taken from the list in commands.def.
template <class Class>
struct Listed;

// A class that commands.def doesn't list has no definition of Listed, so passing it to bodies()
// fails to compile.
#define CLIENT(id, name)                                                                                               \
    template <>                                                                                                        \
    struct Listed<name##CS> {                                                                                          \
        static constexpr int command = id;                                                                             \
        static constexpr Direction direction = Direction::toServer;                                                    \
    };
#define SERVER(id, name)                                                                                               \
    template <>                                                                                                        \
    struct Listed<name##SC> {                                                                                          \
        static constexpr int command = id;                                                                             \
        static constexpr Direction direction = Direction::toClient;                                                    \
    };
#include "commands.def"

template <class Class>
PackBody* construct(void* memory)
{
    // Builds the object right at `memory`, without allocating. Packet::bodyOf casts that same
    // address back to the class.
    return new (memory) Class();
}

template <class... Classes>
Bodies bodies()
{
    static_assert(((Classes::GetCommandID() == Listed<Classes>::command) && ...),
        "GetCommandID() must return the number that commands.def lists");
    // Static storage keeps the table alive after the return, because the returned span only points
    // into it.
    static constexpr std::array<BodyClass, sizeof...(Classes)> classes {
        { { Listed<Classes>::command, Listed<Classes>::direction, sizeof(Classes), construct<Classes> }... }
    };
    return classes;
}

}
