/*
 * Turns the script's step "show" into calls on the game's managers. showDetail() matches the words
 * against the table kShowable, reads an id or a name, and returns a deed that runs later. Only
 * then is a name looked up in the game's tables, and the row's function is called with the id. The
 * managers are shared singletons, so these functions store the settings there before they open a
 * view.
 */
#include "walk/details.h"

#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/GeneralDeeds.h"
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

constexpr int kHuge = 999'999'999; // what other players have, to see that it fits
constexpr int kSomebody = 501;

void showOwnGeneral(int id, generalDetailType type, eGeneralDetailFrom from)
{
    GeneralDeeds::choose(id, type, from);
    GeneralManager::Instance()->showMyGeneralDetailView();
}

void showOthersGeneral(int id)
{
    GeneralManager::Instance()->setGeneralDetailData(id);
    GeneralManager::Instance()->showOthersGeneralDetailView(
        { kDetailOthers, kHuge, 100, 10, { kHuge, kHuge, kHuge, kHuge, kHuge }, 10 });
}

// The view is opened with the piece's gridid(), not with its id, so the player must own the piece.
// If not, this throws before the bag's mode is changed.
void showOwnEquipment(int id, BagListData::Mode mode)
{
    auto* piece = InventoryManager::Instance()->getEquipDynamicDataById(id);
    if (!piece)
        throw Stuck("the player has no such piece");
    InventoryManager::Instance()->setBagListData({ mode });
    EquipManager::Instance()->showMyEquipDetailView(int(piece->gridid()));
}

void showOwnSkill(int id, BagListData::Mode mode)
{
    auto* skills = SkillManager::Instance();
    InventoryManager::Instance()->setBagListData({ mode });
    // The view takes the skill's index(), so the player's skills are searched for the id. The
    // first match wins, and the throw below is reached only if there is none.
    for (int i = 0; i < skills->getDynamicDataSize(); ++i)
        if (auto* skill = skills->getSkillDataByIndex(i); skill->id() == id)
            return skills->showMySkillDataView(skill->index());
    throw Stuck("the player has no such skill");
}

void showOwnPet(int id, petDetailType type)
{
    PetManager::Instance()->setPetDetailParam({ id, type });
    PetManager::Instance()->showMyPetDetailView();
}

void tellPick(int, int id)
{
    Screen::tip(engine::format("Picked %d", id));
}

void showChoice(int kind)
{
    // The kind is one of the kIcon constants from kindNamed(), or a number from the script. It's
    // only cast here, so the values of both enumerations have to agree.
    InventoryListView::showSeting(
        _eListTypeIndex(kind), [](auto type, int id) { tellPick(type, id); }, InventoryListView::kAnyQuality, false);
    CGame::Instance()->ShowPopup(kThingChoiceView);
}

void showGeneralsBut(int id)
{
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
    auto* shop = ShopManager::Instance();
    shop->setShareSceneType(type);
    // The number is stored both as the rank and as the story's id, so one function serves both
    // types.
    shop->setShareRank(number);
    shop->setShareContent("Combat power 999999999");
    shop->setStoryId(unsigned(number));
    CGame::Instance()->ShowPopup(kSharePhotoView, true);
}

// Loads the table at each call and takes the first row with exactly this name; a second row of the
// same name can only be reached by its id. `rows` selects the list of rows, because its accessor
// differs from table to table. `found` points into the local table, so only the id may leave the
// function.
template <class Table, class Rows>
int idInTable(const std::string& name, Rows rows)
{
    Table table;
    ModelParseUtil::loadTable(table);
    auto* found = firstWhere(std::invoke(rows, table), [&](auto& row) { return row.name() == name; });
    if (!found)
        throw Stuck("nothing is called " + name);
    return int(found->id());
}

int kindNamed(const std::string& name)
{
    static constexpr std::pair<std::string_view, int> kKinds[] = { { "generals", kIconGeneral }, { "souls", kIconSoul },
        { "items", kIconItem }, { "equipment", kIconEquipment }, { "skills", kIconSkill }, { "gifts", kIconGift },
        { "fragments", kIconFragment } };
    auto* found = firstWhere(kKinds, [&](auto& row) { return row.first == name; });
    if (!found)
        throw Stuck("nobody has to choose among " + name);
    return found->second;
}

// Looks for the words anywhere in the phrase: "formation's equipment" searches the equipment, and
// "my pet souls" the pets. What matches none of them, such as "souls", is looked up among the
// generals. A new phrase that contains one of these words by chance would be sent to that table.
int idOfNamed(std::string_view phrase, const std::string& name)
{
    auto isOf = [=](auto kind) { return phrase.find(kind) != phrase.npos; };
    if (isOf("choice"))
        return kindNamed(name);
    if (isOf("pet"))
        return idInTable<pet::petlist>(
            name, [](auto& table) -> auto& { return table.petbaseinfo(); });
    if (isOf("item"))
        return idInTable<item::itemlist>(
            name, [](auto& table) -> auto& { return table.items(); });
    if (isOf("equipment"))
        return idInTable<equip::equiplist>(
            name, [](auto& table) -> auto& { return table.equips(); });
    if (isOf("skill"))
        return idInTable<skill::skilllist>(
            name, [](auto& table) -> auto& { return table.skillinfolist(); });
    return idInTable<general::generallist>(
        name, [](auto& table) -> auto& { return table.generals(); });
}

// Each is followed by a name in quotes, or by an id of its table. A phrase stands before those that it begins with.
constexpr struct {
    const char* phrase;
    // A plain function pointer, so the table's lambdas can't capture anything. What a call needs
    // besides the id is fixed in its row.
    void (*show)(int id);
} kShowable[] = {
    { "general", [](int id) { openContent(kIconGeneral, id); } },
    { "souls", [](int id) { openLinkedContent(kIconSoul, id); } },
    { "my general", [](int id) { showOwnGeneral(id, kDetailOfGeneral, kDetailFromList); } },
    { "my souls", [](int id) { showOwnGeneral(id, kDetailOfSoul, kDetailFromList); } },
    { "formation's general", [](int id) { showOwnGeneral(id, kDetailOfGeneral, kDetailFromFormation); } },
    { "drawn general", [](int id) { showOwnGeneral(id, kDetailOfGeneral, kDetailFromCardDraw); } },
    { "their general", showOthersGeneral },
    { "item", [](int id) { openContent(kIconItem, id); } },
    { "my item", [](int id) { ItemManager::Instance()->showItemDetailView(id, false); } },
    { "equipment", [](int id) { openContent(kIconEquipment, id); } },
    { "my equipment", [](int id) { showOwnEquipment(id, BagListData::kOwnBag); } },
    { "formation's equipment", [](int id) { showOwnEquipment(id, BagListData::kPickEquipment); } },
    { "their equipment", [](int id) { EquipManager::Instance()->showOthersEquipDetailView(id, 120, 10); } },
    { "skill", [](int id) { openContent(kIconSkill, id); } },
    { "my skill", [](int id) { showOwnSkill(id, BagListData::kOwnBag); } },
    { "formation's skill", [](int id) { showOwnSkill(id, BagListData::kPickSkill); } },
    { "composed skill", [](int id) { showOwnSkill(id, BagListData::kFromCompose); } },
    { "their skill", [](int id) { SkillManager::Instance()->showOthersSkillDataView(id, 10); } },
    { "pet souls", [](int id) { openContent(kIconPetSoul, id); } },
    { "pet", [](int id) { openContent(kIconPet, id); } },
    { "my pet souls", [](int id) { showOwnPet(id, kDetailOfSouls); } },
    { "my pet", [](int id) { showOwnPet(id, kDetailOfPet); } },
    { "their pet", [](int id) { DataPacketFactory::send_ZQCMD_CSC_PET_INFO(kSomebody, id); } },
    { "shared rank", [](int rank) { share(kShareRanking, rank); } },
    { "shared story", [](int id) { share(kShareStory, id); } },
    { "choice of", showChoice }, // "choice of souls"; these two answer a pick with the tip "Picked ID"
    { "generals but", showGeneralsBut },
};

}

Deed showDetail(Words& words)
{
    // The first phrase that fits is taken. For "pet souls 3", an earlier row "pet" would leave
    // "souls 3" behind, which starts with neither a number nor a quoted name.
    for (auto& row : kShowable)
        if (words.take(row.phrase)) {
            // -1 means that a name follows, so ids have to be 0 or more. "their pet 7" gives 7,
            // and later asks for pet 7 of player 501.
            const int id = words.isAtNumber() ? int(words.number()) : -1;
            const auto name = id < 0 ? words.wording().text() : "";
            // Runs when the walk reaches the step, so the id and the name are copied; the row can
            // stay a reference, because kShowable lives as long as the program. An unknown name
            // therefore throws Stuck during the walk, but an unknown phrase throws Misspelt before
            // there is a deed.
            return [=, &row](Walk& walk) {
                row.show(id < 0 ? idOfNamed(row.phrase, name) : id);
                walk.frame();
            };
        }
    throw Misspelt("that can't be shown; walk/details.cpp lists what can");
}

}
