/*
 * The common ground of the tests for pets, skills and cards. KeeperTest replaces the screens with
 * NotingViews, logs a new player in and offers helpers that build server messages and deliver them
 * as if they had just arrived. A test tells the game something through them, then reads the
 * managers or the notes of a screen. The notes are one string in order of the calls, so a
 * comparison checks the order and the number of calls as well.
 */
#pragma once

#include "Framework/ViewIds.h"
#include "ModelManager/Character.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/BagMessages.h"
#include "network/protocol/GeneralMessages.h"
#include "tests/command/server.h"
#include "tests/managers/device.h"

using Numbers = std::vector<int>;

// Replaces every screen of pets, skills and cards, and records the calls that it receives.
class NotingView : public TestView, public PetFeedingListener, public PetChangeListener {
public:
    static NotingView* create() { return engine::make<NotingView>(); }
    // Reading also empties the record, so each check starts from the previous one.
    std::string notes() { return std::exchange(m_notes, {}); } // the calls since notes() was last used

    void refresh() override { m_notes += "refresh "; }
    void refreshSelect(bool) override { m_notes += "slots "; }
    void setSuipianCellCntByIdx(const _stPetUpSrc& source, int index) override
    {
        m_notes += engine::format("source%d=%d ", index, source.count);
    }
    void updateDynInfo(bool) override { m_notes += "level "; }
    void refreshCost(int cost, bool) override { m_notes += engine::format("cost=%d ", cost); }
    void updateSourceList() override { m_notes += "sources "; }
    void playMixSucAni() override { m_notes += "fed "; }
    void playSucAnimation() override { m_notes += "changed "; }

private:
    std::string m_notes;
};

// A player of level 30 who has just logged in and owns nothing. The tables are the bundle's.
class KeeperTest : public CommandTest, protected Device {
protected:
    KeeperTest()
    {
        // The screens are registered before the login, so that every view opened later is already
        // a NotingView.
        for (unsigned id : { kPetsView, kPetUpgradeView, kPetDetailView, kPetEvolutionView, kPetRebirthView,
                 kSkillDetailView, kCardDrawView, kRareCardView, kCardDrawResultView, kTenCardsResultView, kAlbumView })
            ViewRegistry::add(id, NotingView::create);
        // Each test gets a guid of its own, so files that an earlier test saved for its player
        // aren't read here.
        logIn(++s_lastGuid);
    }

    // The order matters: the old player's data is released first, and the new guid is set before
    // InitData() loads what is kept for that player. The level is set last, on the freshly
    // initialised character.
    void logIn(uint64_t guid)
    {
        game->ReleaseData();
        UserManager::Instance()->setGuid(guid);
        game->InitData();
        me->setLevel(30);
    }

    // Fills a new message, delivers it and runs one tick, so that its effects are in place on
    // return. The filler is called at once, which is why the helpers below may capture their
    // arguments by reference.
    template <class Message>
    void tell(auto fill)
    {
        auto message = std::make_unique<Message>();
        fill(*message);
        hear(*message);
        tick();
    }
    template <class Message>
    void answer(int result)
    {
        // The type of the result differs between messages, so the number is converted to whatever
        // the reply declares.
        tell<Message>([=](auto& reply) { reply.result = decltype(reply.result)(result); });
    }

    // A negative id makes an entry that removes the pet in this grid. The default skill gets the
    // pet's id as well.
    static CProto::PetGrid pet(int grid, int id, int level = 1, CProto::PetStatusCode state = CProto::petIdle)
    {
        CProto::PetGrid pet;
        pet.grid_id = uint32_t(grid);
        pet.pet_id = pet.default_skill.id = id;
        pet.level = int16_t(level);
        pet.state = state;
        return pet;
    }
    void tellPets(std::initializer_list<CProto::PetGrid> some, std::initializer_list<CProto::PetSoul> souls = {})
    {
        tell<CProto::ZQCMD_SC_PET_LISTSC>([&](auto& list) {
            list.pets = some;
            list.souls = souls;
        });
    }

    // Receives the bag's content. `items` has pairs of id and count, and `equipment` only ids.
    void tellBag(std::initializer_list<std::pair<int, int>> items, std::initializer_list<int> equipment = {})
    {
        auto put = [](auto& grids, int id, int count) {
            CProto::stContainerGridData grid;
            grid.present = { 0b10111, 0 };
            // Grids are numbered from 1, separately for items and for equipment, because the two
            // go into different lists.
            grid.gridid = uint16_t(grids.size() + 1);
            grid.changeflag = 1;
            grid.itemid = uint32_t(id);
            grid.overlap = uint16_t(count);
            grids.push_back(grid);
        };
        tell<CProto::ZQCMD_SC_USERBAG_SYNSC>([&](auto& bag) {
            for (auto [id, count] : items)
                put(bag.items, id, count);
            for (int id : equipment)
                put(bag.equips, id, 1);
        });
    }

    // Receives the player's generals. All have the inborn skill 221, with the values 40 and 41 in its description.
    void tellGenerals(const Numbers& owned, const Numbers& lost = {})
    {
        tell<CProto::ZQCMD_SC_USERGENERAL_FULLDATASC>([&](auto& list) {
            for (int id : owned) {
                CProto::stGeneralData general;
                // The container index equals the id, so each id should appear only once.
                general.container_index = general.general_id = int16_t(id);
                general.default_skill.id = 221;
                general.default_skill.level = 1;
                general.default_skill.current.desc_values = { 40, 41 };
                list.generals.push_back(general);
            }
            for (int id : lost)
                list.lost.push_back({ int16_t(id), int16_t(id) });
        });
    }

    // Null if the view isn't open, which tests use to check that a screen was closed or never
    // shown.
    NotingView* screen(unsigned id) { return engine::as<NotingView>(game->GetViewByID(id)); }
    NotingView* open(unsigned id) { return engine::as<NotingView>(game->ShowPopup(id)); }
    static const std::string& text(int id) { return StringManager::GetString(id); }

    Character* me = Character::Instance();
    PetManager* pets = PetManager::Instance();

private:
    static inline uint64_t s_lastGuid = 7000;
};
