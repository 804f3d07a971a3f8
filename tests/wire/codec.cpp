#include "bytes.h"
#include "network/protocol/SharedRecords.h"
#include "network/protocol/TestMessages.h"

using namespace CProto;
using wire::encoded;
using wire::hex;
using wire::unhex;

namespace {

// Returns the number of bytes left over, or -1 for a DecodeError.
int left(std::string_view bytes, auto& record)
{
    try {
        return static_cast<int>(wire::decodeFrom(unhex(bytes), record));
    } catch (const DecodeError&) {
        return -1;
    }
}

template <class Record>
int left(std::string_view bytes)
{
    Record record;
    return left(bytes, record);
}

// Returns the size of the smallest buffer into which the record can be encoded.
unsigned int roomFor(auto& record)
{
    for (unsigned int size = 0;; ++size) {
        wire::Bytes buffer(size);
        unsigned int length = size;
        try {
            encode(record, buffer.data(), length);
            return size;
        } catch (const EncodeError&) {
        }
    }
}

struct Partition {
    using Length = uint32_t;
    uint16_t id = 0;
    Text<4, uint16_t> name;
    uint8_t state = 0;

    void fields(auto& c) { c(id, name, state); }
};

}

TEST(ProtoString, PrefixWidensAtItsBounds)
{
    for (auto [length, prefix] :
        { std::pair { 0, "00" }, { 127, "7f" }, { 128, "8080" }, { 16383, "bfff" }, { 16384, "c0004000" } }) {
        proto_string<> text = std::string(length, 'x'), back;
        const std::string bytes = hex(encoded(text));
        EXPECT_EQ(bytes.substr(0, strlen(prefix)), prefix) << length;
        EXPECT_EQ(left(bytes, back), 0);
        EXPECT_EQ(back, text);
    }
}

TEST(ProtoString, RefusesWhatIsNotThere)
{
    for (const char* bytes : { "", "e0 0000 00", "ff", "80", "c0 00 00", "02 61", "8002 61" })
        EXPECT_EQ(left<proto_string<>>(bytes), -1) << bytes;
    EXPECT_EQ(left<proto_string<>>("c0000001 61 62"), 1) << "a wider prefix than needed is fine";
}

TEST(Codec, CountsAreCheckedBeforeTheyAreBelieved)
{
    const auto refused = [](auto list, std::string_view bytes) {
        EXPECT_EQ(left(bytes, list), -1) << bytes;
        EXPECT_EQ(list.size(), 0) << bytes;
    };
    refused(Text<4, uint16_t>("old"), "0005 6162636465");
    refused(Text<4, uint16_t>("old"), "0004 616263");
    refused(Array<uint32_t, 10> { 1 }, "02 00000001 000000");
    refused(Array<DropItem, 2> { {} }, "03 0007000003e901 0007000003e901 0007000003e901");
    refused(List<uint32_t, uint16_t> { 1 }, "ffff 00000001");
    refused(List<char, uint32_t>("old"), "ffffffff 61");
    refused(List<DropItem, uint16_t> { {} }, "ffff 0007000003e901");
}

TEST(Codec, RefusesToSendWhatACountCannotState)
{
    List<uint8_t> list;
    list.setsize(256);
    EXPECT_THROW(encoded(list), EncodeError);
    stTestStruct test;
    test.ints.setsize(62); // makes the struct 255 bytes long, the most that its one-byte length can state
    EXPECT_EQ(encoded(test).size(), 255u);
    test.shorts = { 1 };
    EXPECT_THROW(encoded(test), EncodeError);
}

// To encode a text or an array of numbers, the buffer must have room for the maximum length of that text or array. To
// encode anything else, room for the actual contents is enough.
TEST(Codec, AsksForRoomAsPeersExpect)
{
    const auto expect = [](unsigned int room, auto record) { EXPECT_EQ(roomFor(record), room); };
    expect(66, Text<64, uint16_t>());
    expect(41, Array<uint32_t, 10>());
    expect(1, Array<DropItem, 10>());
    expect(36, ScoreRankItem());
    expect(26, stTestStruct());
    expect(4, List<char, uint16_t>("hi"));
}

TEST(Codec, LengthOfARecordDecidesWhereToGoOn)
{
    const struct {
        const char* bytes;
        int left, id, state;
        const char* name;
    } cases[] = {
        { "0000000b 0007 0002 6162 05 ff", 1, 7, 5, "ab" },
        { "0000000e 0007 0002 6162 05 aabbcc ff", 1, 7, 5, "ab" }, // a newer version has added fields at the end
        { "0000000a 0007 0002 6162 05 ff", -1, 7, 5, "ab" }, // the record's fields are longer than its length says
        { "0000000c 0007 0002 6162 05", -1, 7, 5, "ab" }, // the record's length is longer than the rest of the message
        // An invalid name ends this record, but not the whole message.
        { "0000000e 0007 0005 6162636465 05 ff", 1, 7, 9, "" },
        { "000007", 3, 8, 9, "old" }, // there isn't even a complete length, so nothing is read
    };
    for (const auto& test : cases) {
        Partition partition { 8, "old", 9 };
        EXPECT_EQ(left(test.bytes, partition), test.left) << test.bytes;
        EXPECT_EQ(partition.id, test.id) << test.bytes;
        EXPECT_EQ(partition.state, test.state) << test.bytes;
        EXPECT_EQ(std::string_view(partition.name), test.name) << test.bytes;
    }
}

// A list may announce more records than the message contains. The missing records aren't added.
TEST(Codec, RecordsWithLengthMayEndEarly)
{
    List<Partition, uint16_t> list;
    EXPECT_EQ(left("ffff 00000009 0007 0000 05", list), 0);
    EXPECT_EQ(list.size(), 1);
}

TEST(ProtoVector, GrowsAndCopiesItself)
{
    proto_vector<proto_string<>> list;
    for (int i = 0; i < 8; ++i)
        list.push_back(std::string(40, static_cast<char>('a' + i)));
    list.push_back(list[0]); // the list is full, so it must grow, which frees the array that contains the argument
    EXPECT_EQ(list[8], list[0]);
    list = *&list;
    EXPECT_EQ(list.size(), 9);
    list.resize(3);
    EXPECT_EQ(list.size(), 3);
    list.clear();
    list.setsize(2);
    EXPECT_EQ(list[1], std::string(40, 'b')) << "slots keep what they held";
}
