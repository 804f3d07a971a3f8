// Tests the body of every command in the protocol: fills it with random values, encodes it, and decodes the result.
// Also decodes incomplete bodies, which mustn't crash.
#include "bytes.h"
#include "messages.h"
#include "network/protocol/packet.h"
#include <random>
#include <set>

using namespace CProto;

namespace {

// Fills a record by visiting its fields as a decoder does. Small numbers are frequent, because a field often exists
// only if another field has a certain small value. Texts and lists are short, so that their lengths fit into one byte.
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

    template <class T, class Count, size_t N>
    void fill(List<T, Count, N>& list)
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

// Creates a packet as the packet cache does, but in memory that has contained other data.
template <class Pack>
struct Built {
    using Helper = std::conditional_t<std::is_same_v<Pack, packc>, PackcHelper, PacksHelper>;
    wire::Bytes memory;
    Pack packet;

    explicit Built(int command)
        : memory(Helper::GetBodySize(command), 0xEE)
    {
        EXPECT_TRUE(packet.Init(command, memory.data())) << command;
    }

    std::string encoded(unsigned int room = 100)
    {
        wire::Bytes bytes(room);
        packet.Encode(bytes.data(), room);
        bytes.resize(room);
        return wire::hex(bytes);
    }

    // Returns the number of bytes left over.
    unsigned int decode(std::string_view text)
    {
        const wire::Bytes bytes = wire::unhex(text);
        unsigned int left = static_cast<unsigned int>(bytes.size());
        packet.Decode(bytes.data(), left);
        return left;
    }
};

// Makes the decoder read the login's time stamp. A message doesn't say whether it contains a time stamp, so the decoder
// looks for one only if the field is already filled.
void expectTimestamp(auto& body)
{
    if constexpr (requires { body.login_info.timestamp; })
        body.login_info.timestamp = "?";
}

// Decodes the bytes, and returns the result of encoding the decoded body again.
template <class Class, class Pack>
wire::Bytes throughWire(const wire::Bytes& bytes)
{
    Built<Pack> received(Class::GetCommandID());
    auto& body = static_cast<Class&>(*received.packet.body);
    expectTimestamp(body);
    wire::decodeFrom(bytes, body);
    return wire::encoded(body);
}

template <class Class, class Pack>
void check(const char* name, Class* (Pack::*accessor)() const)
{
    SCOPED_TRACE(name);
    Built<Pack> sent(Class::GetCommandID());
    ASSERT_TRUE(sent.packet.body) << "its module doesn't list it";
    ASSERT_EQ(sent.packet.body->CommandID(), Class::GetCommandID());
    ASSERT_EQ(sent.memory.size(), sizeof(Class));
    auto& body = static_cast<Class&>(*sent.packet.body);
    ASSERT_EQ((sent.packet.*accessor)(), &body);
    for (unsigned int seed = 1; seed <= 20; ++seed) {
        Filler filler(seed);
        filler(body);
        expectTimestamp(body);
        const wire::Bytes bytes = wire::encoded(body);
        ASSERT_EQ(wire::hex(throughWire<Class, Pack>(bytes)), wire::hex(bytes));
        for (size_t cut = 0; seed <= 3 && cut < bytes.size(); ++cut) {
            try {
                throughWire<Class, Pack>({ bytes.begin(), bytes.begin() + cut });
            } catch (const DecodeError&) {
            }
        }
    }
}

}

TEST(Commands, EveryBodyComesThroughTheWire)
{
#define CLIENT(id, name) check(#name "CS", &packc::Get##name##CS);
#define SERVER(id, name) check(#name "SC", &packs::Get##name##SC);
#include "network/protocol/commands.def"
}

TEST(Commands, AllOthersAreOnlyAHead)
{
    std::set<int> requests, replies;
#define CLIENT(id, name) requests.insert(id);
#define SERVER(id, name) replies.insert(id);
#include "network/protocol/commands.def"
    for (int command = 0; command <= 0xFFFF; command += command < firstHeadOnlyCommand ? 1 : 1000) {
        EXPECT_EQ(Built<packc>(command).packet.body != nullptr, requests.contains(command)) << command;
        EXPECT_EQ(Built<packs>(command).packet.body != nullptr, replies.contains(command)) << command;
    }

    Built<packs> answer(841);
    EXPECT_EQ(answer.decode("0000001a 00000001 0349 0002 00000000 0000000000000003 abcd"), 2u);
    EXPECT_EQ(answer.packet.head.sequence, 2);
    EXPECT_EQ(answer.encoded(), wire::hex(wire::unhex("00000018 00000001 0349 0002 00000000 0000000000000003")));
}

TEST(Packet, IsLengthHeadAndBody)
{
    const std::string head = "00000001 026e 0002 00000000 0102030405060708";
    Built<packc> request(622);
    request.packet.head.session_id = 1;
    request.packet.head.sequence = 2;
    request.packet.head.guid = 0x0102030405060708;
    request.packet.GetZQCMD_CSC_PET_CALLCS()->pet_id = 9;
    EXPECT_EQ(request.encoded(), wire::hex(wire::unhex("0000001c" + head + "00000009")));
    for (unsigned int room : { 0, 23, 27 })
        EXPECT_THROW(request.encoded(room), EncodeError) << room;

    Built<packs> reply(622);
    EXPECT_EQ(reply.decode("00000020" + head + "00000005 01 61 abcd"), 2u) << "a newer server may say more";
    EXPECT_EQ(reply.packet.GetZQCMD_CSC_PET_CALLSC()->result, 5u);
    EXPECT_EQ(reply.packet.GetZQCMD_CSC_PET_INFOSC(), nullptr);
    EXPECT_THROW(reply.decode("00000018 00000001 026e 0002"), DecodeError);
    EXPECT_THROW(reply.decode("00000018" + head), DecodeError);
}

// The function that creates this request doesn't set its only byte. It must still be sent as 0.
TEST(Packet, SendsNothingOfOldMemory)
{
    EXPECT_EQ(Built<packc>(720).encoded(),
        wire::hex(wire::unhex("00000019 00000000 02d0 0000 00000000 0000000000000000 00")));
    EXPECT_FALSE(packc().Init(720, nullptr));
}
