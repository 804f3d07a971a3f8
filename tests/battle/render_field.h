#pragma once

#include "Base/GameSize.h"
#include "Battle/render/BattleCard.h"
#include "Battle/render/CardCCBNode.h"
#include "Battle/render/CardSprite.h"
#include "tests/battle/battle.h"

// For tests of the battle scene and its cards alone. No battle is played, and the scene runs at normal speed.
class FieldTest : public BattleTest {
protected:
    using BattleTest::BattleTest;
    static constexpr int kStage = 101;
    static constexpr double kFrame = 0.02;

    void SetUp() override
    {
        game->ChangeView(kBattleScene, kBattleView);
        step();
        field = engine::as<BattleScene>(game->GetViewByID(kBattleView));
        ASSERT_TRUE(field);
        engine::Scheduler::get().setTimeScale(1);
        field->setVisible(true);
        field->play();
        step();
        engine::Director::get().setDrawing(false);
    }
    void TearDown() override { engine::Director::get().setDrawing(true); }

    static BATTLE_CARD_INIT cardAt(engine::Point feet) // a card with a body of 200 x 270 points
    {
        return { .position = feet,
            .body = engine::TextureCache::load(
                feet.y < 0 ? "publish/Card/enemy_10002.png" : "publish/Card/enemy_10001.png"),
            .base = engine::TextureCache::load("publish/Card/dizuo_z.png"),
            .crackFile = "publish/Card/dizuo_p_lie.ccbi",
            .cardScale = 0.8f };
    }

    // Adds the cards of both sides, the player's first. Each side stands in a row, filled from the middle outwards.
    BattleScript lineUp(BATTLE_ACTION_ID action, int own, int enemies)
    {
        BattleScript script { .actionId = action };
        for (int i = 0; i < own + enemies; ++i) {
            int place = i < own ? i : i - own;
            auto init = cardAt({ 110.0f * float((place + 1) / 2 * (place % 2 ? -1 : 1)), i < own ? -330.0f : 120.0f });
            init.stroke = true;
            int index = field->getCardIndex(field->addCard(init));
            if (i < own)
                script.attackIndices.push_back(index);
            else
                script.hurtScripts.push_back({ .cardIndex = index });
        }
        return script;
    }

    ScriptTicket queue(const BattleScript& script) // starts the script; playTo() takes the seconds since this call
    {
        auto ticket = field->addScript(script);
        step(kFrame);
        m_frames = 0;
        return ticket;
    }
    void playTo(double seconds)
    {
        for (; m_frames * kFrame < seconds - kFrame / 2; ++m_frames)
            step(kFrame);
    }

    BattleCard& card(int index) const { return *field->getCard(index); }

    // Returns the first effect below `root` that uses the file, or null.
    static CardCCBNode* effect(const engine::Node* root, std::string_view file)
    {
        for (auto& child : root->getChildren()) {
            auto* found = engine::as<CardCCBNode>(child);
            if ((found && found->getFilePath().find(file) != file.npos) || (found = effect(child, file)))
                return found;
        }
        return nullptr;
    }

    engine::WeakRef<BattleScene> field;

private:
    int m_frames = 0;
};

#define EXPECT_AT(point, ...) EXPECT_LT((point).distance({ __VA_ARGS__ }), 0.5f) << (point).x << ", " << (point).y
