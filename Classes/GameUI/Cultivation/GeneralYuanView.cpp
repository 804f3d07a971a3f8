/*
 * Lets the player choose a card, either another general or a piece of equipment, and one of three
 * strengths for the fate that it adds to this general. The shared selection list reports the card
 * to callbackForList(), which stores it in the YuanManager, calls setFateData() and then draws the
 * three slots from the manager's fates. Clicking a slot stores its index there too, and
 * "btn_fujia" asks the manager to add the fate. Since the manager may hold an older card, that
 * button stays disabled until a card is chosen on this screen.
 */
#include "GameUI/Cultivation/GeneralYuanView.h"

#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/Cultivation/YuanResultView.h"
#include "GameUI/General/GeneralDetail.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "Model/inventory.pb.h"
#include "Model/item.pb.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

bool GeneralYuanView::init()
{
    if (!initCultivation("publish/Common/UI/fuyuan_layer.ccbi", 0.3f) || !showCard(kPortrait, generalId()))
        return false;
    for (int i = 0; auto& slot : m_slots) {
        // Slots count from 0 but the scene's names from 1, so slot 0 goes into "card_node_01" and
        // reacts to "card_btn_01".
        slot = fillPlaceholder(
            *scene(), format("card_node_0%d", i + 1), ZQCCBNode::create("publish/Common/UI/fuyuan_pz.ccbi"));
        // A slot without a parent wasn't placed in the scene. Stopping here lets the other methods
        // use the entries of m_slots without checking for null.
        if (!slot || !slot->getParent())
            return false;
        // Captures `i` by value, so each button keeps its own slot number after the loop has moved
        // on.
        bind(
            format("card_btn_0%d", i + 1), [this, i] { onClickCardBtn(i); }, kTouchUp);
        ++i;
    }
    // Must be read before showFate() moves the name. One slot is enough, because all three are
    // created from the same file.
    m_slots[0]->with<Node>("item_name", [this](Node& name) { m_itemNameX = name.getPositionX(); });
    bind({ { "right_select_btn", &GeneralYuanView::onClickSelectBtn, kTouchUp },
        { "btn_choose", &GeneralYuanView::onClickSelectBtn, kTouchUp },
        { "btn_fujia", [] { YuanManager::Instance()->addition(); }, kTouchUp },
        { "btn_cancel", &GeneralYuanView::onClickCancelBtn, kTouchUp },
        { "btn_exit", &GeneralYuanView::onClickCancelBtn, kTouchUp } });
    assumeDoneOnReconnect(*this, { ZQCMD_CSC_GENERAL_ADD_ADDITION_FATE }, &GeneralYuanView::onClickCancelBtn);
    scene()->setBtnEnable("btn_choose", false);
    scene()->setBtnEnable("btn_fujia", false); // the manager may still have a card for another general
    ListManager::Instance()->setCurTagIdx(0); // the list of cards begins with the generals
    showLevels(kPortrait, generalId());
    return true;
}

void GeneralYuanView::refresh()
{
    showPurse();
    for (int i = 0; auto* slot : m_slots) {
        // There may be no fate yet, for example before a card is chosen, and such a slot is left
        // alone. The index advances inside the call, so that `continue` can't put slots and fates
        // out of step.
        auto* fate = YuanManager::Instance()->getFadeInfo(i++);
        if (!fate)
            continue;
        const int count = owned(int(fate->cost_item_id()));
        slot->setLableTTF("item_num_down", count);
        // If the player has too few of the item, its label turns red, and stays red until they choose another card.
        if (count < int(fate->cost_item_num()))
            Cost::markShort(*slot, "item_num_down", true);
    }
}

void GeneralYuanView::onClickSelectBtn()
{
    auto* list = ListManager::Instance();
    list->setListContent(kListGenerals, kListEquipment, kListNothing);
    list->setTargeted(Callback(this, &GeneralYuanView::callbackForList));
    list->setSortType(kByLevel);
    // Leaves this general out of the list, because a fate binds it to another card.
    list->setExcept(true, generalId());
    CGame::Instance()->ShowPopup(kSelectionView, true);
}

void GeneralYuanView::callbackForList(LIST_CONTENT_TYPE type, int value)
{
    scene()->runAnimationByName("After Timeline");
    scene()->setBtnEnable("btn_choose", true);
    scene()->setBtnEnable("btn_fujia", true);
    scene()->setChildVisible("node_fujia", false);
    // Removes the previous card before the new one is added to the same node.
    node("node_right").removeAllChildren();
    // The meaning of `value` depends on the type: for a general it is the id, for equipment the
    // row in the sorted inventory.
    if (type == kListGenerals)
        chooseGeneral(value);
    else if (type == kListEquipment)
        chooseEquipment(value);

    // Takes no arguments, so the card's type and id must be in the manager by now. The slots are
    // drawn afterwards, because they read the resulting fates.
    YuanManager::Instance()->setFateData();
    for (int slot = 0; slot < int(m_slots.size()); ++slot)
        showFate(slot);
    // A new card starts with the first strength selected, whichever slot was selected for the
    // previous card.
    onClickCardBtn(0);
}

void GeneralYuanView::chooseGeneral(int id)
{
    YuanManager::Instance()->setListType(kGeneralCard);
    YuanManager::Instance()->setCardID(id);
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(id);
    if (!info)
        return;
    GeneralCard::show(*scene(), "node_right", id);
    nameCard("publish/font/card_name1.fnt", info->name(), info->classlevel());
}

void GeneralYuanView::chooseEquipment(int row)
{
    // A row is valid only for the inventory's current order, so it is turned into an item id at
    // once, and the id is what the manager keeps.
    auto* entry = InventoryManager::Instance()->getsortedItem(row);
    // A missing entry also gives a null `info`, so the single check below covers both lookups.
    auto* info = entry ? EquipManager::Instance()->getEquipInfo(int(entry->itemid())) : nullptr;
    if (!info)
        return;
    YuanManager::Instance()->setListType(kEquipmentCard);
    YuanManager::Instance()->setCardID(int(entry->itemid()));
    if (auto* picture = fillPlaceholder(*scene(), "node_right", Sprite::create(Pictures::equipIcon(info->iconsmall()))))
        picture->setScale(1.7f); // fills the space of a card
    nameCard("publish/font/zhuangbei_name.fnt", info->name(), int(info->quality2()));
}

void GeneralYuanView::nameCard(const char* font, const std::string& name, int rating)
{
    // Generals and equipment use different bitmap fonts for their names, so the font is set again
    // for each card, before the text.
    node<BitmapLabel>("select_name").setFontFile(font);
    showVerticalText(*scene(), "select_name", name);
    showRating(*scene(), "rightPinjiNode", rating);
}

void GeneralYuanView::showFate(int slot)
{
    auto* fate = YuanManager::Instance()->getFadeInfo(slot);
    if (!fate)
        return;
    auto& file = *m_slots[size_t(slot)];
    const int item = int(fate->cost_item_id());
    file.setSpriteFrame("bg", fateFrame(slot, ""));
    file.setChildVisible("hua", false);
    file.setChildVisible("costs", true);
    file.setLableTTF("item_num_up", format("/%d", fate->cost_item_num()));
    file.setLableTTF("item_num_down", owned(item));
    // Passes the comparison's result either way, so that a label left red by the previous card is
    // reset. refresh() only ever marks it.
    Cost::markShort(file, "item_num_down", owned(item) < int(fate->cost_item_num()));
    if (auto* info = ItemManager::Instance()->getItemInfo(item))
        file.setLableTTF("item_name", info->name());
    // Measures the number after its text is set, and moves the name left by that width less 10.
    // With an original x of 100 and a number 36 wide, the name goes to 74. Starting from
    // m_itemNameX instead of the current position keeps the name from drifting with each new card.
    file.setChildPosX("item_name", m_itemNameX - file.getChildContentSize("item_num_down").width + 10);
    Cost::showPrice(file, "silver_num", Character::Instance()->getSilver(), fate->cost_silver());
}

void GeneralYuanView::onClickCardBtn(int slot)
{
    YuanManager::Instance()->setFateIndex(slot);
    // Runs an animation on all three slots, so that the one selected before returns to its default
    // look.
    for (int i = 0; auto* file : m_slots)
        file->runAnimationByName(i++ == slot ? "Select Timeline" : "Default Timeline");
}

void GeneralYuanView::onClickCancelBtn()
{
    // Goes back first, so that the general's details are open when withView() looks for them. They
    // then show the tab for fates.
    backToFrom();
    withView<GeneralDetail>(kGeneralView, [](auto& detail) { detail.setTag(kDetailFates); });
}
