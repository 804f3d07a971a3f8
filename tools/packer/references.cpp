// Checks that the tables fit together. What a table refers to must exist in another table or in the bundle, keys must
// be unique, and the client must be able to show the texts.
#include "tools/packer/table_reader.h"

#include <algorithm>

namespace pack {

namespace {

// The tables below use these paths as targets, and `keys` lists them again, so the ids that others
// refer to are also checked for being unique. Variables of one file are initialised from top to
// bottom, so these have to stay above the tables that copy them.
const std::string generals = "general.generals.id", items = "item_new.items.id", equips = "equip_new.equips.id",
                  skills = "Skill_General.skillinfolist.id", gifts = "general_admire.gifts.id",
                  pets = "pet_all_info.petBaseInfo.id", stages = "stage.stages.id", awards = "stage.awards.id",
                  series = "card_gallery.series.series_id", awardLists = "reward.rewarditemlist.awardlist_id";

// One rule for Check::isNamed: each id in the field `from` must occur in the field `to`. Either
// may join several paths with bars. With the default `lowest` of 0, just negative ids are left out
// and a 0 must exist; entries whose 0 stands for nothing set it to 1. If `ids` is set, a text
// without a match is accepted, since it yields no id.
struct Reference {
    std::string from, to;
    // Lower values don't refer to anything.
    long long lowest = 0;
    // For ids within a text: a regular expression whose first group matches them.
    const char* ids = nullptr;
    // Each id is divided by this number before it's looked up. The number is 8 for fragments of skills, because a
    // fragment's id is 8 * the skill's id + the fragment's number.
    int divisor = 1;
};

// A field may stand in several entries, which must all hold. From "12|34" the expression
// "([0-9]+)[|]" takes 12 and "[|]([0-9]+)" takes 34, so the two entries for id=14 cover both sides
// of the bar. "[[]3-([0-9]+)" takes 105 from "[3-105". A `lowest` of 4000000 skips 3999999 but has
// 4000000 looked up.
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
    // Single values of the global table
    { "global.globals[id=5].strvalue", items, 0, "([0-9]+)[|]" },
    { "global.globals[id=9].intvalue", items },
    { "global.globals[id=12].intvalue", "box.box_reviews.id", 4000000 },
    { "global.globals[id=14].strvalue", generals, 0, "([0-9]+)[|]" },
    { "global.globals[id=14].strvalue", generals, 0, "[|]([0-9]+)" },
    { "global.globals[id=19].intvalue|global.globals[id=20].intvalue", items, 4000000 },
};

// A reward consists of a kind and an id. The number of the kind says which table contains the id, but its meaning
// differs between lists of rewards.
struct Kinds {
    // planReferences combines each of these lists with each pair in `to`, so lists can share an
    // entry only if the numbers mean the same in all of them.
    std::vector<std::string> lists; // the lists of rewards that number the kinds in the same way
    std::string kind, id; // the names of the fields that contain a reward's kind and id
    std::vector<std::pair<int, std::string>> to; // the number of each kind, and the table with its ids
};

// The bar makes Check::ids gather the ids of both tables in one set. This is for kinds that don't
// tell the two apart: an id passes if either table has it.
const std::string things = items + "|" + equips;
// Kinds that aren't listed here aren't checked by this table. Fragments of skills, kind 11 in
// vmk.exchange and kind 8 in stage.awards.ex_first, are left out because their ids must be divided
// first; planReferences checks them separately. Don't copy numbers between entries: 3 means an
// item in the first one, but a general in vmk.exchange.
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

// The rows with the ids 6 to 10 need two more files each. For the value "x" these are x01.ccbi and
// x02.ccbi, besides the x.ccbi that `files` demands for all buildings.
auto* beasts = "league_all_info.buildingInfos[id=6].ccb_path|league_all_info.buildingInfos[id=7].ccb_path|"
               "league_all_info.buildingInfos[id=8].ccb_path|league_all_info.buildingInfos[id=9].ccb_path|"
               "league_all_info.buildingInfos[id=10].ccb_path";
// A field with several entries needs all of their files: the model_res "a" needs both a.png and
// a_m.png. Each pattern must contain a '*', because isInBundle replaces it without testing that
// it's there, and std::string::replace throws if it isn't. A bare "*" means that the value is
// already the whole path. "#vip*.png" turns 3 into the picture vip3.png.
struct {
    // For each value of the table's field `from`, the bundle must contain `file`, where '*' stands for the value. If
    // `file` begins with '#', it's the name of a picture that may be on any sprite sheet.
    const char *from, *file;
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

// The values of each of these fields must be unique.
const std::string keys[] { generals, items, equips, skills, gifts, pets, stages, awards, series, awardLists,
    "general.generals.name", "pet_all_info.petBaseInfo.name", "battle.battlenpcs.name", "item_new.items.name",
    "equip_new.equips.name", "Skill_General.impactinfolist.id", "section.maps.id", "battle.battlemaps.id",
    "battle.battlenpcs.id", "stage.battles.fights.id", "storeitems.storeitems.id", "activity.activities.id",
    "activity.dmi.id", "vmk.dialogs.id", "vmk.exchange.id", "title_new.titles.id", "SystemNotice.notices.id",
    "league_all_info.leagueMonsterGrowInfos.index" };

// The texts in these fields must be entirely inside markup tags, because the client doesn't show what is outside of
// them.
const std::string marked[] { "item_new.items.desc", "equip_new.equips.desc", "title_new.titles.getdesc",
    "guide.guideinfos.tip_text", "SystemNotice.notices.content", "general_admire.gifts.des",
    "vip.vip_addition_list.des", "activity.activities.closedesc", "activity.hdxInfos.tips1", "activity.hdxInfos.tips2",
    "league_all_info.buildinggrowingInfos.des1", "global.globals[id=12].dstrvalue" };

// The types of the values that the client fills into these texts. "ds" means a number, followed by a string. If `all`
// is false, a text may leave out the last values.
struct {
    // Check::takes compares `arguments` with what valuesOf finds in the text, so the order of the
    // letters matters. An empty string together with `all` means that the text may not take any
    // values.
    const char *path, *arguments;
    // With "ddd" and false, a text may take "", "d", "dd" or "ddd", but not "ds". With true, it
    // must take exactly "ddd".
    bool all;
} const formats[] {
    { "Skill_General.skillinfolist.shortdesc", "ddd", false },
    { "vip.vip_addition_list.des", "d", true },
    { "box.treasureboxes.box_des", "ds", true },
    { "activity.hdxInfos.tips1", "s", true },
    { "guide.guideinfos.tip_text", "", true },
    { "general.generals.desc|general.generaldialogs.dialogs.content|stage.stages.name|stage.stages.desc", "", true },
    { "item_new.items.desc|equip_new.equips.desc|general_admire.gifts.des|SystemNotice.notices.content", "", true },
};

// Each check method applies one sort of rule and reports breaches to the plan without stopping at
// the first, so one run lists them all. The methods can be called in any order, as they share no
// state but the cache in m_ids.
class Check {
public:
    // The Check owns neither the plan nor the tables, so both must outlive it. m_tables is a plain
    // reference, which requires tablesOf to return one to an object that stays alive.
    explicit Check(Plan& plan)
        : m_plan(plan)
        , m_tables(tablesOf(plan.sources))
    {
    }

    void isNamed(const Reference& reference)
    {
        auto& known = ids(reference.to);
        if (known.empty())
            return; // the bundle doesn't contain that table
        for (auto& value : m_tables.values(reference.from))
            for (auto& text : reference.ids ? captures(value.text, reference.ids) : std::vector { value.text }) {
                // atoll reads the number at the start of the text and gives 0 if there is none. An
                // empty field therefore counts as the id 0, which is looked up if `lowest` is 0
                // and skipped if it's 1.
                const long long id = std::atoll(text.c_str());
                // `lowest` is compared with the id as it's written, before the division. The
                // fragment 203 = 8 * 25 + 3 belongs to the skill 203 / 8 = 25, since the division
                // drops the remainder. The message names 203, the number that can be found in the
                // table.
                if (id >= reference.lowest && !known.contains(id / reference.divisor))
                    m_plan.mistake(value.place + " names " + text + ", which isn't in " + reference.to);
            }
    }

    // Looks up one file or picture for each part of each value. An empty value has no parts, so it
    // demands nothing, and neither does an empty part between two bars.
    void isInBundle(const std::string& from, const std::string& pattern)
    {
        for (auto& value : m_tables.values(from))
            for (auto& each : captures(value.text, "([^|]+)")) { // some values are lists, separated by bars
                auto name = pattern;
                // In story fields 0 stands for no story, so "0|12" demands just scene_12.bin.
                // Under other patterns 0 is a name like any other.
                if (each == "0" && name.starts_with("story/"))
                    continue;
                name.replace(name.find('*'), 1, each);
                // The '#' is tested after the value has been filled in. With the pattern "*", a
                // value that itself begins with '#' is therefore looked up on the sprite sheets
                // too.
                if (name[0] == '#' ? !m_plan.hasFrameNamed(name.substr(1)) : !m_plan.has(name))
                    m_plan.mistake(value.place + " names " + name + ", which isn't in the bundle");
            }
    }

    void standsOnce(const std::string& path)
    {
        // Maps each text to the place where it first stood. emplace keeps an existing entry, so a
        // third use is also reported with the first place. The texts themselves are compared: 7
        // and 07 differ, while two empty texts count as a repetition.
        std::map<std::string, std::string> places;
        for (auto& value : m_tables.values(path))
            if (auto [first, isNew] = places.emplace(value.text, value.place); !isNew)
                m_plan.mistake(value.place + ": " + value.text + " is used twice, also in " + first->second);
    }

    // captures returns nothing unless the expression, which is anchored at both ends, matches the
    // whole text. It accepts a series of N tags and S elements. An S may begin with a C that holds
    // 0x and six hex digits, then comes text, and an A may follow as its last part. Text before,
    // between or after these elements is reported, and so is text that follows an A inside an S.
    // Empty texts are let through first, because the expression needs at least one element.
    void isMarked(const std::string& path)
    {
        for (auto& value : m_tables.values(path))
            if (!value.text.empty()
                && captures(value.text, "^((<S>(<C>0x[0-9A-Fa-f]{6}</C>)?[^<>]*(<A>[^<>]+</A>)?</S>|<N>)+)$").empty())
                m_plan.mistake(value.place + " has text outside its markup: " + value.text);
    }

    void takes(const std::string& path, const std::string& arguments, bool all)
    {
        // A null result of valuesOf is tested first, because it can't be dereferenced, and is a
        // mistake whatever `arguments` says. Otherwise `all` decides between an exact comparison
        // and one that also accepts the beginning of `arguments`.
        for (auto& value : m_tables.values(path))
            if (auto taken = valuesOf(value.text);
                !taken || (all ? *taken != arguments : !arguments.starts_with(*taken)))
                m_plan.mistake(value.place + " has placeholders that don't match its values: " + value.text);
    }

private:
    const std::set<long long>& ids(const std::string& path)
    {
        // try_emplace adds an empty set for a new path and leaves a known one as it is. A path
        // without values thus stays in the map and isn't read again, and isNamed takes its empty
        // set for a missing table. std::map doesn't move its elements, so the returned reference
        // stays valid when further paths are added.
        auto [known, isNew] = m_ids.try_emplace(path);
        if (isNew)
            for (auto& value : m_tables.values(path))
                known->second.insert(value.number());
        return known->second;
    }

    Plan& m_plan;
    Tables& m_tables;
    // The key is the path as it's written, so `things` has a set of its own beside those of
    // `items` and `equips`. The sets are never refreshed, so the tables must not change while the
    // Check is in use.
    std::map<std::string, std::set<long long>> m_ids;
};

}

// Call this after the files and pictures have been put into the plan, because isInBundle asks the
// plan for them and reports those it doesn't find.
void planReferences(Plan& plan)
{
    if (!plan.mistakes().empty())
        return; // a file with a mistake would be reported again as missing
    // One Check serves all the loops, so sets of ids that the first loop has read are used again
    // by the next two.
    Check check(plan);
    for (auto& reference : references)
        check.isNamed(reference);
    // The number of the kind becomes a condition in the path. For the first list and kind 1 this
    // gives "reward.rewarditemlist.award[type=1].id", whose ids must be in `generals`. The last
    // argument is `lowest`: with 1, a reward with the id 0 is skipped.
    for (auto& kind : kinds)
        for (auto& list : kind.lists)
            for (auto& [number, to] : kind.to)
                check.isNamed({ list + "[" + kind.kind + "=" + std::to_string(number) + "]." + kind.id, to, 1 });
    // Entries of `kinds` can't carry a divisor, so these two are written out. nullptr makes the
    // whole text the id, and 8 turns a fragment's id into its skill's.
    for (auto* fragments : { "vmk.exchange[award_type=11].award_id", "stage.awards.ex_first[type=8].id" })
        check.isNamed({ fragments, skills, 0, nullptr, 8 });
    for (auto& [from, pattern] : files)
        check.isInBundle(from, pattern);
    // Each path gets a call and thus a map of its own, so the same id may occur in two tables, but
    // not twice in one.
    for (auto& path : keys)
        check.standsOnce(path);
    for (auto& path : marked)
        check.isMarked(path);
    // Some fields, such as item_new.items.desc, are also in `marked`. The two checks don't know of
    // each other, so one text can be reported by both.
    for (auto& [path, arguments, all] : formats)
        check.takes(path, arguments, all);
}

}
