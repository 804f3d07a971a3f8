/*
 * Checks how tables are loaded and how messages are saved, using real files in a temporary device.
 * A table is looked for among the downloads first and then in the bundle, and the tests swap
 * either source to see which one was used. Loading returns 0 even when the bundle had to step in,
 * so the number of rows or the version has to show where a table came from. The last tests cover
 * the wire format and the replacement of saved files.
 */
#include "ModelManager/ModelParseUtil.h"

#include "engine/base/log.h"
#include "Model/equip.pb.h"
#include "Model/generalTravel.pb.h"
#include "Model/global.pb.h"
#include "Model/guide.pb.h"
#include "Model/skill.pb.h"
#include "Model/title.pb.h"
#include "Model/treasuerBox.pb.h"
#include "Model/user.pb.h"
#include "Model/userdynamic.pb.h"
#include "tests/managers/device.h"

#include <csignal>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/resource.h>

using namespace ModelParseUtil;

namespace {

// Version 7 marks these tables as made by the test, so a check can tell them from the bundle's.
std::string globals(int records)
{
    global::globallist list;
    list.set_version(7);
    for (int i = 0; i < records; ++i)
        list.add_globals()->add_strvalue(std::to_string(i));
    return list.SerializeAsString();
}

// Parses partially, so that short samples may leave out required fields.
template <class Message>
Message read(const std::string& bytes)
{
    Message message;
    message.ParsePartialFromString(bytes);
    return message;
}

class TablesTest : public testing::Test, protected Device { };

TEST_F(TablesTest, ADownloadedTableComesBeforeTheBundles)
{
    global::globallist table;
    EXPECT_EQ(loadTable(table), 0);
    // More than 20 rows in the bundle's table means that 3 or 4 rows can only come from a
    // download.
    int bundled = table.globals_size();
    EXPECT_GT(bundled, 20);

    download("global.proto.dat", pack(globals(3)));
    EXPECT_EQ(loadTable(table), 0);
    EXPECT_EQ(table.globals_size(), 3);
    download("global.proto.dat", pack(globals(4), kZlib));
    EXPECT_EQ(loadTable(table), 0);
    EXPECT_EQ(table.globals_size(), 4);
}

TEST_F(TablesTest, DamageGivesAnEmptyTable)
{
    auto good = pack(globals(500));
    auto flipped = good;
    flipped[good.size() / 2] ^= 0x55;
    // A well-formed message: version 1, then an unknown field whose length 80 80 80 08 means 8 <<
    // 21 bytes, which is 16 MB. It packs to very little, so only its unpacked size can be the
    // reason to refuse it.
    auto endless = "\x08\x01\x7a\x80\x80\x80\x08" + std::string(16 << 20, ' ');
    // Removes the bundle's table, which would otherwise replace a damaged one.
    useBundle(downloads.parent_path().string());
    // The last case is packed correctly, but its second row promises 0x40 = 64 bytes and only one
    // follows.
    std::pair<const char*, std::string> cases[] = { { "empty", "" }, { "cut short", good.substr(0, good.size() - 9) },
        { "changed", flipped }, { "not packed", globals(3) }, { "far too large", pack(endless) },
        { "the second row breaks off", pack("\x08\x01\x12\x02\x08\x05\x12\x40\x08") } };
    for (auto& [name, content] : cases) {
        title::titlelist table;
        table.add_titles(); // a row from an earlier load, which must be removed
        download("title_new.proto.dat", content);
        engine::clearRecentLog();
        EXPECT_EQ(loadTable(table), -1) << name;
        EXPECT_EQ(table.titles_size(), 0) << name;
        EXPECT_EQ(engine::recentLog().size(), 1u) << name;
    }
    // The damaged download from the last case is still there, and now the bundle's folder doesn't
    // exist either.
    useBundle("/nowhere");
    title::titlelist missing;
    engine::clearRecentLog();
    EXPECT_EQ(loadTable(missing), -1);
    EXPECT_FALSE(engine::recentLog().empty());
}

TEST_F(TablesTest, TheBundleStandsInForADamagedDownload)
{
    skill::skilllist bundled, table;
    ASSERT_EQ(loadTable(bundled), 0);
    auto good = pack("\x08\x01\x12\x02\x08\x0e"); // the bytes mean: version: 1 skillinfolist { id: 7 }
    auto withoutVersion = pack("\x12\x02\x08\x0e");
    // An empty file, one cut short, and one that is intact but has no version. Each must give way
    // to the bundle's table.
    for (auto& damaged : { std::string(), good.substr(0, good.size() - 3), withoutVersion }) {
        download("Skill_General.proto.dat", damaged);
        EXPECT_EQ(loadTable(table), 0);
        EXPECT_EQ(table.skillinfolist_size(), bundled.skillinfolist_size());
    }
    // The same file undamaged is accepted, so it was the damage that caused the fallback above.
    download("Skill_General.proto.dat", good);
    EXPECT_EQ(loadTable(table), 0);
    EXPECT_EQ(table.skillinfolist_size(), 1);

    global::globallist values;
    auto whole = globals(500);
    // Cut before packing, so it unpacks without error and the damage only shows in the last
    // record.
    download("global.proto.dat", pack(whole.substr(0, whole.size() - 2)));
    EXPECT_EQ(loadTable(values), 0);
    // The version comes before the damage in the file. Finding 7 here would mean that part of the
    // download was left in the table.
    EXPECT_NE(values.version(), 7u);
    useBundle("/nowhere");
    EXPECT_EQ(loadTable(values), -1);
    // 499 complete records come before the damage, and none of them may remain.
    EXPECT_EQ(values.globals_size(), 0) << "no price comes from a damaged file";
}

TEST_F(TablesTest, DownloadedTablesShareTheirRoom)
{
    // A table of version 1 without rows, made large by 9 MB in an unknown field.
    const auto large = pack("\x08\x01\x7a\x80\x80\xc0\x04" + std::string(9 << 20, ' '));
    title::titlelist titles;
    global::globallist values;
    for (auto* name : { "title_new.proto.dat", "global.proto.dat" })
        download(name, large);
    EXPECT_EQ(loadTable(titles), 0);
    EXPECT_EQ(titles.titles_size(), 0);
    // One table of 9 MB is accepted, but a second would bring the total to 18 MB, so the bundle's
    // table is used instead.
    EXPECT_EQ(loadTable(values), 0);
    EXPECT_GT(values.globals_size(), 20) << "the bundle's";
    std::filesystem::remove(downloads / "title_new.proto.dat");
    // The file was removed behind the engine's back, so the remembered paths must be dropped too.
    engine::Files::clearPathCache();
    // Must come before the other table: loading the bundle's titles gives up the 9 MB that the
    // download held.
    EXPECT_EQ(loadTable(titles), 0);
    EXPECT_EQ(loadTable(values), 0);
    EXPECT_EQ(values.globals_size(), 0);
}

TEST_F(TablesTest, SomeTablesNeedNotBePacked)
{
    const std::string oneRow = "\x12\x02\x08\x07"; // a table with one row, whose id is 7
    equip::equiplist either;
    download("equip_new.proto.dat", oneRow);
    EXPECT_EQ(loadTable(either), 0);
    // A plain download is refused while loading still succeeds, so only the number of rows shows
    // that the bundle stepped in.
    EXPECT_GT(either.equips_size(), 1) << "only the bundle's may be plain";
    // With this folder as the bundle, the same row is accepted both plain and packed. It has no
    // version, which this table doesn't need.
    useBundle(downloads.parent_path().string());
    for (auto& file : { oneRow, pack(oneRow) }) {
        download("equip_new.proto.dat", file);
        EXPECT_EQ(loadTable(either), 0);
        EXPECT_EQ(either.equips_size(), 1);
    }
    useBundle(bundlePath());
    // This table has the opposite rule: a plain download is accepted and a packed one is refused.
    generalTravel::generalTravellist plainOnly;
    download("travelPlace.proto.dat", oneRow);
    EXPECT_EQ(loadTable(plainOnly), 0);
    EXPECT_EQ(plainOnly.generaltravelplace_size(), 1);
    download("travelPlace.proto.dat", pack(oneRow));
    EXPECT_EQ(loadTable(plainOnly), 0);
    EXPECT_GT(plainOnly.generaltravelplace_size(), 1) << "the bundle's";
}

TEST_F(TablesTest, WhatWasReadBeforeTheDamageCountsInSomeTables)
{
    // Without a bundle, nothing replaces what was read from the damaged file.
    useBundle("/nowhere");
    guide::guidelist guides; // has a row, but no version
    guides.add_guideinfos()->set_guide_id(18);
    download("guide.proto.dat", guides);
    guide::guidelist table;
    // For this table, -1 doesn't mean empty: the rows that were read stay.
    EXPECT_EQ(loadTable(table), -1);
    EXPECT_EQ(table.guideinfos_size(), 1);
    download("guide.proto.dat", pack("\x08\x01\x12\x02\x08\x05\x12\x40\x08")); // the second row is incomplete
    EXPECT_EQ(loadTable(table), -1);
    // At least one, because the incomplete second row may or may not be counted.
    ASSERT_GE(table.guideinfos_size(), 1);
    EXPECT_EQ(table.guideinfos(0).guide_id(), 5);

    user_zqcard::userinfo wards;
    // With the version set, the missing id is the only fault. This table is emptied instead of
    // keeping what was read.
    wards.set_version(1);
    wards.add_enchantments()->set_name("without an id");
    download("userinfo.proto.dat", wards);
    user_zqcard::userinfo wholeOnly;
    EXPECT_EQ(loadTable(wholeOnly), -1);
    EXPECT_EQ(wholeOnly.enchantments_size(), 0);
}

// The bytes are in the format that the server's tools write.
TEST_F(TablesTest, SchemasReadWhatIsWrittenInTheirFormat)
{
    using namespace std::string_literals;
    // A negative number is extended to 64 bits, which takes ten bytes. With the tag 0x58 the row
    // has 11 bytes, hence the length 0x0b.
    const auto minusOne = "\xff\xff\xff\xff\xff\xff\xff\xff\xff\x01"s;
    auto titles = read<title::titlelist>("\x12\x0b\x58"s + minusOne); // the bytes mean: titles { rewardtype1: -1 }
    ASSERT_EQ(titles.titles_size(), 1);
    EXPECT_EQ(titles.titles(0).rewardtype1(), -1);
    // The fields are zigzag-encoded.
    auto boxes = read<treasuerBox::treasureboxlist>("\x08\x01\x1a\x06\x08\x04\x20\x01\x28\x05"s);
    ASSERT_EQ(boxes.box_reviews_size(), 1);
    // Zigzag puts the sign in the lowest bit: 4 becomes 2, 1 becomes -1 and 5 becomes -3.
    EXPECT_EQ(boxes.box_reviews(0).id(), 2);
    EXPECT_EQ(boxes.box_reviews(0).silver(), -1);
    EXPECT_EQ(boxes.box_reviews(0).gold(), -3);
    // The bytes contain intvalue both singly and packed, and an unknown field in between.
    auto list = read<global::globallist>("\x12\x0b\x10\x05\x10\x06\x7a\x01x\x12\x02\x07\x08"s);
    ASSERT_EQ(list.globals_size(), 1);
    // Both forms add to the same list in the order in which they were written.
    EXPECT_EQ(std::vector<int>(list.globals(0).intvalue().begin(), list.globals(0).intvalue().end()),
        (std::vector { 5, 6, 7, 8 }));
}

TEST_F(TablesTest, ACrashWhileSavingKeepsTheOldFile)
{
    auto path = get_file_write_path_root("userinfo.dat");
    user_zqcard::usersetting old, next, found;
    old.set_guid(42);
    ASSERT_EQ(save_message_to_path(old, path), 0);
    next.set_guid(43);
    next.set_sign(std::string(100'000, 'x'));
    // Runs in the child process of EXPECT_EXIT, so the limit, which can't be raised again, doesn't
    // affect the later saves.
    auto saveOnFullDevice = [&] {
        rlimit limit { 50'000, 50'000 }; // the system kills the process if it writes more to a file
        setrlimit(RLIMIT_FSIZE, &limit);
        save_message_to_path(next, path);
    };
    // The signal proves that the save was interrupted while writing: the message has over 100,000
    // bytes and the limit is 50,000.
    EXPECT_EXIT(saveOnFullDevice(), testing::KilledBySignal(SIGXFSZ), "");
    EXPECT_EQ(read_message_from_path(found, path, false), 0);
    EXPECT_EQ(found.guid(), 42u);

    // Whatever the killed attempt left behind must not prevent the next save.
    EXPECT_EQ(save_message_to_path(next, path), 0);
    EXPECT_EQ(read_message_from_path(found, path, false), 0);
    EXPECT_EQ(found.guid(), 43u);
    // Saving doesn't create a missing folder. It fails.
    EXPECT_EQ(save_message_to_path(next, get_file_write_path_root("missing/userinfo.dat")), -1);
}

TEST_F(TablesTest, OnlyWhatHasChangedIsWritten)
{
    namespace fs = std::filesystem;
    const auto path = get_file_write_path_root("userinfo.dat"), before = get_file_write_path_root("before");
    user_zqcard::usersetting setting;
    for (uint64_t guid : { 1, 2 }) {
        setting.set_guid(guid);
        EXPECT_EQ(save_message_to_path(setting, path), 0);
        // A changed message must arrive as a new file, not be written into the old one. In the
        // first round there is no link to compare with yet.
        EXPECT_FALSE(fs::exists(before) && fs::equivalent(path, before));
        fs::remove(before);
        // The link keeps the current file in existence, so a replacement can't be mistaken for it.
        fs::create_hard_link(path, before);
        // Nothing has changed since the last save, so the path must still lead to the very same
        // file.
        EXPECT_EQ(save_message_to_path(setting, path), 0);
        EXPECT_TRUE(fs::equivalent(path, before));
    }
}

}
