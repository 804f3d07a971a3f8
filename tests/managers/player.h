#pragma once

#include "Framework/ViewIds.h"
#include "Model/button.pb.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/GuideIds.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/GuideMessages.h"
#include "tests/managers/device.h"
#include "tests/shell/game.h"

#include <initializer_list>

// A player in the game, with the bundle's tables. The managers aren't destroyed between tests, so each test logs in
// again.
class PlayerTest : public GameTest, protected Device {
protected:
    PlayerTest()
    {
        for (unsigned id : { kCampaignMapView, kAdventureView, kNewTitleView, kCardDrawView, kGainGeneralView })
            ViewRegistry::add(id, TestView::create);
        ::featureHooks() = {};
        logIn(++s_lastGuid);
        passForcedGuides();
    }
    ~PlayerTest() override { ::featureHooks() = {}; }

    void logIn(uint64_t guid)
    {
        game->ReleaseData();
        UserManager::Instance()->setGuid(guid);
        game->InitData();
    }

    // Receives the player's progress from the server: `next` is the next forced guide, and `done` has the guides that
    // aren't forced and that the player has completed.
    void syncGuides(int next, std::initializer_list<int> done = {})
    {
        CProto::ZQCMD_NEWBIE_GUIDE_SYNSC state;
        state.progress = uint16_t(next);
        state.idvstates.setsize(8);
        for (int guide : done)
            state.idvstates[guide / 8] |= uint8_t(1 << guide % 8);
        guides->handleGuideStateData(state);
    }
    void passForcedGuides(std::initializer_list<int> done = {}) { syncGuides(kLastForcedGuide + 1, done); }

    // Loads a table with the level at which each feature opens. The highest level is `last`.
    void openFeatures(const std::map<int, int>& levels, int last = 60)
    {
        button::buttonlist table;
        table.set_version(1);
        for (int level = 1; level <= last; ++level) {
            auto* row = table.add_buttonarr();
            row->set_level(uint32_t(level));
            for (int feature = 0; feature < 65; ++feature)
                row->add_buttons(levels.contains(feature) && level >= levels.at(feature));
        }
        download("button.proto.dat", table);
        features->readLocalData();
    }

    Character* character = Character::Instance();
    ButtonManager* features = ButtonManager::Instance();
    GuideManager* guides = GuideManager::Instance();

private:
    static inline uint64_t s_lastGuid = 0;
};
