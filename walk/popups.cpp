/*
 * Parses the words after the step `show` and returns an action that opens the matching popup.
 * showPopup picks a row of kShowable and reads a name or a number; the action later resolves the
 * name through the row's lookup function and hands the id to the row's opener. Many openers pass
 * their data through the game's singleton managers, so the setters have to run before the call
 * that shows the view. An unknown phrase is reported while parsing, but an unknown name or a thing
 * that the player doesn't own only when the action runs.
 */
#include "walk/popups.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/GeneralActions.h"
#include "GameUI/common/InventoryListView.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "Model/pet.pb.h"
#include "Model/skill.dynamic.pb.h"
#include "Model/skill.pb.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/ListManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/pets/PetRequests.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "walk/walk.h"

namespace walk {

namespace {

constexpr int kHuge = 999'999'999; // shown as values of other players, to check that large numbers fit on the screen
// Goes out as the first argument of the request behind "their pet", a row that sends a packet
// instead of calling a view itself.
constexpr int kSomebody = 501;

void showOwnGeneral(int id, generalDetailType type, eGeneralDetailFrom from)
{
    // Has to come first: showMyGeneralDetailView takes no arguments, so this call is the only way
    // the id, type and origin get there.
    GeneralActions::choose(id, type, from);
    GeneralManager::Instance()->showMyGeneralDetailView();
}

void showOthersGeneral(int id)
{
    GeneralManager::Instance()->setGeneralDetailData(id);
    GeneralManager::Instance()->showOthersGeneralDetailView(
        { kDetailOthers, kHuge, 100, 10, { kHuge, kHuge, kHuge, kHuge, kHuge }, 10 });
}

void showOwnEquipment(int id, BagListData::Mode mode)
{
    // The detail view is opened by the grid id of the piece that the player owns, so the id from
    // the table is translated here. A missing piece ends the step before the bag's mode is
    // changed.
    auto* piece = InventoryManager::Instance()->getEquipDynamicDataById(id);
    if (!piece)
        throw StepFailed("the player doesn't own this equipment");
    InventoryManager::Instance()->setBagListData({ mode });
    EquipManager::Instance()->showMyEquipDetailView(int(piece->gridid()));
}

void showOwnSkill(int id, BagListData::Mode mode)
{
    auto* skills = SkillManager::Instance();
    InventoryManager::Instance()->setBagListData({ mode });
    // The view wants the skill's own index(), which isn't taken for granted to equal i, so the
    // player's skills are searched for the id. If he has the same skill twice, the first one is
    // shown.
    for (int i = 0; i < skills->getDynamicDataSize(); ++i)
        if (auto* skill = skills->getSkillDataByIndex(i); skill->id() == id)
            return skills->showMySkillDataView(skill->index());
    throw StepFailed("the player doesn't own this skill");
}

void showOwnPet(int id, petDetailType type)
{
    PetManager::Instance()->setPetDetailParam({ id, type });
    PetManager::Instance()->showMyPetDetailView();
}

// The callback of both selection popups. They also pass the kind of the chosen thing, which the
// tip leaves out.
void tellPick(int, int id)
{
    Screen::tip(engine::format("Picked %d", id));
}

void showChoice(int kind)
{
    // `kind` arrives as a plain int because the openers in kShowable all share one signature; the
    // cast restores the enum type for the list.
    InventoryListView::showSeting(
        _eListTypeIndex(kind), [](auto type, int id) { tellPick(type, id); }, InventoryListView::kAnyQuality, false);
    CGame::Instance()->ShowPopup(kThingChoiceView);
}

void showGeneralsBut(int id)
{
    // ListManager is a shared instance, so the tab, the filter, the excluded id and the callback
    // are all set here instead of relying on what its last user left. Nothing resets them
    // afterwards.
    auto* list = ListManager::Instance();
    list->setListContent(kListGenerals, kListNothing, kListNothing);
    list->setCurTagIdx(0);
    list->setFilter(false, 0);
    list->setExcept(true, id);
    list->setTargeted([](auto type, int picked) { tellPick(type, picked); });
    CGame::Instance()->ShowPopup(kSelectionView);
}

void share(SHARE_TYPE type, int number)
{
    // The number is stored both as the rank and as the story's id, whichever type is shared: `show
    // shared rank 3` sets both to 3. That way one function serves both rows of kShowable.
    auto* shop = ShopManager::Instance();
    shop->setShareSceneType(type);
    shop->setShareRank(number);
    shop->setShareContent("Combat power 999999999");
    shop->setStoryId(unsigned(number));
    CGame::Instance()->ShowPopup(kSharePhotoView, true);
}

// Loads the table anew on each call and returns the id of the first row whose name is exactly
// equal, including case. `rows` must return a reference, which is why the callers' lambdas say `->
// auto&`: `found` points into the rows and is still read after the search, so they have to live as
// long as `table`.
template <class Table, class Rows>
int idInTable(const std::string& name, Rows rows)
{
    Table table;
    ModelParseUtil::loadTable(table);
    auto* found = firstWhere(std::invoke(rows, table), [&](auto& row) { return row.name() == name; });
    if (!found)
        throw StepFailed("the table has nothing named " + name);
    return int(found->id());
}

// Returns a kind of icon rather than the id of a thing. This lets "choice of" use the same
// name-to-int lookup as the other rows, with showChoice taking the kind where others take an id.
int kindNamed(const std::string& name)
{
    static constexpr std::pair<std::string_view, int> kKinds[] = { { "generals", kIconGeneral }, { "souls", kIconSoul },
        { "items", kIconItem }, { "equipment", kIconEquipment }, { "skills", kIconSkill }, { "gifts", kIconGift },
        { "fragments", kIconFragment } };
    auto* found = firstWhere(kKinds, [&](auto& row) { return row.first == name; });
    if (!found)
        throw StepFailed("there is no selection screen for " + name);
    return found->second;
}

int generalNamed(const std::string& name)
{
    return idInTable<general::generallist>(
        name, [](auto& table) -> auto& { return table.generals(); });
}

int petNamed(const std::string& name)
{
    return idInTable<pet::petlist>(
        name, [](auto& table) -> auto& { return table.petbaseinfo(); });
}

int itemNamed(const std::string& name)
{
    return idInTable<item::itemlist>(
        name, [](auto& table) -> auto& { return table.items(); });
}

int equipmentNamed(const std::string& name)
{
    return idInTable<equip::equiplist>(
        name, [](auto& table) -> auto& { return table.equips(); });
}

int skillNamed(const std::string& name)
{
    return idInTable<skill::skilllist>(
        name, [](auto& table) -> auto& { return table.skillinfolist(); });
}

// What the step `show` can open, such as `show pet "Ember Fox"` or `show pet 7`. `named` returns the id for a name; if
// it's null, only ids can be used. "pet souls" must come before "pet", because the first phrase that fits is taken.
constexpr struct {
    const char* phrase;
    int (*named)(const std::string& name);
    // Receives what `named` returned or the number from the step, which may also be a rank or a
    // kind. Being a plain function pointer, it accepts only lambdas that capture nothing.
    void (*show)(int id);
} kShowable[] = {
    { "general", generalNamed, [](int id) { openContent(kIconGeneral, id); } },
    { "souls", generalNamed, [](int id) { openLinkedContent(kIconSoul, id); } },
    { "my general", generalNamed, [](int id) { showOwnGeneral(id, kDetailOfGeneral, kDetailFromList); } },
    { "my souls", generalNamed, [](int id) { showOwnGeneral(id, kDetailOfSoul, kDetailFromList); } },
    { "formation's general", generalNamed, [](int id) { showOwnGeneral(id, kDetailOfGeneral, kDetailFromFormation); } },
    { "drawn general", generalNamed, [](int id) { showOwnGeneral(id, kDetailOfGeneral, kDetailFromCardDraw); } },
    { "their general", generalNamed, showOthersGeneral },
    { "item", itemNamed, [](int id) { openContent(kIconItem, id); } },
    { "my item", itemNamed, [](int id) { ItemManager::Instance()->showItemDetailView(id, false); } },
    { "equipment", equipmentNamed, [](int id) { openContent(kIconEquipment, id); } },
    { "my equipment", equipmentNamed, [](int id) { showOwnEquipment(id, BagListData::kOwnBag); } },
    { "formation's equipment", equipmentNamed, [](int id) { showOwnEquipment(id, BagListData::kPickEquipment); } },
    { "their equipment", equipmentNamed,
        [](int id) { EquipManager::Instance()->showOthersEquipDetailView(id, 120, 10); } },
    { "skill", skillNamed, [](int id) { openContent(kIconSkill, id); } },
    { "my skill", skillNamed, [](int id) { showOwnSkill(id, BagListData::kOwnBag); } },
    { "formation's skill", skillNamed, [](int id) { showOwnSkill(id, BagListData::kPickSkill); } },
    { "composed skill", skillNamed, [](int id) { showOwnSkill(id, BagListData::kFromCompose); } },
    { "their skill", skillNamed, [](int id) { SkillManager::Instance()->showOthersSkillDataView(id, 10); } },
    { "pet souls", petNamed, [](int id) { openContent(kIconPetSoul, id); } },
    { "pet", petNamed, [](int id) { openContent(kIconPet, id); } },
    { "my pet souls", petNamed, [](int id) { showOwnPet(id, kDetailOfSouls); } },
    { "my pet", petNamed, [](int id) { showOwnPet(id, kDetailOfPet); } },
    { "their pet", petNamed, [](int id) { DataPacketFactory::send_ZQCMD_CSC_PET_INFO(kSomebody, id); } },
    { "shared rank", nullptr, [](int rank) { share(kShareRanking, rank); } },
    { "shared story", nullptr, [](int id) { share(kShareStory, id); } },
    // Each of the next two rows opens a popup in which the player chooses something. Then a tip shows "Picked" and the
    // id of the choice.
    { "choice of", kindNamed, showChoice },
    { "generals but", generalNamed, showGeneralsBut },
};

}

StepAction showPopup(StepParser& words)
{
    for (auto& row : kShowable)
        if (words.take(row.phrase)) {
            // A number is taken as the id even where names are possible: `show pet 7` gives id 7
            // and an empty name, while `show pet "Ember Fox"` gives the name and an id of 0 that
            // is never used. Rows without `named` go straight to words.number().
            const bool isNamed = row.named && !words.isAtNumber();
            const auto name = isNamed ? words.wording().text() : "";
            const int id = isNamed ? 0 : int(words.number());
            // The action outlives this call, so the name and id are copied into it. The row can be
            // held by reference because kShowable exists for the whole run. Looking up the name in
            // here also means that no table is loaded while a script is merely parsed.
            return [=, &row](Walk& walk) {
                row.show(isNamed ? row.named(name) : id);
                walk.frame();
            };
        }
    throw StepSyntaxError("unknown detail; kShowable in walk/popups.cpp lists all");
}

}
