// The game's tables fit together: whatever one of them names, another one or the bundle has.
#include "tests/gamedata/tables.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <functional>
#include <gtest/gtest.h>
#include <set>

using namespace gamedata;

namespace {

const std::string generals = "general.generals.id", items = "item_new.items.id", equips = "equip_new.equips.id",
                  skills = "Skill_General.skillinfolist.id", gifts = "general_admire.gifts.id",
                  pets = "pet_all_info.petBaseInfo.id", stages = "stage.stages.id", awards = "stage.awards.id",
                  series = "card_gallery.series.series_id", awardLists = "reward.rewarditemlist.awardlist_id";

struct Reference {
    std::string from, to;
    // Other numbers than these name nothing.
    long long lowest = 0;
    // Where ids stand in a text: what the brackets of this take.
    const char* ids = nullptr;
    int divisor = 1; // a skill fragment's id is its skill's * 8 + the piece
};

const Reference references[] {
    // Generals and skills
    { "general.generals.defaultskill", skills },
    { "general.generals.assistskill", skills },
    { "general.generals.fixfateid", "general.generalfixfates.#" },
    { "general.generals.dialog_id", "general.generaldialogs.#" },
    { "general.generals.practice_data_id", "general.practices.id" },
    { "general.generals.practice_rebuild_data_id", "general.practice_rebuilds.id" },
    { "general.generals.classlevel", "userinfo.artifice.gclass" },
    { "general.generals.card_series_id", series },
    { "general.generalfixfates.fate_general", generals },
    { "general.generalfixfates.fate_equip", equips },
    { "general.generalfixfates.fate_skill", skills },
    { "general.generaladditionfates.cost_item_id", items },
    { "general.training.training_pill_id", items },
    { "general.practices.practice_level.item_id", items },
    { "general.practice_rebuilds.item_id", items },
    { "general.generals.id", "general.souls.id" },
    { "Skill_General.skillinfolist.growid", "Skill_General.skillleveluplist.id", 1 },
    { "Skill_General.skillinfolist.grade", "Skill_General.skillexplist.quality" },
    { "Skill_General.skillinfolist.logicid", "Skill_General.impactinfolist.id" },
    { "Skill_General.skillitemlist.item", items },
    // Pets
    { "pet_all_info.petBaseInfo.defaultskill", "pet_all_info.petskillinfo.id" },
    { "pet_all_info.petSoulInfo.id", pets },
    { "pet_all_info.petSoulInfo.petID", pets },
    { "pet_all_info.jinjiedata.id", pets },
    { "pet_all_info.jinjiedata.jinjie_level.item_id", items },
    { "pet_all_info.skilllvlup.skillid", "pet_all_info.petskillinfo.id" },
    { "pet_all_info.petBaseInfo.class", "pet_all_info.lvUp.id" },
    { "pet_all_info.petBaseInfo.class", "pet_all_info.reborncons.pet_grade" },
    { "pet_all_info.petskillinfo.grade", "Skill_General.skillexplist.quality" },
    // Campaign
    { "section.sections.map_id", "section.maps.#" },
    { "section.maps.stage_id", stages },
    { "stage.stages.deplete_id", "stage.depletes.id" },
    { "stage.stages.award_id", awards },
    { "stage.stages.ex_award_id", awards, 1 },
    { "stage.stages.stage_battle_id", "stage.battles.fights.id", 1 },
    { "stage.battles.fights.array_id", "battle.battlemaps.id" },
    { "stage.battles.fights.npcs.npc_id", "battle.battlenpcs.id" },
    { "battle.assistconfig.item_id", items },
    { "scenarioInfo.scenarioinfos.mapid", "section.maps.id" },
    { "scenarioInfo.scenarioinfos.generalid", "general_admire.generaladmireinfos.generaladmireid" },
    // Things and trade
    { "item_new.items[listtype=1].usescriptparam2", equips },
    { "equip_new.equips.returnfragid", items, 1 },
    { "equip_new.equips.card_series_id", series, 1 },
    { "equip_new.equipreturnmaterial.materialid", items },
    { "storeitems.storeitems.itemid", items },
    { "storeitems.storeitems[tab=1].itemid", "box.box_reviews.id" },
    { "storeitems.storeitems[tab=2].itemid", "box.box_reviews.id" },
    { "box.box_reviews.id", items },
    { "reward.rewardleveluplist.awardlist_id", awardLists },
    { "reward.rewardloginlist.awardlist_id", awardLists },
    { "activity.dmai.award.ref_id", awardLists },
    { "card_gallery.series.first_collect_target", "card_gallery.collectawards.id" },
    { "card_gallery.collectawards.next_collect_target", "card_gallery.collectawards.id" },
    { "card_gallery.collectawards[award_type=0].award_id", generals },
    { "card_gallery.collectawards[award_type=1].award_id", items },
    // Affection
    { "general_admire.generaladmireinfos.generaladmireid", generals },
    { "general_admire.generaladmireinfos.montoolid|general_admire.generaladmireinfos.tuetoolid|"
      "general_admire.generaladmireinfos.wedtoolid|general_admire.generaladmireinfos.thutoolid|"
      "general_admire.generaladmireinfos.fritoolid|general_admire.generaladmireinfos.sattoolid|"
      "general_admire.generaladmireinfos.suntoolid",
        gifts },
    { "general_admire.generaladmireinfos.chatstoryid", "chat_story.chatstoryinfos.chatstoryid", 0, "-([0-9]+)" },
    { "general_admire.generaladmirelevels.homobreaklevelid|general_admire.generaladmirelevels.heterbreaklevelid",
        "general_admire.gifts[type=3].id" },
    { "general_admire.general_gifts.general_id", generals },
    { "general_admire.general_gifts.gift_id", gifts },
    { "general_admire.general_games.generalid", generals },
    { "chat_story.generaldefaultchatinfos.generaladmireid", generals },
    { "date.dateaskinfos.generaladmireid", generals },
    { "date.dateaskinfos.senarioid", "scenarioInfo.scenarioinfos.id" },
    { "date.datestageinfos.datestageid", "stage.stages[stage_type=3].id" },
    // Events and leagues
    { "activity.dmi.url", "button.buttonbasicinfoes.fun_type", 0, "([0-9]+)" },
    { "league_all_info.buildinggrowingInfos.id", "league_all_info.buildingInfos.id" },
    { "league_all_info.leagueMonsterGrowInfos.id", "league_all_info.buildingInfos.id" },
    { "league_trial_all_info.leagueTrialLVInfo.guardRewardID", awards },
    { "league_trial_all_info.leagueTrialLVInfo.bossRewardID", awards },
    { "league_trial_all_info.leagueTrialLVInfo.bossNpcID", "battle.battlenpcs.id" },
    { "activity.hdxInfos.des", items, 0, "[[]3-([0-9]+)" },
    { "activity.hdxInfos.des", gifts, 0, "[[]7-([0-9]+)" },
    // Loose values
    { "global.globals[id=5].strvalue", items, 0, "([0-9]+)[|]" },
    { "global.globals[id=9].intvalue", items },
    { "global.globals[id=12].intvalue", "box.box_reviews.id", 4000000 },
    { "global.globals[id=14].strvalue", generals, 0, "([0-9]+)[|]" },
    { "global.globals[id=14].strvalue", generals, 0, "[|]([0-9]+)" },
    { "global.globals[id=19].intvalue|global.globals[id=20].intvalue", items, 4000000 },
};

// What a number of a kind of reward means. Each of the three numberings has its own tables.
struct Kinds {
    std::vector<std::string> lists; // with the name of the kind's field, then that of the id's
    std::string kind, id;
    std::vector<std::pair<int, std::string>> to;
};

const std::string things = items + "|" + equips;
const Kinds kinds[] {
    { { "reward.rewarditemlist.award", "box.box_reviews.content" }, "type", "id",
        { { 1, generals }, { 2, generals }, { 3, items }, { 4, equips }, { 5, skills }, { 6, items }, { 7, gifts },
            { 17, pets }, { 18, pets } } },
    { { "activity.exchangeInfos.exchangeItems", "activity.exchangeInfos.exchangeResult" }, "material_type",
        "material_id",
        { { 1, generals }, { 2, generals }, { 3, items }, { 4, equips }, { 5, skills }, { 7, gifts }, { 14, items } } },
    { { "stage.awards.ex_first", "stage.awards.ex_repeat" }, "type", "id",
        { { 1, generals }, { 2, generals }, { 3, items }, { 4, equips }, { 5, skills }, { 7, gifts }, { 17, pets },
            { 18, pets } } },
    { { "vmk.exchange" }, "award_type", "award_id",
        { { 2, things }, { 3, generals }, { 8, skills }, { 9, generals }, { 10, gifts } } },
    { { "jtjb.showinfo" }, "item_type", "item_id",
        { { 2, things }, { 12, things }, { 3, generals }, { 8, skills }, { 9, generals }, { 10, gifts } } },
};

std::set<long long> keys(const std::string& path)
{
    std::set<long long> all;
    for (auto& value : values(path))
        all.insert(value.number());
    return all;
}

void expectNamed(const Reference& reference)
{
    auto known = keys(reference.to);
    for (auto& value : values(reference.from)) {
        std::vector<long long> ids;
        if (reference.ids) {
            for (auto& id : captures(value.text, reference.ids))
                ids.push_back(std::stoll(id));
        } else
            ids.push_back(value.number());
        for (auto id : ids)
            EXPECT_TRUE(id < reference.lowest || known.contains(id / reference.divisor))
                << value.place << " names " << id << ", not in " << reference.to;
    }
}

// "%d of %s, 5%%" takes "ds".
std::string argumentsOf(const std::string& format)
{
    std::string taken;
    for (size_t at = 0; (at = format.find('%', at)) != std::string::npos; at += 2)
        if (format[at + 1] != '%')
            taken += format[at + 1];
    return taken;
}

}

TEST(GameData, EveryTableIsReadable)
{
    for (auto& file : tables)
        EXPECT_TRUE(table(file.name)) << file.name;
}

TEST(GameData, WhatATableNamesIsThere)
{
    for (auto& reference : references)
        expectNamed(reference);
    for (auto& kind : kinds)
        for (auto& list : kind.lists)
            for (auto& [number, to] : kind.to)
                expectNamed({ list + "[" + kind.kind + "=" + std::to_string(number) + "]." + kind.id, to, 1 });
    for (auto* fragments : { "vmk.exchange[award_type=11].award_id", "stage.awards.ex_first[type=8].id" })
        expectNamed({ fragments, skills, 0, nullptr, 8 });
}

TEST(GameData, WhatTheProgramNamesIsThere)
{
    struct {
        std::string to;
        std::vector<long long> ids;
    } const fixed[] {
        { generals, { 10, 84, 85, 95, 103, 121, 125 } },
        { "battle.battlenpcs.id", { 10001, 10002, 10003, 10004, 10005, 10006, 10007, 10008, 10009, 10010 } },
        { stages, { 89 } },
        { pets, { 2, 3 } },
        { skills,
            { 16, 20, 28, 34, 51, 65, 67, 86, 108, 125, 129, 130, 721, 730, 731, 901, 902, 903, 904, 905, 906, 907, 908,
                909, 910, 991, 992, 993, 994, 995, 996, 997 } },
        { "Skill_General.impactinfolist.id", { 0, 5, 11, 22, 40, 47, 52, 97 } },
        { items,
            { 4415001, 4415002, 4440002, 4443001, 4443002, 4445001, 4445002, 4445003, 4445005, 4446001, 4446003,
                4449001, 4449002 } },
        { "activity.activities[activityType=1].id", { 0, 1, 2, 4, 5, 28, 36, 37 } },
        { "vip.vip_addition_list.vip_add_id", { 10, 11, 16, 18, 19, 20 } },
        { "league_all_info.buildingInfos.id", { 0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11 } },
        { awardLists, { 309 } },
    };
    for (auto& [to, ids] : fixed)
        for (auto id : ids)
            EXPECT_TRUE(keys(to).contains(id)) << id << " in " << to;
    // The places of the fighters in the first fight of a new account.
    for (auto& [map, places] : { std::pair { "8", "10 1 7 3 14 " }, { "5", "0 6 12 8 4 " }, { "6", "0 11 2 13 4 " } }) {
        std::string found;
        for (auto& place : values("battle.battlemaps[id=" + std::string(map) + "].battlepos.index"))
            found += place.text + " ";
        EXPECT_EQ(found, places) << map;
    }
}

TEST(GameData, KeysAreUnique)
{
    for (auto& path : { generals, items, equips, skills, gifts, pets, stages, awards, series, awardLists,
             std::string("general.generals.name"), std::string("pet_all_info.petBaseInfo.name"),
             std::string("battle.battlenpcs.name"), std::string("item_new.items.name"),
             std::string("equip_new.equips.name"), std::string("Skill_General.impactinfolist.id"),
             std::string("section.maps.id"), std::string("battle.battlemaps.id"), std::string("battle.battlenpcs.id"),
             std::string("stage.battles.fights.id"), std::string("storeitems.storeitems.id"),
             std::string("activity.activities.id"), std::string("activity.dmi.id"), std::string("vmk.dialogs.id"),
             std::string("vmk.exchange.id"), std::string("title_new.titles.id"), std::string("SystemNotice.notices.id"),
             std::string("league_all_info.leagueMonsterGrowInfos.index") }) {
        std::set<std::string> seen;
        for (auto& value : values(path))
            EXPECT_TRUE(seen.insert(value.text).second) << value.place << " stands twice: " << value.text;
    }
}

TEST(GameData, RowsThatAreFoundByPositionStandAtTheirId)
{
    for (auto* path : { "global.globals.id", "general.souls.id", "general.generalfixfates.id",
             "scenarioInfo.scenarioinfos.id", "activity.hdxInfos.hdx_id", "YunYouStage.info.stage_id" }) {
        int position = 0;
        for (auto& id : values(path))
            EXPECT_EQ(id.number(), position++) << id.place;
    }
}

// A general's own skills aren't offered for the second slot, and some of others are found nowhere.
TEST(GameData, NoFateNeedsASkillThatItsGeneralCantBeGiven)
{
    std::set<std::string> found;
    for (auto& skill : values("stage.awards.ex_first[type=5].id"))
        found.insert(skill.text);
    for (auto& piece : values("vmk.exchange[award_type=11].award_id"))
        found.insert(std::to_string(piece.number() / 8));
    for (auto& fate : values("general.generals.fixfateid"))
        for (auto& skill : values("general.generalfixfates[id=" + fate.text + "].fate_skill")) {
            EXPECT_TRUE(found.contains(skill.text)) << fate.place << " needs skill " << skill.text
                                                    << ", which nothing gives: is it BORN_ONLY in skills.py?";
            for (auto* born : { "defaultskill", "assistskill" })
                EXPECT_NE(skill.text, field(*fate.record, born)) << fate.place;
        }
}

TEST(GameData, NumbersGrow)
{
    struct {
        std::string path;
        std::vector<std::string> within; // records that agree in these make a curve of their own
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
        std::map<std::string, long long> last;
        for (auto& value : values(path)) {
            auto curve = std::to_string(reinterpret_cast<uintptr_t>(value.list));
            for (auto& name : within)
                curve += " " + field(*value.record, name);
            auto before = last.find(curve);
            EXPECT_TRUE(before == last.end() || before->second < value.number()) << value.place << ": " << value.text;
            last[curve] = value.number();
        }
    }
}

TEST(GameData, MarkedTextsShowAndFormatsTakeTheirArguments)
{
    // Text outside the marks isn't drawn.
    auto marked = "^((<S>(<C>0x[0-9A-Fa-f]{6}</C>)?[^<>]*(<A>[^<>]+</A>)?</S>|<N>)+)$";
    for (auto* path :
        { "item_new.items.desc", "equip_new.equips.desc", "title_new.titles.getdesc", "guide.guideinfos.tip_text",
            "SystemNotice.notices.content", "general_admire.gifts.des", "vip.vip_addition_list.des",
            "activity.activities.closedesc", "activity.hdxInfos.tips1", "activity.hdxInfos.tips2",
            "league_all_info.buildinggrowingInfos.des1", "global.globals[id=12].dstrvalue" })
        for (auto& value : values(path))
            EXPECT_TRUE(value.text.empty() || !captures(value.text, marked).empty())
                << value.place << ": " << value.text;

    struct {
        const char *path, *arguments;
        bool all;
    } const formats[] {
        { "Skill_General.skillinfolist.shortdesc", "ddd", false },
        { "vip.vip_addition_list.des", "d", true },
        { "box.treasureboxes.box_des", "ds", true },
        { "activity.hdxInfos.tips1", "s", true },
    };
    for (auto& [path, arguments, all] : formats)
        for (auto& value : values(path)) {
            auto taken = argumentsOf(value.text);
            EXPECT_TRUE(all ? taken == arguments : std::string(arguments).starts_with(taken))
                << value.place << ": " << value.text;
        }
}

TEST(GameData, EnemiesStandInPlacesOfTheirFormation)
{
    for (auto& fight : values("stage.battles.fights.array_id")) {
        auto places = keys("battle.battlemaps[id=" + fight.text + "].battlepos.index");
        std::set<long long> taken;
        for (auto& place : values("stage.battles.fights[id=" + field(*fight.record, "id") + "].npcs.npc_pos"))
            EXPECT_TRUE(places.contains(place.number()) && taken.insert(place.number()).second) << place.place;
        EXPECT_FALSE(taken.empty()) << fight.place;
    }
}

TEST(GameData, TheCampaignCanBeWalkedThrough)
{
    auto maps = values("section.maps.id");
    for (auto& section : values("section.sections.id")) {
        auto slots = values("section.sections[id=" + section.text + "].map_id");
        ASSERT_GE(slots.size(), 6u) << section.place;
        // The next chapter opens when a boss of the sixth map is beaten.
        auto last = maps.at(size_t(slots[5].number())).text;
        bool boss = false;
        for (auto& stage : values("section.maps[id=" + last + "].stage_id"))
            for (auto& type : values("stage.stages[id=" + stage.text + "].stage_type"))
                boss |= type.text == "1";
        EXPECT_TRUE(boss) << section.place;
    }
    for (auto& map : maps) {
        auto listed = values("section.maps[id=" + map.text + "].stage_id");
        auto count = size_t(std::stoi(field(*map.record, "stage_num")));
        ASSERT_EQ(listed.size(), 11u) << map.place;
        EXPECT_EQ(listed[count - 1].text, listed[10].text) << "the chest of " << map.place;
        EXPECT_EQ(field(*map.record, "max_star_num"), std::to_string(3 * (count - 1)));
        auto ground = content("publish/Scene/" + field(*map.record, "background_id") + ".ccbi");
        EXPECT_NE(ground.find("\"point" + std::to_string(count - 1) + "\""), std::string::npos) << map.place;
    }
    EXPECT_EQ(field(*maps.at(0).record, "stage_num"), "11") << "the opening guide takes ten fights and the chest";
}

TEST(GameData, LevelUpsTellOfEachFeatureOnceAsItOpens)
{
    const std::set<size_t> formations { 1, 36, 37, 38, 39, 40, 41, 47, 48 }; // these buttons lead to the formations
    std::map<std::string, long long> told; // levels, by the features' names
    std::set<long long> toldOfFormations, withFormations;
    std::vector<std::string> before;
    for (auto& level : values("button.buttonarr.level")) {
        std::vector<std::string> now;
        int opened = 0;
        for (auto& feature : values("button.buttonarr[level=" + level.text + "].buttons"))
            now.push_back(feature.text);
        ASSERT_EQ(now.size(), 65u) << level.place;
        for (size_t i = 0; i < before.size(); ++i) {
            if (before[i] != "0" || (now[i] != "1" && now[i] != "4"))
                continue;
            ++opened;
            auto name = values("button.buttonbasicinfoes[fun_type=" + std::to_string(i) + "].name").at(0).text;
            EXPECT_TRUE(told.emplace(name, level.number()).second) << level.place << " tells of " << name << " again";
            if (formations.contains(i))
                toldOfFormations.insert(level.number());
        }
        EXPECT_LE(opened, 3) << level.place << ": the level-up screen shows three";
        before = now;
    }
    EXPECT_EQ(std::count(before.begin(), before.end(), "0"), 0);

    for (auto& level : values("battle.battlemaps.needlevel"))
        if (level.number() > 1)
            withFormations.insert(level.number());
    EXPECT_EQ(toldOfFormations, withFormations);
    for (auto& level : values("activity.activities.minlevel")) {
        auto feature = told.find(field(*level.record, "name"));
        EXPECT_TRUE(feature == told.end() || feature->second == level.number()) << level.place;
    }
}

TEST(GameData, EveryVipLevelHasItsPack)
{
    auto levels = values("vip.vip_level_charge_list.level");
    for (auto& privilege : values("vip.vip_addition_list.vip_add_id"))
        EXPECT_EQ(values("vip.vip_addition_list[vip_add_id=" + privilege.text + "].vip.content").size(), levels.size());
    for (auto& level : levels)
        EXPECT_TRUE(keys("storeitems.storeitems[tab=1].id").contains(20000 + level.number())) << level.place;
}

// Each general chats once a day, and goes out once.
TEST(GameData, WhatIsPromisedADayCanBeHad)
{
    const auto everybody = values("general_admire.generaladmireinfos.generaladmireid").size();
    using Limit = std::array<std::string, 3>;
    for (auto& [basic, bonus, privilege] : { Limit { "chatbasecountlimit", "chatcountadd", "19" },
             Limit { "askdatecountlimit", "askdatecountadd", "16" } }) {
        long long most = values("vip.vip_addition_list[vip_add_id=" + privilege + "].vip.content").back().number();
        for (auto& part :
            values("general_admire.emotionbasics." + basic + "|general_admire.generaladditionadditions." + bonus))
            most += part.number();
        EXPECT_LE(size_t(most), everybody) << bonus;
    }
}

TEST(GameData, TalesTellHowMuchExperienceTheyGive)
{
    for (auto& tale : values("global.globals[id=5].strvalue")) {
        const auto bar = tale.text.find('|');
        auto told = values("item_new.items[id=" + tale.text.substr(0, bar) + "].shortdesc").at(0).text;
        std::erase(told, ',');
        EXPECT_EQ(told.substr(0, told.find(' ')), tale.text.substr(bar + 1));
    }
}

// Who has too few chairs for an assistant's place reads that level gifts bring more.
TEST(GameData, LevelGiftsOpenAllPlacesForAssistants)
{
    long long needed = 0, given = 0;
    for (auto& place : values("battle.assistconfig.item_num"))
        needed += place.number();
    for (auto& list : values("reward.rewardleveluplist.awardlist_id"))
        for (auto& chairs : values("reward.rewarditemlist[awardlist_id=" + list.text + "].award[id=4444001].num"))
            given += chairs.number();
    EXPECT_GE(given, needed);
}

// Whoever has won a stage fights there as often as he likes. What's in a box counts, too.
TEST(GameData, NoFightBringsTheEnergyForTheNext)
{
    auto number = [](const std::string& path) {
        auto found = values(path);
        return found.empty() ? 0 : found[0].number();
    };
    std::function<long long(const std::string&)> energyOf = [&](const std::string& list) {
        long long energy = 0;
        for (auto* kind : { "[type=3]", "[type=6]" })
            for (auto& thing : values(list + kind + ".id")) {
                auto one = number("item_new.items[id=" + thing.text + "].getjing")
                    + energyOf("box.box_reviews[id=" + thing.text + "].content");
                energy += one * std::stoi(field(*thing.record, "num"));
            }
        return energy;
    };

    std::set<std::string> paid; // with energy
    for (auto& stage : values("section.maps.stage_id"))
        paid.insert(stage.text);
    for (auto& place : values("YunYouStage.info.stage_id"))
        for (int level : { 1, 2, 3 })
            paid.insert(std::to_string(4000 + 10 * place.number() + level));
    for (int daily : { 7101, 7201, 7301 })
        for (int difficulty = 0; difficulty < 4; ++difficulty)
            paid.insert(std::to_string(daily + difficulty));
    for (auto& id : paid)
        for (auto& award : values("stage.stages[id=" + id + "].award_id"))
            EXPECT_LT(number("stage.awards[id=" + award.text + "].energy")
                    + energyOf("stage.awards[id=" + award.text + "].ex_repeat"),
                number("stage.depletes[id=" + field(*award.record, "deplete_id") + "].energy"))
                << "on stage " << id;
}

// A step pays its silver, and a rate in percent for the damage beyond.
TEST(GameData, WhoHitsTheTreasureBowlHarderGetsNoLess)
{
    auto damage = values("activity.jbpBonus.damage"), silver = values("activity.jbpBonus.baseBonus"),
         rate = values("activity.jbpBonus.extraRate");
    for (size_t step = 1; step < damage.size(); ++step) {
        const auto beyond = damage[step].number() - damage[step - 1].number();
        EXPECT_GE(silver[step].number(), silver[step - 1].number() + beyond * rate[step - 1].number() / 100)
            << silver[step].place;
    }
    EXPECT_GT(rate.back().number(), 0) << "beyond the last step";
}

TEST(GameData, GamesSayAtWhichScoreTheSurpriseWaits)
{
    using Game = std::array<std::string, 2>;
    for (auto& [general, game] : { Game { "95", "fly" }, { "121", "bubble" }, { "84", "hunt" } }) {
        auto told = captures(content("publish/story/play/" + game + ".ccbi"), "([0-9]+) (points )?s?he has a surprise");
        auto highest = values("general_admire.general_games[generalid=" + general + "].maxgamescore");
        EXPECT_EQ(told.at(0), highest.at(0).text) << game;
    }
}

TEST(GameData, PicturesAndSceneFilesAreInTheBundle)
{
    auto* beasts = "league_all_info.buildingInfos[id=6].ccb_path|league_all_info.buildingInfos[id=7].ccb_path|"
                   "league_all_info.buildingInfos[id=8].ccb_path|league_all_info.buildingInfos[id=9].ccb_path|"
                   "league_all_info.buildingInfos[id=10].ccb_path";
    struct {
        const char *from, *file; // '*' is the value; "#*" a frame on any sheet
    } const files[] {
        { "general.generals.faceid", "publish/Card/*.png" },
        { "general.generals.model_res", "publish/Card/*.png" },
        { "general.generals.model_res", "publish/Card/*_m.png" },
        { "general.generals.speedbar_head", "publish/Card/*.png" },
        { "general.generals.attack_sound", "sound/effect_android/*.ogg" },
        { "general.generals.dead_sound", "sound/effect_android/*.ogg" },
        { "general.generals.speech_sound", "sound/effect_android/*.ogg" },
        { "pet_all_info.petBaseInfo.model", "publish/Card/*.png" },
        { "pet_all_info.petBaseInfo.icon", "publish/Card/*.png" },
        { "pet_all_info.petBaseInfo.yuan_icon", "publish/Card/*.png" },
        { "pet_all_info.petskillinfo.icon", "publish/Equip/SkillIcon/*.png" },
        { "Skill_General.skillinfolist.icon", "publish/Equip/SkillIcon/*.png" },
        { "Skill_General.skillinfolist.sound", "sound/effect_android/*.ogg" },
        { "Skill_General.skillinfolist.hurt_sound", "sound/effect_android/*.ogg" },
        { "Skill_General.skillinfolist[attacktype=1].emit_particleresname", "particles/*.ptx" },
        { "Skill_General.skillinfolist[attacktype=2].emit_particleresname", "particles/*.ptx" },
        { "Skill_General.skillinfolist[attacktype=3].emit_particleresname", "*" },
        { "Skill_General.skillinfolist.hurt_particleresname", "particles/*.ptx" },
        { "Skill_General.skillinfolist[full_particlepos=0].full_particleresname", "particles/*.ptx" },
        { "Skill_General.skillinfolist[full_particlepos=1].full_particleresname", "particles/*_down.ptx" },
        { "Skill_General.skillinfolist[full_particlepos=2].full_particleresname", "particles/*_up.ptx" },
        { "Skill_General.impactinfolist.impact_particalresname", "*" },
        { "Skill_General.skillinfolist.nameicon", "*" },
        { "battle.battlemaps.icon_name", "#*.png" },
        { "battle.battlemaps.ccb", "publish/Common/UI/*.ccbi" },
        { "battle.battlemaps.enemy_ccb", "publish/Common/UI/*.ccbi" },
        { "battle.battlenpcs.model_res", "publish/Card/*.png" },
        { "battle.battlenpcs.bottom_res", "publish/Card/*.png" },
        { "battle.battlenpcs.bottom_res", "publish/Card/*1.png" },
        { "battle.battlenpcs.bottom_res", "publish/Card/*2.png" },
        { "battle.battlenpcs.faceid", "publish/Card/*.png" },
        { "battle.battlenpcs.portrait", "publish/Card/*.png" },
        { "battle.battlenpcs.attack_sound", "sound/effect_android/*.ogg" },
        { "battle.battlenpcs.dead_sound", "sound/effect_android/*.ogg" },
        { "section.maps.form_name", "#*.png" },
        { "section.maps.background_id", "publish/Scene/*.ccbi" },
        { "stage.stages.icon_key", "publish/Card/*.png" },
        { "stage.stages.type_icon_name", "publish/Home/UI/*.ccbi" },
        { "stage.stages.backgrd_id", "*" },
        { "stage.stages.music", "sound/music_android/*.ogg" },
        { "stage.stages.icon_sound", "sound/effect_android/*.ogg" },
        { "scenarioInfo.scenarioinfos.backgrdname", "publish/Scene/*.png" },
        { "scenarioInfo.scenarioinfos.scenarioicon", "#*.png" },
        { "scenarioInfo.scenarioinfos.backgrdnamedes", "#*.png" },
        { "item_new.items.icon", "publish/Equip/GoodsIcon/*.png" },
        { "item_new.items[listtype=0].iconsmall", "publish/Equip/GoodsIcon/*.png" },
        { "item_new.items[listtype=1].iconsmall", "publish/Equip/EquipIcon/*.png" },
        { "item_new.items[listtype=2].iconsmall", "publish/Equip/GoodsIcon/*.png" },
        { "equip_new.equips.icon", "publish/Equip/EquipIcon/*.png" },
        { "equip_new.equips.iconsmall", "publish/Equip/EquipIcon/*.png" },
        { "general_admire.gifts.icon", "publish/Equip/GiftIcon/*.png" },
        { "general_admire.generaladmirelevels.normalicon", "#*.png" },
        { "general_admire.generaladmirelevels.hetericon", "#*.png" },
        { "general_admire.generaladmirelevels.homoicon", "#*.png" },
        { "title_new.titles.iconid", "publish/Equip/TitleIcon/*.png" },
        { "activity.dmi.icon", "publish/Equip/TitleIcon/*.png" },
        { "activity.activities.iconid", "publish/Common/UI/*.png" },
        { "activity.activities.closepicid", "publish/ui/youli/*.ccbi" },
        { "button.buttonbasicinfoes.icon", "publish/Common/UI/*.png" },
        { "guide.guideinfos.image_name", "publish/Common/UI/*.png" },
        { "guide.guideinfos.jumpy_ptr_name", "publish/Common/UI/*.ccbi" },
        { "userinfo.enchantments.icon_id", "#*.png" },
        { "userinfo.enchantments.name_id", "#*.png" },
        { "YunYouStage.info.icon", "#*.png" },
        { "vip.vip_level_charge_list.level", "#vip*.png" },
        { "drop_list.droplistinfos.partres", "publish/story/drop/*.ccbi" },
        { "league_all_info.buildingInfos.icon", "#*.png" },
        { "league_all_info.buildingInfos.ccb_path", "publish/xianmeng/*.ccbi" },
        { beasts, "publish/xianmeng/*01.ccbi" },
        { beasts, "publish/xianmeng/*02.ccbi" },
        { "league_all_info.leaguePrayInfos.pray_bg_res", "#*" },
        { "league_all_info.leaguePrayInfos.tribute_icon", "*" },
        { "chat_story.chatstoryinfos.chatstorylist", "story/scene_*.bin" },
        { "date.datestageinfos.storyid", "story/scene_*.bin" },
        { "general_admire.generaladmireinfos.datejealous", "story/scene_*.bin" },
        { "general_admire.general_games.maxgamestoryid", "story/scene_*.bin" },
        { "section.maps.story_id", "story/scene_*.bin" },
        { "stage.stages.story_id", "story/scene_*.bin" },
        { "stage.stages.story_id_after_battle", "story/scene_*.bin" },
        { "vmk.levelattrs.firsttime_story_id", "story/scene_*.bin" },
    };

    std::string sheets;
    for (auto& file : std::filesystem::recursive_directory_iterator(bundled("publish")))
        if (file.path().extension() == ".plist")
            sheets += content(file.path().lexically_relative(bundled("")).string());
    for (auto& [from, pattern] : files)
        for (auto& value : values(from))
            for (auto& each : captures(value.text, "([^|]+)")) { // a general has a list of chats
                std::string name = pattern;
                if (each == "0" && name.starts_with("story/"))
                    continue;
                name.replace(name.find('*'), 1, each);
                bool found = name[0] == '#' ? sheets.find('"' + name.substr(1) + '"') != std::string::npos
                                            : std::filesystem::exists(bundled(name));
                EXPECT_TRUE(found) << value.place << ": " << name;
            }
    // The other side's gods have a file of their own.
    for (auto& god : values("Skill_General.skillinfolist[attacktype=3].emit_particleresname"))
        EXPECT_TRUE(std::filesystem::exists(bundled(god.text.insert(god.text.size() - 5, "_2")))) << god.place;
}
