// Walks the whole command list: every body is filled, sent, received and cut short here.
#include "bytes.h"
#include "messages.h"
#include "network/protocol/packet.h"
#include <random>

using namespace CProto;

namespace {

// Fills a record by walking its fields like a decoder does. Small numbers are frequent, since they are what conditions
// ask for; texts and lists are short, so that records stay within one-byte lengths.
class Filler {
public:
    explicit Filler(unsigned int seed)
        : m_random(seed)
    {
    }

    void operator()(auto&... fields) { (fill(fields), ...); }

private:
    std::minstd_rand m_random;

    int below(int limit) { return static_cast<int>(m_random() % limit); }

    template <Number T>
    void fill(T& number)
    {
        number = static_cast<T>(below(3) ? below(4) : m_random() * 2654435761u);
    }

    void fill(proto_string<>& text) { text = std::string(below(4), 'x'); }

    template <class T, size_t N, class Count>
    void fill(Array<T, N, Count>& array)
    {
        array.setsize(below(4));
        for (T& item : array)
            fill(item);
    }

    template <class T, class Count>
    void fill(List<T, Count>& list)
    {
        list.setsize(below(4));
        for (T& item : list)
            fill(item);
    }

    template <class T, size_t N>
    void fill(std::array<T, N>& items)
    {
        for (T& item : items)
            fill(item);
    }

    template <class Record>
    void fill(Record& record)
    {
        record.fields(*this);
    }
};

template <class Helper>
struct Built {
    wire::Bytes memory;
    std::conditional_t<std::is_same_v<Helper, PackcHelper>, packc, packs> packet;

    explicit Built(int command)
        : memory(Helper::GetBodySize(command))
    {
        packet.Init(command, memory.data());
    }
};

// The login's time stamp is on the wire when it isn't empty, and the reader has to know.
void expectTimestamp(auto& body)
{
    if constexpr (requires { body.login_info.timestamp; })
        body.login_info.timestamp = "?";
}

// Decodes into a fresh body and returns what that one encodes to.
template <class Class, class Helper>
wire::Bytes throughWire(const wire::Bytes& bytes)
{
    Built<Helper> received(Class::GetCommandID());
    auto& body = static_cast<Class&>(*received.packet.body);
    expectTimestamp(body);
    wire::decodeFrom(bytes, body);
    return wire::encoded(body);
}

template <class Class, class Helper>
void check(const char* name)
{
    SCOPED_TRACE(name);
    Built<Helper> sent(Class::GetCommandID());
    ASSERT_TRUE(sent.packet.body) << "its module doesn't list it";
    ASSERT_EQ(sent.packet.body->CommandID(), Class::GetCommandID());
    auto& body = static_cast<Class&>(*sent.packet.body);
    for (unsigned int seed = 1; seed <= 20; ++seed) {
        Filler filler(seed);
        filler(body);
        expectTimestamp(body);
        const wire::Bytes bytes = wire::encoded(body);
        ASSERT_EQ(wire::hex(throughWire<Class, Helper>(bytes)), wire::hex(bytes));
        for (size_t cut = 0; seed <= 3 && cut < bytes.size(); ++cut) {
            try {
                throughWire<Class, Helper>({ bytes.begin(), bytes.begin() + cut });
            } catch (const DecodeError&) {
            }
        }
    }
}

}

TEST(Commands, EveryBodyComesThroughTheWire)
{
#define CLIENT(id, name) check<name##CS, PackcHelper>(#name "CS");
#define SERVER(id, name) check<name##SC, PacksHelper>(#name "SC");
#include "network/protocol/commands.def"
}
