/*
 * Fills one scene with widgets on five tabs and takes their contents from the tables of the model
 * managers. init loads the scene, reads the tables, sets up the tabs and then fills the groups one
 * after another; that order matters, since the groups look up nodes in the scene and entries in
 * the tables. Later changes come from buttons and from the strip of elements. The chosen element
 * decides which generals the cards show and which one is won, and m_score holds the number that
 * the counter rolls to.
 */
#include "App/Lists.h"
#include "engine/action/actions.h"
#include "engine/draw/render_texture.h"
#include "Extensions/RenderTextureFactory.h"
#include "Framework/ResultTip.h"
#include "Framework/TabStrip.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/EquipValue.h"
#include "GameUI/common/ExpBar.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/NumberScrollLabel.h"
#include "GameUI/common/PagedIcons.h"
#include "GameUI/common/Placeholders.h"
#include "GameUI/common/PlayerRow.h"
#include "GameUI/common/PopGeneralDialog.h"
#include "GameUI/common/ResultDropItem.h"
#include "GameUI/common/SlotFrame.h"
#include "GameUI/common/ThingIcon.h"
#include "Model/equip.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/Elements.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/UserManager.h"
#include "ModelManager/VipManager.h"
#include "tools/gallery/page.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kClasses = 5, kSword = 1000050, kSkillPiece = 65 * 8 + 2;
// One skill for each of the six columns of slots. showSlots also uses the position in this array
// as the offset of an element.
constexpr int kSkillsOfElements[] = { 16, 730, 125, 28, 211, 65 };

// Returns the id of a general of this quality, preferably with this element. If `quality` is 0, any quality will do.
int someGeneral(int quality, int element)
{
    int found = GeneralCard::kNobody;
    // The first general of the right quality is taken whatever its element; after that only a
    // matching element replaces it. Say ids 11, 12 and 13 have the quality, and 12 and 13 the
    // element: the result is 13. Without a match it stays 11, and without the quality it stays
    // kNobody. The test relies on kNobody being negative.
    for (auto& general : GeneralManager::Instance()->getStaticList().generals())
        if ((quality == 0 || int(general.class_()) == quality) && (found < 0 || int(general.element()) == element))
            found = int(general.id());
    return found;
}

// Returns the first piece of this quality. The table must contain one, because the result of the
// search is used directly. The reference points to the manager's piece and not into the local
// list, so it stays valid after the return.
const equip::equipinfo& someEquipment(int quality)
{
    auto all = EquipManager::Instance()->getEquips();
    return **std::ranges::find(all, quality, [](auto* piece) { return int(piece->quality()); });
}

// Shows the widgets of Classes/GameUI/common/, with things from the game's own tables.
class SharedPage : public SceneOwner<Page> {
public:
    bool init() override
    {
        if (!loadScene("publish/gallery/shared.ccbi"))
            return false;
        addFeatures();
        // The tables are read before any widget is filled, because someGeneral and someEquipment
        // search them.
        for (auto* table : std::initializer_list<ModelBaseManager*> { GeneralManager::Instance(),
                 SkillManager::Instance(), EquipManager::Instance(), ItemManager::Instance(), PetManager::Instance(),
                 EmotionManager::Instance(), VipManager::Instance() })
            table->readLocalData();
        // The handler is empty because init fills the contents of the five tabs in advance, and
        // choosing one calls for no more work.
        m_tabs.setUp(
            *this,
            { { "tab1", "Cards", "cards" }, { "tab2", "Things", "things" }, { "tab3", "Slots", "slots" },
                { "tab4", "Rows", "rows" }, { "tab5", "Lights", "lights" } },
            [] {}, kWindowTab);
        setUpCards();
        showThings();
        showSlots();
        showRows();
        setUpGains();
        setUpLights();
        return true;
    }

private:
    void setUpCards()
    {
        std::vector<TabStrip::Tab> elements;
        // The tabs are added in the order of the elements, so that a tab's index plus
        // kElementPlain gives its element. showCards and win depend on this.
        for (int element = kElementPlain; element <= kElementFire; ++element) {
            elements.push_back({ .holder = format("element%d", element), .button = format("btn_element%d", element) });
            showElement(*scene(), format("sign%d", element), element);
        }
        m_elements.setUp(*this, elements, &SharedPage::showCards);
        // The number is captured by value, so each button keeps the quality it was bound with.
        for (int quality = 1; quality <= kClasses; ++quality)
            bind(format("btn_card%d", quality), [=, this] { win(quality); });
        bind("btn_won", [this] { node("won").setVisible(false); });
        // Fills the cards for the element that is selected at the start; later the strip calls
        // showCards itself.
        showCards();
    }

    void showCards()
    {
        const int element = kElementPlain + m_elements.selected();
        // The first card shows what the widget looks like without a general.
        GeneralCard::show(*scene(), "card0", GeneralCard::kNobody);
        for (int quality = 1; quality <= kClasses; ++quality)
            if (auto* card = GeneralCard::show(*scene(), format("card%d", quality), someGeneral(quality, element)))
                showElement(*card, "icon_element", element); // shows the chosen element even if the general has another
    }

    void win(int quality)
    {
        // Searches in the same way as showCards, so the general that is won is the one on the
        // pressed card.
        const int general = someGeneral(quality, kElementPlain + m_elements.selected());
        auto* card = fillPlaceholder(*scene(), "won_card", GeneralCard::createWon(general, 5 * quality));
        // The panel stays up until btn_won hides it again.
        node("won").setVisible(true);
        card->runAnimationByName("mov");
        GeneralCard::flySouls(*card->member("node_particles"), 300, 0.4f);
        // The dialog is put into the scene first and then told which general speaks.
        fillPlaceholder(*scene(), "speech", PopGeneralDialog::create())->showDialog(general);
    }

    void showThings()
    {
        const Thing things[] = { { kIconGeneral, 95 }, { kIconSoul, 121 }, { kIconItem, 4445005 },
            { kIconItem, 4420050 }, { kIconSkill, 130 }, { kIconEquipment, kSword },
            { kIconSkillFragment, kSkillPiece }, { kIconGift, 3 }, { kIconPet, 2 }, { kIconPetSoul, 8 },
            { kIconSilver }, { kIconGold } };
        // The three layouts take turns. Thing 7 gets the second one, the place (438, -168) in a
        // grid of four columns, and the count 1 + 343 = 344. The counts run from 1 to 1332, which
        // tries out one to four digits.
        const ThingLayout layouts[] = { kGiftIcon, kStageAwardIcon, kMailAttachment };
        for (int i = 0; auto thing : things) {
            auto* icon = ThingIcon::create(layouts[i % 3], thing, 1 + i * i * i);
            icon->setPosition(float(i % 4) * 146, float(i / 4) * -168);
            node("icons").addChild(icon);
            ++i;
        }
        // The type comes first and the id second, the reverse of the order in which
        // setItemBaseInfo takes them. The array is static because the functions below capture
        // nothing and are called later.
        static constexpr std::pair<int, int> kDrops[] = { { 1, 103 }, { 2, 11 }, { 3, 4415002 }, { 3, 1000341 },
            { 5, 211 }, { 6, 0 }, { 7, 5 }, { 8, kSkillPiece }, { 9, 6 }, { 10, 10 } };
        m_drops.setUp(*this,
            { .pager = "drops",
                .count = [] { return int(std::size(kDrops)); },
                .icon =
                    [](int i) {
                        // Goes through the layouts up to kBatchUse and then starts again at the
                        // first.
                        auto* drop =
                            ResultDropItem::create(ResultDropItem::Layout(i % (ResultDropItem::kBatchUse + 1)));
                        drop->setItemBaseInfo(
                            unsigned(kDrops[i].second), kDrops[i].first, ResultDropItem::kAsDrop, i == 0);
                        // One drop gets a nine-digit number, to show how the layout copes with a
                        // long one.
                        drop->setNum(i == 2 ? 123456789 : i);
                        drop->setBtnSwapEvent(false);
                        return drop;
                    } });
    }

    template <class T = ZQCCBNode>
    T& addToSlots(const char* file, int column, float y)
    {
        auto* added = make<T>(format("publish/Common/UI/%s.ccbi", file));
        added->setPosition(70 + 100 * float(column), y);
        node("slots").addChild(added);
        return *added;
    }

    void showSlots()
    {
        auto slot = [&](int column, float y) -> auto&
        {
            return addToSlots<SlotFrame>("pinzhikuang_0", column, y);
        };
        // A column stands for a quality, from 1 on the left to 5: a piece of equipment, its grade
        // and a general. The levels rise from left to right, 0 to 48 for equipment and 1 to 121
        // for generals, so they have one to three digits.
        for (int i = 0; i < kClasses; ++i) {
            auto& piece = someEquipment(i + 1);
            slot(i, 706).showEquipment(0, int(piece.id()), 12 * i);
            addToSlots("pingji", i, 626).setLableBMFont("pingjiLv", piece.quality2());
            slot(i, 218).showGeneral(someGeneral(i + 1, kElementPlain + i), 30 * i + 1);
        }
        // The sixth column, beyond the qualities, shows the marks for a new piece and for a locked
        // slot.
        slot(kClasses, 706).showEquipment(0, kSword, 42).setNew(true);
        slot(kClasses, 218).showGeneral(-1, 0).setLocked(true);
        for (int i = 0; int skill : kSkillsOfElements) {
            slot(i, 506).showSkill(skill, i + 1);
            // Quality 0 lets any general stand for the element.
            GeneralCard::showHead(addToSlots("buzhen_touxiang", i, 362), someGeneral(0, kElementPlain + i));
            ++i;
        }
        // The bottom row is for slots with nothing in them: an id of -1 leaves them empty. Four
        // are for equipment, one for a skill and one for a general.
        for (int i = 0; i < 4; ++i)
            slot(i, 74).showEquipment(i, -1, 0);
        slot(4, 74).showSkill(-1, 0);
        slot(5, 74).showGeneral(-1, 0);
    }

    void showRows()
    {
        // This changes the shared Character object and not just this page.
        Character::Instance()->setSuperHuiyuan(true);
        Character::Instance()->setHuiyuanShowFlag(0, true);
        PlayerRow::show(place("row1", "publish/gallery/player_row.ccbi"),
            { UserManager::Instance()->getGuid(), "Marigold", -1, 42, 7, 128400 });
        PlayerRow::show(
            place("row2", "publish/gallery/player_row.ccbi"), { 2, "Wolfgang Wanderwood", 85, 120, 15, 123456789 });
        PlayerRow::show(place("row3", "publish/gallery/player_row.ccbi"), { 3, "Newcomer", -2, 1 });
        // 30 of 30 is the limit at which the cost can just be paid; 12 of 30 falls short.
        Cost::show(*scene(), "enough", 30, 30);
        Cost::show(*scene(), "too_little", 12, 30);
        auto& sword = *EquipManager::Instance()->getEquipInfo(kSword);
        scene()->setLableTTF("worth", EquipValue(sword, 42, 3).line() + ", " + gradeText(3));
        showRating(*scene(), "rating", int(sword.quality2()));
    }

    void setUpGains()
    {
        ExpBar::show(*scene(), "bar", "exp", 70, 100);
        auto* counter = fillPlaceholder(*scene(), "counter", NumberScrollLabel::create());
        // The counter gets its layout before it rolls to its first number.
        counter->initWithParam(6, 36, 52, 1, 1, 0.6f);
        counter->rollToNum(m_score);
        bind("btn_gain", [=, this] {
            // Adds before it rolls, so the first press goes from 9120 to 10477 and the counter
            // gains a digit.
            counter->rollToNum(m_score += 1357);
            // Both numbers are 70, the value shown above, so the button can be pressed again and
            // again.
            node("bar").runAction(ExpBar::roll(
                { 70, 70, true }, 1, [this] { ResultTip::show(*this, ResultTip::create("Level up!", "Attack +12")); }));
        });
    }

    void setUpLights()
    {
        auto& figure = node<Sprite>("figure");
        // Order -1 puts the outline behind its neighbours in the `outlined` node.
        node("outlined").addChild(RenderTextureFactory::createStrokePlat(&figure, 8, { 255, 0, 0 }, 255, 0.3f), -1);
        bind("btn_lights", [this] {
            // The files go to light1 to light6 in this order. New nodes are made at each press, so
            // the effects play from their beginning.
            for (int i = 1; auto* file : { "texiao_chuangong", "texiao_hecheng_icon", "texiao_hecheng_in",
                                "texiao_hecheng_out", "tx_iconfire", "texiao_yingdao" })
                fillPlaceholder(*scene(), format("light%d", i++),
                    ZQCCBNode::create(format("publish/Common/Particles/%s.ccbi", file)));
            place("star", "publish/Game/UI/layer_pingfen_star.ccbi").runAnimationByName("run");
            place("stamp", "publish/Common/UI/pve_new.ccbi").runAnimationByName("Default Timeline");
        });
    }

    TabStrip m_tabs, m_elements;
    PagedIcons m_drops;
    int m_score = 9120;
};

}

Page* sharedPage()
{
    return make<SharedPage>();
}
