/*
 * Runs the game's real affection and world map managers against small made-up tables and simulated
 * server messages, with a recorder in place of each screen. The test's constructor registers the
 * recorder, fills the tables, resets the managers and loads the tables into them. A test then
 * pushes messages, which are handled before the call returns, and compares the notes that the
 * screens left behind. The managers and the notes are shared by all tests in the process, so the
 * constructor has to clear what an earlier test left.
 */
#pragma once

#include "Framework/ViewIds.h"
#include "Model/chat.pb.h"
#include "Model/date.pb.h"
#include "Model/generalAdmire.pb.h"
#include "Model/scenario.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "ModelManager/Character.h"
#include "network/protocol/AffectionMessages.h"
#include "network/protocol/AffectionSyncMessages.h"
#include "network/protocol/ScenarioMessages.h"
#include "story/StoryScene.h"
#include "tests/command/server.h"
#include "tests/managers/device.h"

// Takes the place of all screens of the affection feature, and records the calls that the game makes to them.
class Witness : public StoryScene, public MeetingView, public PlaceView, public GiftListView {
public:
    using Notes = std::vector<std::string>;
    static Witness* create() { return engine::make<Witness>(); }
    // Reading also empties the list, so a second call in a row returns nothing.
    static Notes notes() { return std::exchange(s_notes, {}); } // the calls since notes() was last used

    bool init() override { return ZQView::init(); } // doesn't load a story, unlike StoryScene::init()
    // Skips StoryScene::onEnter(), just as init() skips the story, so that entering the recorder
    // leaves no work to a story that was never loaded.
    void onEnter() override { ZQView::onEnter(); }

    void updateAdmire() override { note("admire"); }
    void updateBtnState() override { note("buttons"); }
    void playAdmireLvUpAni() override { note("hearts"); }
    void showMsg(const std::string& text, bool) override { note("says %s", text); }
    void showDefaultTalkMsg() override { note("talks"); }
    void showFaceBubble(FACE_BUBBLE_TYPE bubble) override { note("bubble %d", int(bubble)); }
    void playHeadInAnimation() override { note("head in"); }
    void playButtonInAnimation() override { note("buttons in"); }
    void onChatCheck(bool granted) override { note("chat %d", int(granted)); }
    void onEngageResult(bool granted) override { note("date %d", int(granted)); }
    void onGameCheck(bool granted) override { note("game %d", int(granted)); }
    void onEnterScenario() override { note("enter"); }
    void delayShowDateStory() override { note("date story"); }
    void showList() override { note("list"); }
    void removeDrop(int drop) override { note("drop %d", drop); }
    void removeFriendDrop(int drop) override { note("friend's drop %d", drop); }
    // The guid is cut down to int to fit the %d, so tests should use small guids.
    void showFriendDropFetchTip(uint64_t guid, const std::string& text) override { note("%d: %s", int(guid), text); }
    void reloadGiftData(bool keepOffset) override { note(keepOffset ? "gifts" : "gifts from the top"); }
    void refreshTipMsg() override { note("purchases"); }
    void setCurStepOver() override { note("story goes on"); }

private:
    static void note(const char* text, const auto&... values) { s_notes.push_back(engine::format(text, values...)); }

    // Static, because the game creates the screens itself through the registry and a test holds no
    // pointer to them. The notes also outlast the screen that wrote them.
    static inline Notes s_notes;
};

// The player is a man, and the world map has three places. The inn and the hill are open, and the tower isn't.
class CourtingTest : public CommandTest, protected Device {
protected:
    using Notes = Witness::Notes;
    using Ids = std::vector<int>;
    using Sync = CProto::ZQCMD_SC_EMOTION_SYNCSC;
    using Part = CProto::AffectionPart;

    // The generals, in the table's order. The player can meet the first two at the inn, the next two on the hill, two
    // more in the tower, and the last one nowhere. kHer and kHim are the player's romances, and kHer offers a
    // mini-game.
    enum General { kHer = 95, kHim = 85, kCook = 10, kSmith = 12, kHermit = 13, kMonk = 15, kRover = 16 };
    // The position in this array is the general's bit in flags() and its row in the table, so
    // reordering it changes both.
    static constexpr General kGenerals[] = { kHer, kHim, kCook, kSmith, kHermit, kMonk, kRover };
    // The values equal the row numbers that fillTables() gives out as place ids, so both must keep
    // the same order.
    enum Place { kInn, kHill, kTower };
    // Ids below kLocket become ordinary presents, the others break presents.
    enum Gift { kTea = 3, kCake = 1, kScarf = 2, kPebble = 4, kLocket = 20, kBand = 21, kOddKey = 22 };
    static constexpr int kDateStage = 7;

    CourtingTest()
    {
        // Whichever of these screens the game opens, it gets a Witness.
        for (unsigned id : { kWorldMapView, kAffectionPlaceView, kBattleResultView, kStoryView, kGiftView,
                 kGiftOriginView, kSharePhotoView, kFlyGameView, kBubbleGameView, kHuntGameView })
            ViewRegistry::add(id, Witness::create);
        fillTables();
        // Drops the data of the previous test before load() brings in the new tables.
        game->ReleaseData();
        game->InitData();
        load();
        Character::Instance()->setSex(1);

        affection->clearEntryScene();
        affection->onDateCompleted();
        affection->setcurGeneralID(kHer);
        map->clearDec();
        // Sends these parts without setting any values, to overwrite what an earlier test has
        // synced.
        sync({ Part::Jealous, Part::Chats, Part::Dates, Part::Purchases, Part::Fresh, Part::Active }, [](auto&) {});
        // Takes out leftover tips one by one until none is left.
        while (takeTip() != "") { }
        // Has to come last, since the steps above can cause notes themselves.
        Witness::notes();
    }

    // Loads the tables with their current content, and opens the places.
    void load()
    {
        // The managers read the tables in readLocalData(), so all downloads come first. A test
        // that changes a table must call load() again for the change to count.
        download("general_admire.proto.dat", table);
        download("chat_story.proto.dat", chats);
        download("date.proto.dat", dates);
        download("scenarioInfo.proto.dat", places);
        map->readLocalData();
        affection->readLocalData();
        // The tower's state isn't set, which leaves it closed.
        push<CProto::ZQCMD_SC_SCENARIO_SYNSC>([](auto& sync) {
            sync.scenarios = { { .id = kInn, .state = { 1 } }, { .id = kHill, .state = { 1 } }, { .id = kTower } };
        });
    }

    // Makes the game receive a message from the server. `fill` sets the message's fields.
    template <class Message>
    void push(auto fill)
    {
        Message message;
        fill(message);
        hear(message);
        packets->HandleRecvDPs();
    }
    template <class Message>
    void answer(int result)
    {
        push<Message>([=](auto& reply) { reply.result = int8_t(result); });
    }
    void sync(std::initializer_list<Part> parts, auto fill)
    {
        push<Sync>([&](Sync& sync) {
            sync.present.setsize(2);
            // Each part is one bit in two bytes, which leaves room for parts 0 to 15. Part 10 sets
            // bit 2 of byte 1.
            for (auto part : parts)
                sync.present[int(part) / 8] |= uint8_t(1 << int(part) % 8);
            // A 0 would name the inn, so -1 stands for no place. `fill` runs afterwards and can
            // replace these defaults.
            sync.date_general = sync.date_scenario = -1;
            fill(sync);
        });
    }
    void scores(CProto::List<CProto::stAdmireInfo> generals)
    {
        sync({ Part::Admires }, [&](Sync& sync) { sync.admires.generals = generals; });
    }
    void presents(CProto::List<CProto::stPresentInfo> owned)
    {
        sync({ Part::Presents }, [&](Sync& sync) { sync.presents = owned; });
    }
    static CProto::AffectionFlags flags(std::initializer_list<General> generals)
    {
        uint8_t bits = 0;
        // The bit is the position in kGenerals, not the id: kHer and kCook give 1 + 4 = 5. The
        // seven generals fit into one byte.
        for (auto general : generals)
            bits |= uint8_t(1 << (std::ranges::find(kGenerals, general) - kGenerals));
        return { bits };
    }

    // The id must be one the manager knows, as the pointer is used unchecked. Changes go straight
    // into the manager's own record.
    EmotionAdmireInfo& record(int general) { return *affection->getEmotionAdmireInfoByID(general); }
    void meet() { game->TopView()->addChild(affection->createEntryScene<Witness>()); }
    static std::string text(int id, const auto&... values) { return StringManager::Format(STR_CONST(id), values...); }

    EmotionManager* affection = EmotionManager::Instance();
    WorldMapManager* map = WorldMapManager::Instance();
    generalAdmire::generalAdmirelist table;
    chat::chatlist chats;
    date::datelist dates;
    scenario::scenariolist places;

private:
    void fillTables()
    {
        table.set_version(1);
        for (auto id : kGenerals) {
            auto* general = table.add_generaladmireinfos();
            general->set_generaladmireid(id);
            // Only kHer is a woman; 1 means a man, as with setSex(1) for the player.
            general->set_sex(id != kHer);
            general->set_emotiontype(id == kHer || id == kHim);
        }
        for (int score : { 0, 100, 300, 600 }) {
            auto* level = table.add_generaladmirelevels();
            // The row is already in the table, so the size minus one numbers the levels 0 to 3.
            level->set_admirelevel(table.generaladmirelevels_size() - 1);
            level->set_admirevalue(score);
            // Three different icon names let a test see which kind of relationship the game chose.
            level->set_normalicon("friend");
            level->set_hetericon("love");
            level->set_homoicon("bond");
            // No level asks for kOddKey, which makes it a break present that never fits.
            level->set_heterbreaklevelid(kLocket);
            level->set_homobreaklevelid(kBand);
        }
        for (int sum : { 100, 500, 1000 }) { // only the first bonus adds a chat, and only the last adds dates
            auto* bonus = table.add_generaladditionadditions();
            bonus->set_admiresum(sum);
            bonus->set_attack(sum / 10);
            bonus->set_energy(5);
            bonus->set_chatcountadd(sum == 100);
            bonus->set_askdatecountadd(sum == 1000 ? 2 : 0);
            bonus->set_tips("over " + std::to_string(sum));
        }
        // The ids run 3, 1, 4, 2 before the break presents, so the table's order differs from a
        // sorted one.
        for (int id : { kTea, kCake, kPebble, kScarf, kLocket, kBand, kOddKey }) {
            auto* gift = table.add_gifts();
            gift->set_id(id);
            gift->set_name("gift " + std::to_string(id));
            gift->set_icon("wrapped");
            gift->set_type(id < kLocket ? kOrdinaryPresent : kBreakPresent);
            // Covers the price combinations: tea and cake have both prices, the pebble has none,
            // and the rest have only the second.
            gift->set_price1(id == kTea || id == kCake ? 500 : 0);
            gift->set_price2(id == kPebble ? 0 : 10);
            for (int general : { kHer, kHim }) {
                auto* opinion = table.add_general_gifts();
                opinion->set_general_id(general);
                opinion->set_gift_id(id);
                opinion->set_attitude(id == kCake ? kGiftLoved : id == kTea ? kGiftLiked : 0);
                // Gives a different score for each pair, so a result shows which row was used: tea
                // for kHer is 3 + 95 = 98, cake for kHim 1 + 85 = 86.
                opinion->set_admire(unsigned(id + general));
                opinion->set_normal("thanks");
                opinion->set_fav("lovely");
                opinion->set_fav_oneday("today of all days");
            }
        }
        auto* rules = table.add_emotionbasics();
        rules->set_askdatelevel(2);
        rules->set_dateenergycost(5);
        rules->set_askdatecountlimit(3);
        rules->set_chatbasecountlimit(4);
        rules->set_shopbasecountlimit(6);

        // Two special cases are included: a 0 instead of a third general at the inn, and kHer
        // listed again on the hill.
        for (Ids residents : { Ids { kHer, kHim, 0 }, { kCook, kSmith, kHer }, { kHermit, kMonk } }) {
            auto* place = places.add_scenarioinfos();
            place->set_id(places.scenarioinfos_size() - 1);
            place->set_name("place " + std::to_string(place->id()));
            place->set_mapid(1);
            place->mutable_generalid()->Assign(residents.begin(), residents.end());
        }
        auto* stage = dates.add_datestageinfos();
        stage->set_datestageid(kDateStage);
        stage->set_storyid(401);
        dates.add_datestageinfos()->set_datestageid(kDateStage + 1); // this stage has no story
    }
};
