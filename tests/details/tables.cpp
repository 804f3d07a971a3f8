// Opens the detail screens of everything in the tables, and checks that the texts fit.

#include "engine/text/font.h"
#include "engine/text/label.h"
#include "GameUI/General/GeneralDetail.h"
#include "Model/equip.pb.h"
#include "Model/item.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/things/ContentKinds.h"
#include "tests/details/details.h"

using namespace engine;

namespace {

class TablesTest : public DetailTest {
protected:
    template <class Table>
    static Table read()
    {
        Table table;
        ModelParseUtil::loadTable(table);
        return table;
    }

    // Opens each row by kind and id, checks which screen comes up and lets look examine it. The
    // first wrong screen ends the loop, and the trace names the row.
    void openEach(
        const auto& rows, _eIconTypeIndex kind, unsigned view, const std::function<void()>& look = [] {})
    {
        // An empty table would otherwise pass without opening anything.
        ASSERT_FALSE(rows.empty());
        for (auto& row : rows) {
            SCOPED_TRACE(row.name());
            openContent(kind, int(row.id()));
            ASSERT_EQ(game->TopView()->viewID(), view);
            look();
            // Closed before the next row, so that the top view is the one just opened.
            game->ClosePopups();
            step();
        }
    }

    static void expectRichTextFits(const char* name)
    {
        auto* holder = shown(name);
        ASSERT_TRUE(holder && holder->getFirstChild());
        EXPECT_NE(textOf(name), "");
        EXPECT_LE(holder->getFirstChild()->getContentSize().height, holder->getContentSize().height);
    }

    static void expectLabelFits(const char* name)
    {
        auto* label = as<Label>(shown(name));
        ASSERT_TRUE(label);
        auto box = label->getDimensions();
        // Wraps the text again at the label's width with its own font, since the label's box has a
        // fixed size and wouldn't show an overflow. Three lines of height 20, for example, need a
        // box of at least 60.
        auto lines = Fonts::wrap(label->getString(), label->getFontName(), label->getFontSize(), box.width);
        EXPECT_LE(float(lines.size()) * Fonts::lineHeight(label->getFontName(), label->getFontSize()), box.height);
        // A remaining "%d" means that a value wasn't filled in.
        EXPECT_EQ(label->getString().find("%d"), std::string::npos);
    }
};

}

TEST_F(TablesTest, EveryGeneralOpensWithHisStory)
{
    openEach(generals().getStaticList().generals(), kIconGeneral, kGeneralView, [this] {
        // The story is on a tab of its own, which has to be selected before its text can be
        // measured.
        as<GeneralDetail>(game->TopView())->setTag(kDetailIntroduction);
        expectRichTextFits("content");
    });
}

TEST_F(TablesTest, EveryThingOpensWithAllOfItsDescription)
{
    // The table is a temporary that lives until openEach() has returned, so its rows stay valid
    // throughout the loop.
    openEach(read<item::itemlist>().items(), kIconItem, kItemView, [] { expectRichTextFits("descNode"); });
    openEach(read<equip::equiplist>().equips(), kIconEquipment, kEquipmentView, [] { expectRichTextFits("descNode"); });
}

TEST_F(TablesTest, EverySkillAndPetOpens)
{
    auto fits = [] { expectLabelFits("skilldes"); };
    // Kept in a local because three of the calls below use it.
    auto pets = read<pet::petlist>();
    openEach(read<skill::skilllist>().skillinfolist(), kIconSkill, kSkillDetailView, fits);
    openEach(pets.petskillinfo(), kIconPetSkill, kSkillDetailView, fits);
    openEach(pets.petbaseinfo(), kIconPet, kPetDetailView);
    // A pet's soul opens the same screen as the pet, under the same id.
    openEach(pets.petbaseinfo(), kIconPetSoul, kPetDetailView);
}
