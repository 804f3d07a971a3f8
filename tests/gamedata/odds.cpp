// Compares the chances that the game shows before a payment with those that the development server uses.
#include "standin/odds.h"
#include "tests/gamedata/tables.h"
#include "tests/paths.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <numeric>

using namespace gamedata;
using namespace standin;

namespace {

// Gives a name, a blank and the odds, so "Rare" and 60 become "Rare 60%". The tests below search
// for whole texts of this form, so the name and its number must stand side by side.
std::string percent(const std::string& what, int odds)
{
    return what + " " + std::to_string(odds) + "%";
}

// Returns a text like "Rare 60%, epic 32%, legend 8%".
std::string oddsOf(Lottery lottery)
{
    std::string told;
    // The counter moves on inside the condition's initializer, so a class with odds of 0 still
    // uses up its index. Were it raised only for the classes that are told, the next name would
    // get the wrong odds.
    for (int quality = 0; auto* name : { "common", "fine", "rare", "epic", "legend" })
        if (int odds = kOddsOfClasses[lottery][quality++]; odds > 0)
            told += (told.empty() ? "" : ", ") + percent(name, odds);
    // Capitalizes whichever class comes first after those with odds of 0 are left out.
    told[0] = char(std::toupper(told[0]));
    return told;
}

std::string onOneLine(std::string text)
{
    // Looks for a backslash followed by an "n", two characters as they are written in the file,
    // not for a real line break. A phrase that the screen breaks over two lines can then be found
    // as one.
    for (size_t at; (at = text.find("\\n")) != text.npos;)
        text.replace(at, 2, " ");
    return text;
}

}

TEST(GameData, ScreensTellTheOdds)
{
    const auto store = onOneLine(content("publish/Common/UI/chouka_bg.ccbi"));
    for (auto& [lantern, lottery] : { std::pair { "Paper Lantern", kTicketLottery }, { "Silk Lantern", kRareLottery },
             { "Grand Lantern", kEpicLottery } }) {
        const auto told = oddsOf(lottery);
        const auto title = store.find(lantern), odds = store.find(told);
        ASSERT_NE(odds, store.npos) << told;
        // The odds must stand after their own title and before the next "Lantern". After the last
        // title the search gives npos, the greatest value, so the check holds there too. A missing
        // title is npos as well and fails the first comparison.
        EXPECT_TRUE(title < odds && store.find("Lantern", title + strlen(lantern)) > odds) << lantern;
    }

    std::string guests;
    // Joins the texts before searching, so it doesn't matter which of them tells the odds.
    for (auto& text : values("global.globals[id=14].strvalue"))
        guests += text.text;
    EXPECT_NE(guests.find(oddsOf(kGodLottery)), guests.npos) << guests;

    const auto appraiser = onOneLine(content("publish/ui/youli/tip_jtjb.ccbi"));
    // Starts at 100 and loses the odds of each named find. Finds of 5, 10, 15 and 20 would leave
    // 50 for the everyday things.
    int everydayThings = 100;
    for (size_t find = 0; auto* row : { "general.generals[id=103].name", "item_new.items[id=4430013].name",
                              "Skill_General.skillinfolist[id=254].name", "general_admire.gifts[id=12].name" }) {
        const auto name = values(row).at(0).text + (find == 0 ? " Souls" : "");
        EXPECT_NE(appraiser.find(percent(name, kOddsOfFinds[find])), appraiser.npos) << name;
        // The index may move only here, after the name and its odds have been used together.
        everydayThings -= kOddsOfFinds[find++];
    }
    EXPECT_NE(appraiser.find(percent("everyday things", everydayThings)), appraiser.npos);

    std::string robberies;
    // Odds of 70 and 30 would give "Player 70%,Odds 30%": the text is still empty at the first
    // number only.
    for (int odds : kOddsOfRobbery)
        robberies += percent(robberies.empty() ? "Player" : ",Odds", odds);
    EXPECT_NE(content(sourcePath("bundle/pictures/outings.txt")).find(robberies), std::string::npos) << robberies;

    const auto training = content("publish/Common/UI/huoban_peiyang_first.ccbi");
    for (auto [least, most] : kTrainingChanges)
        EXPECT_NE(training.find("changes by " + std::to_string(least) + " to " + std::to_string(most)), training.npos);

    const auto fates = content("publish/Common/UI/fuyuan_layer.ccbi");
    for (auto& quality : values("general.generaladditionfates.quality")) {
        // With a quality of 2 and 3 extra stars this would be "★2–5".
        const auto stars = "★" + quality.text + "–" + std::to_string(std::stoi(quality.text) + kExtraStars);
        EXPECT_NE(fates.find(stars), fates.npos) << stars;
    }

    // The spelling fits 4 signs, which give "Three in four bring a prize". The array has words for
    // 0 to 5, so kSigns must lie between 1 and 5.
    const char* numbers[] = { "None", "One", "Two", "Three", "four", "five" };
    const auto prizes = std::string(numbers[kSigns - 1]) + " in " + numbers[kSigns] + " bring a prize";
    EXPECT_NE(content("publish/ui/youli/yaoqian.ccbi").find(prizes), std::string::npos) << prizes;
}

TEST(GameData, OddsAddUpToAHundred)
{
    for (auto& odds : kOddsOfClasses)
        EXPECT_EQ(std::accumulate(std::begin(odds), std::end(odds), 0), 100);
    // Because the sum is 100, what the test above has left for everyday things equals the odds of
    // the entries after the first four.
    EXPECT_EQ(std::accumulate(std::begin(kOddsOfFinds), std::end(kOddsOfFinds), 0), 100);
}
