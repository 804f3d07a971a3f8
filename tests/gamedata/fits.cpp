// Checks that the game's tables fit together. The packer has already checked that all ids in them exist.
#include "tests/gamedata/tables.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <functional>
#include <gtest/gtest.h>
#include <set>

using namespace gamedata;

namespace {

// Order and repetitions are lost, so this only suits questions of whether a number occurs. A path
// that matches nothing gives an empty set.
std::set<long long> keys(const std::string& path)
{
    std::set<long long> all;
    for (auto& value : values(path))
        all.insert(value.number());
    return all;
}

}

TEST(GameData, EveryTableIsPackedAsItsWritten)
{
    for (auto& file : tables) {
        // The check for null has to stop the test, because the next lines use the pointer.
        auto* written = table(file.name);
        ASSERT_TRUE(written) << file.name;
        EXPECT_EQ(written->GetTypeName(), file.message);
        auto path = "proto_a_q/" + file.name + ".proto.dat";
        // Compares byte for byte, after inflating the files that are marked as packed. The
        // comparison stands inside EXPECT_TRUE so that a failure prints the table's name and not
        // two long runs of binary data.
        EXPECT_TRUE((file.packed ? inflated(path) : content(path)) == written->SerializeAsString()) << file.name;
    }
}

TEST(GameData, TheBundleBringsTheTermsOfWhatComesFromOthers)
{
    EXPECT_NE(content("licences.txt"), "");
}

TEST(GameData, WhatTheProgramNamesIsThere)
{
    // Each path is paired with ids that must be among its values. A filter in the path counts too:
    // an activity that has the right id but another activityType is reported as missing.
    struct {
        std::string to;
        std::vector<long long> ids;
    } const fixed[] {
        { "general.generals.id", { 10, 84, 85, 95, 103, 121, 125 } },
        { "battle.battlenpcs.id", { 10001, 10002, 10003, 10004, 10005, 10006, 10007, 10008, 10009, 10010 } },
        { "stage.stages.id", { 89 } },
        { "pet_all_info.petBaseInfo.id", { 2, 3 } },
        { "Skill_General.skillinfolist.id",
            { 16, 20, 28, 34, 51, 65, 67, 86, 108, 125, 129, 130, 721, 730, 731, 901, 902, 903, 904, 905, 906, 907, 908,
                909, 910, 991, 992, 993, 994, 995, 996, 997 } },
        { "Skill_General.impactinfolist.id", { 0, 5, 11, 22, 40, 47, 52, 97 } },
        { "item_new.items.id",
            { 4415001, 4415002, 4440002, 4443001, 4443002, 4445001, 4445002, 4445003, 4445005, 4446001, 4446003,
                4449001, 4449002 } },
        { "activity.activities[activityType=1].id", { 0, 1, 2, 4, 5, 28, 36, 37 } },
        { "vip.vip_addition_list.vip_add_id", { 10, 11, 16, 18, 19, 20 } },
        { "league_all_info.buildingInfos.id", { 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11 } },
        { "reward.rewarditemlist.awardlist_id", { 309 } },
    };
    for (auto& [to, ids] : fixed)
        for (auto id : ids)
            EXPECT_TRUE(keys(to).contains(id)) << id << " in " << to;
    // The client has a built-in battle for new accounts (Battle/FirstBattle.cpp). Its fighters stand at these
    // positions.
    for (auto& [map, places] : { std::pair { "8", "10 1 7 3 14 " }, { "5", "0 6 12 8 4 " }, { "6", "0 11 2 13 4 " } }) {
        // Joins the positions in the order of the table, with a space after each, which is why the
        // expected texts end with a space. The same positions in another order fail.
        std::string found;
        for (auto& place : values("battle.battlemaps[id=" + std::string(map) + "].battlepos.index"))
            found += place.text + " ";
        EXPECT_EQ(found, places) << map;
    }
}

TEST(GameData, RowsThatAreFoundByPositionStandAtTheirId)
{
    for (auto* path : { "global.globals.id", "general.souls.id", "general.generalfixfates.id",
             "scenarioInfo.scenarioinfos.id", "activity.hdxInfos.hdx_id", "YunYouStage.info.stage_id" }) {
        // Counts from 0 for each table. With the ids 0, 1, 3, the third row fails because 2 is
        // expected there, and so does each later row that keeps counting from the gap.
        int position = 0;
        for (auto& id : values(path))
            EXPECT_EQ(id.number(), position++) << id.place;
    }
}

// If a fate needs a skill, the player must be able to teach it to the general. So players must be able to obtain the
// skill, and it mustn't be one that the general has from the start.
TEST(GameData, NoFateNeedsASkillThatItsGeneralCantBeGiven)
{
    // The skills that players can obtain, from the extra rewards for a stage's first win or from
    // the exchange.
    std::set<std::string> found;
    for (auto& skill : values("stage.awards.ex_first[type=5].id"))
        found.insert(skill.text);
    // The division drops the remainder, so eight award ids in a row belong to one skill: 1032 to
    // 1039 all stand for skill 129.
    for (auto& piece : values("vmk.exchange[award_type=11].award_id"))
        found.insert(std::to_string(piece.number() / 8));
    for (auto& fate : values("general.generals.fixfateid"))
        for (auto& skill : values("general.generalfixfates[id=" + fate.text + "].fate_skill")) {
            EXPECT_TRUE(found.contains(skill.text))
                << fate.place << " needs skill " << skill.text
                << ", which nothing gives: add it to BORN_ONLY in skills.py, or give it somewhere";
            // Both fields are read from the general's row, because that is the row in which the
            // fate's id was found.
            for (auto* born : { "defaultskill", "assistskill" })
                EXPECT_NE(skill.text, field(*fate.record, born)) << fate.place;
        }
}

TEST(GameData, CostsAndGainsRiseWithEachStep)
{
    // Each path names a column whose values must rise strictly from row to row within a curve. Two
    // equal values in a row fail as well.
    struct {
        std::string path;
        std::vector<std::string> within; // rows that differ in one of these fields belong to different curves
    } const curves[] {
        { "stage.stages[stage_type=-1].npc_fight_ability", { "backgrd_id", "icon_sound" } },
        { "section.sections.limit_level", {} },
        { "equip_new.equipsolids.money", { "type", "quality" } },
        { "equip_new.equipsolids.addvalue", { "type", "quality" } },
        { "equip_new.equipgrades.money", { "type", "quality" } },
        { "equip_new.equipgrades.refinevalue", { "type", "quality" } },
        { "general.practices.practice_level.target_growth_val", {} },
        { "general.practices.practice_level.silver_num", {} },
        { "general.generallevelarrays.levels.need_exp", {} },
        { "pet_all_info.lvUp.need_exp", { "id" } },
        { "pet_all_info.jinjiedata.jinjie_level.target_growth_val", {} },
        { "pet_all_info.skilllvlup.skillnum", { "skillid" } },
        { "Skill_General.skillexplist.exp", { "quality" } },
        { "Skill_General.skillleveluplist.levellimit", { "id" } },
        { "userinfo.enchantmentlevels.silver", { "id" } },
        { "general_admire.generaladmirelevels.admirevalue", {} },
        { "general_admire.generaladditionadditions.admiresum", {} },
        { "league_all_info.buildinggrowingInfos.prosperity_point", { "id" } },
        { "league_all_info.leagueMonsterGrowInfos.sprite_needed", { "id" } },
        { "vip.vip_level_charge_list.rmb", {} },
        { "vmk.resuscitates.gold", {} },
        { "activity.jbpBonus.damage", {} },
    };
    for (auto& [path, within] : curves) {
        // Holds the latest value of each curve, so rows of different curves may alternate in a
        // table.
        std::map<std::string, long long> last;
        for (auto& value : values(path)) {
            // The address of the list starts the curve's key. Rows in a nested list, such as the
            // levels inside one of several arrays, thus don't continue the curve of the list
            // before.
            auto curve = std::to_string(reinterpret_cast<uintptr_t>(value.list));
            for (auto& name : within)
                curve += " " + field(*value.record, name);
            // The first value of a curve has nothing to be compared with. If quality 4 ends at 900
            // and quality 5 starts at 50, that is fine, because the quality is part of the key.
            auto before = last.find(curve);
            EXPECT_TRUE(before == last.end() || before->second < value.number()) << value.place << ": " << value.text;
            last[curve] = value.number();
        }
    }
}

TEST(GameData, EnemiesStandInPlacesOfTheirFormation)
{
    for (auto& fight : values("stage.battles.fights.array_id")) {
        // The array_id of a fight is the id of the battle map whose positions its enemies use.
        auto places = keys("battle.battlemaps[id=" + fight.text + "].battlepos.index");
        std::set<long long> taken;
        // Looks the fight up by its id alone, in all battles. Two fights with the same id would be
        // checked as one, and their enemies would seem to share places. The insertion fails if a
        // place is already taken.
        for (auto& place : values("stage.battles.fights[id=" + field(*fight.record, "id") + "].npcs.npc_pos"))
            EXPECT_TRUE(places.contains(place.number()) && taken.insert(place.number()).second) << place.place;
        // A fight without enemies would pass the loop above unnoticed.
        EXPECT_FALSE(taken.empty()) << fight.place;
    }
}

TEST(GameData, TheCampaignCanBeWalkedThrough)
{
    // Keeps the order of the rows, because a section's map_id is a position in this list and not
    // the id of a map.
    auto maps = values("section.maps.id");
    for (auto& section : values("section.sections.id")) {
        auto slots = values("section.sections[id=" + section.text + "].map_id");
        // Has to stop the test, since the sixth slot is read next.
        ASSERT_GE(slots.size(), 6u) << section.place;
        // The next chapter opens when the player defeats a boss on the sixth map.
        auto last = maps.at(size_t(slots[5].number())).text;
        // One stage of type 1 anywhere on the map is enough.
        bool boss = false;
        for (auto& stage : values("section.maps[id=" + last + "].stage_id"))
            for (auto& type : values("stage.stages[id=" + stage.text + "].stage_type"))
                boss |= type.text == "1";
        EXPECT_TRUE(boss) << section.place;
    }
    for (auto& map : maps) {
        auto listed = values("section.maps[id=" + map.text + "].stage_id");
        // Counts the fights and the chest. With a stage_num of 8, entries 0 to 6 are fights and
        // entry 7 is the chest, which must also stand in the last slot, entry 10. The map then has
        // 7 times 3, or 21, stars, and its scene needs a "point7". The number must be from 1 to 11
        // to be a valid place in the list.
        auto count = size_t(std::stoi(field(*map.record, "stage_num")));
        ASSERT_EQ(listed.size(), 11u) << map.place;
        EXPECT_EQ(listed[count - 1].text, listed[10].text) << "the chest of " << map.place;
        EXPECT_EQ(field(*map.record, "max_star_num"), std::to_string(3 * (count - 1)));
        auto ground = content("publish/Scene/" + field(*map.record, "background_id") + ".ccbi");
        // The search includes the quotation marks, because point1 would otherwise also be found in
        // point10.
        EXPECT_NE(ground.find("\"point" + std::to_string(count - 1) + "\""), std::string::npos) << map.place;
    }
    EXPECT_EQ(field(*maps.at(0).record, "stage_num"), "11") << "the opening guide takes ten fights and the chest";
}

TEST(GameData, LevelUpsTellOfEachFeatureOnceAsItOpens)
{
    const std::set<size_t> formations { 1, 36, 37, 38, 39, 40, 41, 47, 48 }; // the buttons that lead to formations
    std::map<std::string, long long> told; // the levels at which features are announced, by the features' names
    // The first set has the levels at which a button for formations opens, the second those at
    // which a formation becomes usable. They are compared at the end.
    std::set<long long> toldOfFormations, withFormations;
    // The previous level's row. It is empty for the first level, so what is open from the start
    // doesn't count as news.
    std::vector<std::string> before;
    for (auto& level : values("button.buttonarr.level")) {
        std::vector<std::string> now;
        int opened = 0;
        for (auto& feature : values("button.buttonarr[level=" + level.text + "].buttons"))
            now.push_back(feature.text);
        // Rows of equal length keep the index below valid in both the old and the new row.
        ASSERT_EQ(now.size(), 65u) << level.place;
        for (size_t i = 0; i < before.size(); ++i) {
            // A feature opens when its state changes from "0" to "1" or "4". Other changes aren't
            // announced.
            if (before[i] != "0" || (now[i] != "1" && now[i] != "4"))
                continue;
            ++opened;
            // The feature's position in the row is its fun_type. A missing name makes at() throw,
            // which fails the test.
            auto name = values("button.buttonbasicinfoes[fun_type=" + std::to_string(i) + "].name").at(0).text;
            // The key is the name, so two different buttons with the same name also count as
            // telling twice.
            EXPECT_TRUE(told.emplace(name, level.number()).second) << level.place << " tells of " << name << " again";
            if (formations.contains(i))
                toldOfFormations.insert(level.number());
        }
        EXPECT_LE(opened, 3) << level.place << ": the level-up screen shows three";
        before = now;
    }
    // After the loop, this is the row of the last level, where nothing may still be closed.
    EXPECT_EQ(std::count(before.begin(), before.end(), "0"), 0);

    // Formations for level 1 are there from the start, so no level-up tells of them.
    for (auto& level : values("battle.battlemaps.needlevel"))
        if (level.number() > 1)
            withFormations.insert(level.number());
    // Works in both directions: no new formation comes without an announcement, and no
    // announcement without a new formation.
    EXPECT_EQ(toldOfFormations, withFormations);
    // An activity that shares its name with an announced feature must open at the same level.
    // Activities with other names aren't checked.
    for (auto& level : values("activity.activities.minlevel")) {
        auto feature = told.find(field(*level.record, "name"));
        EXPECT_TRUE(feature == told.end() || feature->second == level.number()) << level.place;
    }
}

TEST(GameData, EveryVipLevelHasItsPack)
{
    auto levels = values("vip.vip_level_charge_list.level");
    // Each privilege needs one value for each VIP level, or the highest levels would have none.
    for (auto& privilege : values("vip.vip_addition_list.vip_add_id"))
        EXPECT_EQ(values("vip.vip_addition_list[vip_add_id=" + privilege.text + "].vip.content").size(), levels.size());
    // The pack's id follows from the level: the pack for level 3 is 20003.
    for (auto& level : levels)
        EXPECT_TRUE(keys("storeitems.storeitems[tab=1].id").contains(20000 + level.number())) << level.place;
}

// The game promises a number of chats and dates a day, but each general chats only once a day and goes on only one
// date. So there must be enough generals to keep the promise.
TEST(GameData, WhatIsPromisedADayCanBeHad)
{
    const auto everybody = values("general_admire.generaladmireinfos.generaladmireid").size();
    using Limit = std::array<std::string, 3>;
    for (auto& [basic, bonus, privilege] : { Limit { "chatbasecountlimit", "chatcountadd", "19" },
             Limit { "askdatecountlimit", "askdatecountadd", "16" } }) {
        // Starts with the privilege's value at the highest VIP level, then adds the basic limit
        // and the bonuses of all rows, as for a player who has reached everything. With 10 from
        // the privilege, a limit of 5 and bonuses of 1 and 2, there must be at least 18 generals.
        long long most = values("vip.vip_addition_list[vip_add_id=" + privilege + "].vip.content").back().number();
        for (auto& part :
            values("general_admire.emotionbasics." + basic + "|general_admire.generaladditionadditions." + bonus))
            most += part.number();
        EXPECT_LE(size_t(most), everybody) << bonus;
    }
}

TEST(GameData, TalesTellHowMuchExperienceTheyGive)
{
    // Each entry is an item's id and an amount, with a bar between them. The entry 12|5000 fits if
    // the description of item 12 starts with "5,000 ": the commas are removed, and the text up to
    // the first space is compared.
    for (auto& tale : values("global.globals[id=5].strvalue")) {
        const auto bar = tale.text.find('|');
        auto told = values("item_new.items[id=" + tale.text.substr(0, bar) + "].shortdesc").at(0).text;
        std::erase(told, ',');
        EXPECT_EQ(told.substr(0, told.find(' ')), tale.text.substr(bar + 1));
    }
}

// A player who has too few chairs to unlock an assist's slot is told that level gifts bring more. So all level gifts
// together must bring enough chairs for all slots.
TEST(GameData, LevelGiftsOpenAllPlacesForAssistants)
{
    long long needed = 0, given = 0;
    for (auto& place : values("battle.assistconfig.item_num"))
        needed += place.number();
    // A list that is given at two levels counts twice, as the player gets it twice.
    for (auto& list : values("reward.rewardleveluplist.awardlist_id"))
        for (auto& chairs : values("reward.rewarditemlist[awardlist_id=" + list.text + "].award[id=4444001].num"))
            given += chairs.number();
    EXPECT_GE(given, needed);
}

// Players can repeat a stage as often as they like, so its rewards mustn't contain the energy for the next fight.
// Energy inside boxes counts, too.
TEST(GameData, NoFightBringsTheEnergyForTheNext)
{
    // Returns the first match, or 0 if there is none, so a missing row counts as no energy.
    auto number = [](const std::string& path) {
        auto found = values(path);
        return found.empty() ? 0 : found[0].number();
    };
    // This is a std::function because it calls itself for the contents of boxes. A thing that
    // isn't a box has no contents, which ends the recursion. Boxes mustn't contain each other in a
    // circle, or it would never end.
    std::function<long long(const std::string&)> energyOf = [&](const std::string& list) {
        long long energy = 0;
        for (auto* kind : { "[type=3]", "[type=6]" })
            for (auto& thing : values(list + kind + ".id")) {
                auto one = number("item_new.items[id=" + thing.text + "].getjing")
                    + energyOf("box.box_reviews[id=" + thing.text + "].content");
                // The energy of one thing times its count. Three boxes that each hold two items of
                // 10 energy make 60.
                energy += one * std::stoi(field(*thing.record, "num"));
            }
        return energy;
    };

    std::set<std::string> paid; // the ids of stages whose fights cost energy
    for (auto& stage : values("section.maps.stage_id"))
        paid.insert(stage.text);
    // These stage ids are composed: place 3 at level 2 is stage 4032.
    for (auto& place : values("YunYouStage.info.stage_id"))
        for (int level : { 1, 2, 3 })
            paid.insert(std::to_string(4000 + 10 * place.number() + level));
    // Each of the three numbers is the first of four stages, so 7101 stands for 7101 to 7104.
    for (int daily : { 7101, 7201, 7301 })
        for (int difficulty = 0; difficulty < 4; ++difficulty)
            paid.insert(std::to_string(daily + difficulty));
    // The gain must be strictly less than the cost. A stage that costs no energy, or whose cost
    // isn't found, therefore fails even if it gives none.
    for (auto& id : paid)
        for (auto& award : values("stage.stages[id=" + id + "].award_id"))
            EXPECT_LT(number("stage.awards[id=" + award.text + "].energy")
                    + energyOf("stage.awards[id=" + award.text + "].ex_repeat"),
                number("stage.depletes[id=" + field(*award.record, "deplete_id") + "].energy"))
                << "on stage " << id;
}

// More damage must never bring less silver. In the table, each row is for damage above a certain limit. The player gets
// the row's fixed amount of silver, plus a percentage of the damage above the limit.
TEST(GameData, WhoHitsTheTreasureBowlHarderGetsNoLess)
{
    // Three columns of one table, read as separate lists. The same index means the same row in all
    // of them.
    auto damage = values("activity.jbpBonus.damage"), silver = values("activity.jbpBonus.baseBonus"),
         rate = values("activity.jbpBonus.extraRate");
    for (size_t step = 1; step < damage.size(); ++step) {
        const auto beyond = damage[step].number() - damage[step - 1].number();
        // Compares the rows at the point where one takes over from the other. If a row pays 100
        // plus 50 percent above 1000, and the next starts at 3000, the old row has reached 100 +
        // 2000 * 50 / 100 = 1100 there, so the new fixed amount must be at least 1100.
        EXPECT_GE(silver[step].number(), silver[step - 1].number() + beyond * rate[step - 1].number() / 100)
            << silver[step].place;
    }
    // No row follows the last one, so only its percentage can reward more damage.
    EXPECT_GT(rate.back().number(), 0) << "beyond the last step";
}

TEST(GameData, GamesSayAtWhichScoreTheSurpriseWaits)
{
    using Game = std::array<std::string, 2>;
    for (auto& [general, game] : { Game { "95", "fly" }, { "121", "bubble" }, { "84", "hunt" } }) {
        // The pattern captures only the number, with or without the word "points" after it. If the
        // sentence is missing, at(0) below throws and the test fails.
        auto told = captures(content("publish/story/play/" + game + ".ccbi"), "([0-9]+) (points )?s?he has a surprise");
        auto highest = values("general_admire.general_games[generalid=" + general + "].maxgamescore");
        EXPECT_EQ(told.at(0), highest.at(0).text) << game;
    }
}

TEST(GameData, TheOtherSidesGodsHaveAFileOfTheirOwn)
{
    // Puts "_2" before the last five characters, the length of an ending such as ".ccbi", so
    // fire.ccbi becomes fire_2.ccbi. A shorter name makes insert() throw.
    for (auto& god : values("Skill_General.skillinfolist[attacktype=3].emit_particleresname"))
        EXPECT_TRUE(std::filesystem::exists(bundled(god.text.insert(god.text.size() - 5, "_2")))) << god.place;
}
