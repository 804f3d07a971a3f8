// Measures the time and the memory that the game's screens take, for a player who has played for weeks.

#include "benchmarks/bench.h"
#include "benchmarks/stage.h"
#include "engine/app/director.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "ModelManager/people/MailManager.h"

#include <algorithm>
#include <malloc.h>
#include <stdexcept>

namespace {

// Screens that open between the top bar and the button bar. All others are opened as popups above the home screen.
constexpr unsigned kMainViews[] = { kFormationView, kFormationMapView, kChapterView, kCampaignMapView, kAdventureView,
    kMysticShopView, kGeneralsView, kBagView, kWorldMapView, kAffectionPlaceView, kFriendsView, kFateView, kWardsView,
    kMeltingView, kCardDrawView, kAlbumView, kComposeView, kRankingView, kChatView, kMailView, kSettingsView,
    kRewardsView, kActivityView, kLeagueView, kLeagueListView, kLeaguePrayerView, kLeagueTreeView, kPetsView,
    kPetUpgradeView, kPetEvolutionView, kPetRebirthView };

// Not measured here: screens before the login, screens that need a scene of their own, and battles, which battle.cpp
// measures.
constexpr unsigned kElsewhere[] = { kResourceLoadingView, kTitleScreenView, kServerListView, kCreateActorView,
    kLoginBackdropView, kLoadingView, kQueueView, kFirstStartView, kUpdateDialogView, kHomeView, kBattleView,
    kStoryView, kOpeningVideoView };

// These screens show something that the player has chosen on another screen. The text beside each screen contains the
// steps of that choice.
constexpr std::pair<unsigned, const char*> kChoices[] = {
    { kItemView, "show my item 4431001" },
    { kMailDetailView,
        "goto Mail; wait 1; tap mail_table[\"Sorry about the dark\"].action_btn; until view MailDetail" },
    { kFriendDetailView, "goto Friends; wait 1; tap frientlist[\"Saffron\"].btn_head; until view FriendDetail" },
    { kFriendFormationView, "tap battleArrayBtn; until view FriendFormation" },
    { kFriendAssistView, "tap yuanhurenbtn; until view FriendAssist" },
    { kMeetingView,
        "goto WorldMap; tap place1.scenebtn; until view AffectionPlace; wait 0.4; tap visitnode[0].btnicon; "
        "expect name Tobin" },
    { kLeagueTreePopupView,
        "goto Home; tap btn_youli; tap XMBuildNode_3.button; tap btn_detail; until view LeagueTreePopup" },
    { kLeagueBeastView,
        "goto Home; tap btn_youli; tap XMBuildNode_5.button; tap long02.button; until view LeagueBeast" },
};

bool isIn(const auto& views, unsigned view)
{
    return std::ranges::find(views, view) != std::end(views);
}

std::vector<unsigned> allScreens()
{
    auto views = ViewRegistry::all();
    std::erase_if(views, [](unsigned view) { return isIn(kElsewhere, view); });
    return views;
}

uint64_t chosenLetter = 0; // the mail that kMailDetailView shows; the game forgets it when the screen closes

void open(unsigned view) // returns when the screen's first frame is drawn
{
    auto* game = CGame::Instance();
    MailManager::Instance()->setDetailMailID(chosenLetter);
    isIn(kMainViews, view) ? game->ChangeView(kGameScene, view) : void(game->ShowPopup(view));
    if (!game->GetViewByID(view))
        throw std::runtime_error("Screen " + std::to_string(view) + " doesn't open");
    drawFrame();
}

void leave()
{
    play("until idle");
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kHomeView);
    drawFrame();
}

double frameAtRest()
{
    std::vector<double> times(9);
    std::ranges::generate(times, [] { return cpuTimeOf(drawFrame); });
    std::ranges::nth_element(times, times.begin() + 4);
    return times[4];
}

struct Cost {
    unsigned view;
    double opening, atRest; // milliseconds for opening the screen, and for a later frame in which nothing happens
};

const std::vector<Cost>& costs()
{
    static std::vector<Cost> costs;
    if (!costs.empty())
        return costs;
    for (auto [view, steps] : kChoices) {
        play(steps);
        if (view == kMailDetailView)
            chosenLetter = MailManager::Instance()->getDetailMailID();
    }
    leave();
    for (unsigned view : allScreens()) {
        open(view);
        leave();
        double opening = cpuTimeOf([=] { open(view); });
        play("until idle; wait 2");
        costs.push_back({ view, opening, frameAtRest() });
        leave();
    }
    return costs;
}

Measure dearest(double Cost::*cost)
{
    auto worst = std::ranges::max(costs(), {}, cost);
    leave();
    play("wait 2");
    return { worst.*cost, frameAtRest(), "ms", "view " + std::to_string(worst.view) };
}

double heapAfterAll(int rounds)
{
    auto& director = engine::Director::get();
    director.setDrawing(false); // without drawing, because the graphics driver's use of memory varies
    for (int round = 0; round < rounds; ++round)
        for (unsigned view : allScreens()) {
            open(view);
            leave();
        }
    director.setDrawing(true);
    for (int frame = 0; frame < 10; ++frame) {
        director.dropUnused();
        drawFrame();
    }
    auto heap = mallinfo2();
    return double(heap.uordblks + heap.hblkhd) / 1024;
}

}

// The times are those of the slowest screen.
void addEveryScreenCases(Bench& bench)
{
    // The goal is that opening a screen again takes at most 3 times as long as a frame of the home screen. The first
    // opening isn't measured, because it also fills caches.
    bench.add("screens.open", [] {
        logInOnStage();
        return dearest(&Cost::opening);
    });
    bench.add("screens.frame", [] { // goal: at most 3 times as long as a frame of the home screen
        logInOnStage();
        return dearest(&Cost::atRest);
    });
    bench.add("screens.kept", [] { // how much more memory is in use after all screens were opened 18 more times
        logInOnStage();
        costs();
        double before = heapAfterAll(2);
        return Measure { heapAfterAll(18) - before, 0, "KB" };
    });
}
