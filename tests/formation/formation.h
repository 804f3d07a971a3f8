#pragma once

#include "engine/input/input.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "Framework/ZQView.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "network/protocol/GeneralMessages.h"
#include "tests/support/play.h"

using Lineup = BattleArrayManager::Generals;
// The generals in an advanced player's formation, which uses the formation map "Long Table"
constexpr Lineup kAdvancedLineup { 11, 125, 85, 95, 15 };
constexpr int kCampfire = 0, kGooseFlight = 2, kLongTable = 3, kWindmill = 4;

// Logs in as an advanced player, for tests of the formation's screens. Buttons that lead from there to another feature
// open an empty screen.
class FormationTest : public PlayTest {
protected:
    using PlayTest::PlayTest;
    void SetUp() override
    {
        PlayTest::SetUp();
        for (auto view : { kGeneralsView, kBagView, kStageView, kRewardsView, kLevelUpItemView, kPracticeView })
            ViewRegistry::add<ZQView>(view);
    }

    static BattleArrayManager& formation() { return *BattleArrayManager::Instance(); }
    static Lineup edited() { return formation().getBattleGeneralIndex(true); }
    static Lineup confirmed() { return formation().getBattleGeneralIndex(false); }
    static bool uploaded() { return isLogged("CREATE DP CMD[605]"); }

    // Handles a formation as if the server had sent it. The formation that the server stores doesn't change.
    static void receive(const Lineup& generals, int map, const std::vector<int>& ownMaps)
    {
        CProto::ZQCMD_SC_USERGENERAL_BATTLEARRAYSC message;
        for (int id : generals)
            message.formation.grids.push_back({ int16_t(id), -1, -1, {}, {} });
        message.map = int8_t(map);
        for (int id : ownMaps)
            message.maps.push_back(uint8_t(id));
        formation().parseBattleGeneralsData(message);
    }

    // Returns a place in world coordinates: the middle of a portrait, or the feet of a figure.
    static engine::Point placeOf(const std::string& piece)
    {
        auto* node = shown(piece);
        return node ? node->getParent()->toWorldSpace(node->getPosition()) : engine::Point {};
    }
    void press(engine::Point place, int finger = 0) { engine::Input::press(place, finger), step(); }
    void move(engine::Point place) { engine::Input::move(place), step(); }
    void release(engine::Point place, int finger = 0) { engine::Input::release(place, finger), step(); }
    void drag(engine::Point from, engine::Point to) { press(from), move(to), release(to); }
};
