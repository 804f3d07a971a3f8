/*
 * Feeds server messages to the managers of generals, souls and notices and checks the records,
 * saved files, views and image paths that come of them. The tests built on GeneralsTest serve a
 * message and then read the managers. Those that need rows in the table of generals add them first
 * and log in again, because a row counts only after logIn has loaded it.
 */
#include "Framework/ViewIds.h"
#include "Model/lostgeneral.pb.h"
#include "ModelManager/generals/GeneralRequests.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/Power.h"
#include "ModelManager/things/ContentKinds.h"
#include "ModelManager/VersionManager.h"
#include "network/protocol/GeneralGrowthMessages.h"
#include "tests/generals/table.h"

#include <cmath>

using namespace CProto;

namespace {

// Copies a list into a vector, so that it can be compared with one whatever its element type. The
// braces hold two iterators, which aren't ints, so they pick the range constructor and not a list
// of two values.
std::vector<int> numbers(const auto& list)
{
    return { list.begin(), list.end() };
}

// Keeps the stored order, so a test can see where a record was moved and not only that it exists.
std::vector<int> keysOf(const auto& records)
{
    std::vector<int> keys;
    for (auto& record : records)
        keys.push_back(int(record.containerindex()));
    return keys;
}

// Reads back a file that the managers wrote. A read result other than 0 gives nullopt, so a test
// can also check that no file has been written.
template <class Message>
std::optional<Message> saved(const char* file)
{
    Message message;
    bool read = ModelParseUtil::read_message_from_path(message, ModelParseUtil::get_cache_filePath(file), false) == 0;
    return read ? std::optional(message) : std::nullopt;
}

// Each term loses its fraction before it is added, so several small remainders never make up a
// point. Sums beyond the range of int stop at INT_MAX or INT_MIN instead of wrapping round, and
// NAN, which has no int value, becomes 0.
TEST(Power, DropsFractionsAfterEveryTermAndStaysAnInt)
{
    EXPECT_EQ(weightedPower(std::array { 8, 10, 20, 6, 5, 1000 }), 39);
    EXPECT_EQ(weightedPower(std::array { 7, 0, 0, 3 }), 1);
    EXPECT_EQ(weightedPower(std::array { 0, INT_MAX, INT_MAX }), INT_MAX);
    EXPECT_EQ(weightedPower(std::array { 0, INT_MIN, INT_MIN }), INT_MIN);
    EXPECT_EQ(clampToInt(NAN), 0);
}

TEST_F(GeneralsTest, AGeneralIsKeptAsTheServerDescribesIt)
{
    auto list = generalList({ { 5, 12, { 1, 2, 3 } } });
    list.version = -3;
    list.third_version = 9;
    auto& sent = list.generals[0];
    sent.base_attributes = { 7, 8 };
    sent.kungfu_attributes = { { 4, 40 } };
    sent.fixed_fates = { 0x05, 0x80 };
    sent.fate_additions.push_back({ "Friendship", "<S>Close</S>", 1 });
    sent.default_skill = { .id = 65, .level = 3, .next = { .desc_values = { 30, 31 } }, .current = { .exp = 20 } };
    serve(list);

    auto* own = generals->getGeneralDataByID(5);
    ASSERT_TRUE(own);
    EXPECT_EQ(own->level(), 12);
    EXPECT_EQ(numbers(own->attr_basic()), (std::vector { 1, 2, 3 }));
    EXPECT_EQ(numbers(own->base_attr_basic()), (std::vector { 7, 8 }));
    // The server sent one entry for three attributes. The list is filled up to the length of the
    // attributes, and the entries that weren't sent have a maximum of 0.
    ASSERT_EQ(own->kungfu_base_attrs_size(), 3) << "one for each attribute";
    EXPECT_EQ(own->kungfu_base_attrs(0).max_value(), 40);
    EXPECT_EQ(own->kungfu_base_attrs(2).max_value(), 0);
    // Every bit gets its own entry, lowest bit first, holding the bit's value within its byte.
    // 0x05 is 1 + 4 and fills entries 0 and 2; 0x80 fills the last bit of the second byte, entry
    // 15, with 128. Positions -1 and 16 lie outside the list and count as closed.
    EXPECT_EQ(numbers(own->fix_fate()), (std::vector { 1, 0, 4, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 128 }));
    for (int n : { -1, 0, 1, 15, 16 })
        EXPECT_EQ(generals->isFixFateOpen(5, n), n == 0 || n == 15) << n;
    EXPECT_EQ(own->fate_addition(0).desc(), "<S>Close</S>");
    EXPECT_EQ(own->default_skill().index(), -1);
    EXPECT_EQ(numbers(own->default_skill().upgrade_data().descvalue()), (std::vector { 30, 31 }));
    EXPECT_EQ(own->default_skill().current_data().exp(), 20);
    // The two versions go separate ways: third_version becomes the version of the souls, while
    // version is saved with the generals. The 7 in the file's name is the user id that logIn sets.
    EXPECT_EQ(VersionManager::Instance()->getVersion_dynamic(kSoulData), 9u);
    EXPECT_EQ(saved<general::datalist>("general_7.dat").value().version_dynamic(), -3);
    EXPECT_TRUE(notices->getNoticeByType(kNewGeneral));

    // Without this the notice of the first message would still be raised and the last check would
    // tell nothing.
    notices->clearNotice();
    serve(generalList({ { 5, 13 } }));
    own = generals->getGeneralDataByID(5);
    EXPECT_EQ(own->level(), 13);
    // A second message replaces the whole record of a known general. Lists that it leaves out
    // become empty instead of keeping their old entries.
    EXPECT_EQ(own->fix_fate_size() + own->fate_addition_size() + own->kungfu_base_attrs_size(), 0);
    EXPECT_FALSE(notices->getNoticeByType(kNewGeneral));
}

TEST_F(GeneralsTest, TheLastGeneralTakesTheLostOnesPlace)
{
    serve(generalList({ { 1 }, { 2 }, { 3 }, { 4 } }));
    EXPECT_FALSE(saved<lostgeneral::lostgenerallist>("lostgeneral_7.dat"));
    auto list = generalList({ { 3, 30 } });
    // General 1 is owned and gets lost, 3 is lost but listed in the same message, and 99 was never
    // owned. All three are saved as lost, but only the record of 1 goes away.
    list.lost = { { 1, 1 }, { 3, 3 }, { 99, 99 } };
    serve(list);
    // Record 4, the last one, moves into the place of 1, so finding a general by id has to follow
    // the move. The loop below checks this for each general that is left.
    EXPECT_EQ(keysOf(generals->getDynamicList().general_data()), (std::vector { 4, 2, 3 }));
    for (int id : { 2, 3, 4 })
        EXPECT_EQ(generals->getGeneralDataByID(id)->generalid(), id);
    EXPECT_FALSE(generals->getGeneralDataByID(1));
    EXPECT_TRUE(generals->isGeneralLost(1) && generals->isGeneralLost(99));
    EXPECT_FALSE(generals->isGeneralLost(3)) << "lost and listed is owned";
    EXPECT_EQ(saved<lostgeneral::lostgenerallist>("lostgeneral_7.dat").value().generals_size(), 3);

    // InitData empties the list of generals but keeps the lost ones; those go with ReleaseData.
    game->InitData();
    EXPECT_EQ(generals->getGeneralCount(), 0);
    EXPECT_TRUE(generals->isGeneralLost(1)) << "until the logout";
    game->ReleaseData();
    EXPECT_FALSE(generals->isGeneralLost(1));
}

TEST_F(GeneralsTest, EnoughSoulsOfAStrangerRaiseANotice)
{
    addRow(1), addRow(2);
    logIn();
    // None of the four raises the notice: 1 is already owned, 2 has 9 of the 10 souls that addRow
    // asks for, 3 has no row in the table, and 4 has neither a row nor enough souls.
    serve(generalList({ { 1 } }, { { 1, 50 }, { 2, 9 }, { 3, 50 }, { 4, 1 } }));
    EXPECT_FALSE(notices->getNoticeByType(kSummonGeneral));
    // A count of -1 removes the record of soul 1, and the last record, 4, takes its place. This
    // list ends at id 2, so 3 and 4 keep their counts.
    serve(generalList({}, { { 1, -1 }, { 2, 10 } }));
    EXPECT_TRUE(notices->getNoticeByType(kSummonGeneral));
    EXPECT_EQ(keysOf(generals->getDynamicList().soul_data()), (std::vector { 4, 2, 3 }))
        << "those beyond the list stay";
    EXPECT_EQ(generals->getSoulDataByIndex(4)->count(), 1);
    EXPECT_FALSE(generals->getSoulDataByIndex(1));
}

TEST_F(GeneralsTest, ASummonedGeneralIsShown)
{
    ViewRegistry::add(kSummonedView, TestView::create);
    DataPacketFactory::SendSoulOp(16);
    ZQCMD_CSC_SUMMON_GENERALSC reply;
    // The id is taken from the request that was really sent, so the reply fits it.
    reply.general_id = sent<ZQCMD_CSC_SUMMON_GENERALCS>().second.general_id;
    reply.message = "Welcome";
    // The two replies differ only in their result: 1 leaves the view closed, 0 opens it.
    reply.result = 1;
    serve(reply);
    EXPECT_FALSE(view(kSummonedView));
    reply.result = 0;
    serve(reply);
    EXPECT_TRUE(view(kSummonedView));
    EXPECT_EQ(generals->getGeneralJuhunID(), 16);
    EXPECT_EQ(generals->getGeneralJuhunMsg(), "Welcome");
}

TEST_F(GeneralsTest, IconsAndLinksOpenTheDetailAnew)
{
    ViewRegistry::add(kGeneralView, TestView::create);
    generals->showOthersGeneralDetailView({ .level = 9, .extraCount = 7 });
    EXPECT_EQ(generals->getGeneralDetailViewData().mode, kDetailOthers);
    // The seven that were passed in are cut to four.
    EXPECT_EQ(generals->getGeneralDetailViewData().extraCount, 4);
    // An icon of a soul opens the detail of the general, while a link to a soul opens that of the
    // soul. Both put the mode back from others to origin.
    openContent(kIconSoul, 3);
    EXPECT_EQ(generals->getGeneralDetailData().type, kDetailOfGeneral);
    openLinkedContent(kIconSoul, 4);
    EXPECT_EQ(generals->getGeneralDetailData().type, kDetailOfSoul);
    EXPECT_EQ(generals->getGeneralDetailData().general, 4);
    EXPECT_EQ(generals->getGeneralDetailViewData().mode, kDetailOrigin);
    game->ClosePopup();
    EXPECT_FALSE(view(kGeneralView)) << "there was only one";
}

TEST_F(GeneralsTest, APedestalGrowsWithClassAndPractice)
{
    // The quality picks the base name, and from quality 4 on practice adds a number that grows
    // with every second level: level 1 adds none, 2 and 3 add _2, and 4 adds _3. Qualities 0 and 6
    // have no pedestal here. A case's position is also its general's id.
    struct {
        int quality, practice;
        std::string name;
    } cases[] = { { 1, 9, "dizuo" }, { 3, 9, "dizuo_j" }, { 4, 1, "dizuo_z" }, { 4, 2, "dizuo_z_2" },
        { 5, 3, "dizuo_ji_2" }, { 4, 4, "dizuo_z_3" }, { 6, 0, "" }, { 0, 0, "" } };
    for (int id = 0; auto& one : cases)
        addRow(id++, one.quality).set_element(one.quality);
    logIn();
    for (int id = 0; auto& [quality, practice, name] : cases) {
        // The general must have its practice level before the path is asked for, so the id moves
        // on only in the next line.
        giveGenerals({ { .id = id, .practice = practice } });
        EXPECT_EQ(generals->getBottomFullPath(id++), name.empty() ? "" : "publish/Card/" + name + ".png");
    }
    EXPECT_EQ(generals->getBottomLieFullPath(5, 2), "publish/Card/dizuo_z_32.png");
    EXPECT_EQ(generals->getBottomIconFullPath(6), "publish/Card/dizuow3_h.png");
    EXPECT_EQ(generals->getBottomIconFullPath(7), "");
    EXPECT_EQ(generals->getModelFullPath(99), "");
    // An unknown id and -2 share one face, while -1 has a face of its own.
    EXPECT_EQ(generals->getFaceFullPath(99), generals->getFaceFullPath(-2));
    EXPECT_NE(generals->getFaceFullPath(-1), generals->getFaceFullPath(-2));
}

}
