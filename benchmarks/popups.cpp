/*
 * Registers two cases that open and close a popup over the title screen: one for the time, one for
 * the memory that stays in use.
 */
#include "App/GameApplication.h"
#include "benchmarks/bench.h"
#include "benchmarks/stage.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"

#include <filesystem>
#include <malloc.h>

namespace {

constexpr unsigned kHelpPopup = kInfoView;

CGame* gameAtTheTitle()
{
    newStage();
    engine::Files::setWritablePath(std::filesystem::temp_directory_path() / "bench-data");
    CGame::Create();
    GameApplication::fitToDevice();
    auto* game = CGame::Instance();
    game->ChangeView(kLoginScene, kTitleScreenView);
    drawFrame();
    return game;
}

void openAndClose(CGame* game, int times)
{
    for (int i = 0; i < times; ++i) {
        game->ShowPopup(kHelpPopup);
        drawFrame();
        game->ClosePopup();
        drawFrame();
    }
}

}

void addPopupCases(Bench& bench)
{
    bench.add("shell.popup", [] {
        auto* game = gameAtTheTitle();
        return median([=] { openAndClose(game, 1); }, 60);
    });
    bench.add("shell.popups.kept", [] { // how much more memory is in use after another 1,000 popups
        auto* game = gameAtTheTitle();
        // These first popups load whatever is loaded once and kept, so that it doesn't count as
        // growth.
        openAndClose(game, 50);
        auto before = mallinfo2().uordblks;
        openAndClose(game, 1000);
        // The counters are unsigned, so they become doubles first; the result is negative if
        // memory was freed. 1,000 KB would mean about 1 KB for each popup.
        return Measure { (double(mallinfo2().uordblks) - double(before)) / 1024, 0, "KB" };
    });
}
