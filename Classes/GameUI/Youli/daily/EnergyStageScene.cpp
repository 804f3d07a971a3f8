// The earth veins and the trial cave. Both use the same panel and the same list of difficulties. kEnergyModes contains
// what differs between them.

#include "Base/TextIds.h"
#include "Extensions/ZQTalkLabelTTF.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Hub.h"
#include "ModelManager/AdventureIds.h"
#include "ModelManager/adventures/AdventureRequests.h"
#include "ModelManager/adventures/EnergyStageManager.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/FeatureHooks.h"
#include "ModelManager/GlobalManager.h"
#include "network/commands/Replies.h"
#include "network/protocol/ActivityRecords.h"
#include "network/protocol/EnergyStageMessages.h"

using namespace CProto;
using namespace engine;

namespace {

// One row of kEnergyModes. The panel, the list and the registration below work through these
// fields and don't ask which of the two adventures they serve. A further mode would also need its
// reply registered in addEnergyStages.
struct EnergyMode {
    AdventureId id;
    const char* panelFile;
    const char* listFile;
    ViewId listView;
    int firstPowerLabel; // the number of the first label that shows a required power
    bool hasClosedDifficulties; // if false, all difficulties are open, whatever the server says
    int (GlobalManager::*powerOf)(int difficulty) const;
    void (*requestOpen)();
    void (*requestFight)(int difficulty);

    // Returns a copy of the current numbers, so a caller that needs several of them should call it
    // once.
    EnergyStageManager::Day day() const { return EnergyStageManager::Instance()->dayOf(id); }
    // `difficulty` has to be from 0 to kDifficulties - 1, because it's used as an index without a
    // check. For the earth veins the server's flags aren't read.
    bool isOpen(int difficulty) const { return !hasClosedDifficulties || day().isOpen[difficulty]; }
};

// The panels, the lists and their handlers keep pointers to these rows, so the table has to exist
// as long as the program runs.
constexpr EnergyMode kEnergyModes[] = {
    { kEarthVeinsAdventure, "publish/ui/youli/yl_shdm.ccbi", "publish/ui/youli/yl_shdm_tip.ccbi", kEarthVeinsLevelsView,
        0, false, &GlobalManager::getDimaiZhanli, [] { DataPacketFactory::SendRequestDimaiOpen(); },
        [](int difficulty) { DataPacketFactory::SendRequestDimaiChanllenge(difficulty); } },
    { kTrialCaveAdventure, "publish/ui/youli/yl_tmv.ccbi", "publish/ui/youli/yl_tmv_tip.ccbi", kTrialCaveLevelsView, 1,
        true, &GlobalManager::getTormavenZhanli, [] { DataPacketFactory::SendRequestTormavenOpen(); },
        [](int difficulty) { DataPacketFactory::SendRequestTormavenChanllenge(difficulty); } },
};

// init(mode) has to succeed before anything else is called, because the other methods use m_mode
// without a check. The numbers come from EnergyStageManager: selecting the panel sends the
// request, and refresh draws what is stored there.
class EnergyStageScene : public HubPanel {
public:
    using HubPanel::init;
    bool init(const EnergyMode* mode);
    void onEnter() override;
    void SelectCallBackFunc() override { m_mode->requestOpen(); }
    void refresh() override;

private:
    void lineUp(std::initializer_list<const char*> pieces, int gap);

    const EnergyMode* m_mode = nullptr;
};

bool EnergyStageScene::init(const EnergyMode* mode)
{
    m_mode = mode;
    if (!loadScene(mode->panelFile))
        return false;
    scene()->setLableBMFont("label", kTextChallenge);
    bind(
        "button", [mode] { CGame::Instance()->ShowPopup(mode->listView); }, kTouchDown);
    // Both panels listen to the replies for both modes. That does no harm, because refresh reads
    // the numbers of its own mode.
    listen({ ZQCMD_CSC_USERINFO_SYN, ZQCMD_SC_ACTIVITYS_SYN, ZQCMD_CSC_DIMAI_OPEN, ZQCMD_CSC_TORMAVEN_OPEN },
        &Screen::refresh);
    return true;
}

void EnergyStageScene::onEnter()
{
    HubPanel::onEnter();
    scene()->startTalkLabel("talk", 20);
}

void EnergyStageScene::refresh()
{
    // The numbers below come from this one copy, so they belong together.
    const auto day = m_mode->day();
    auto* player = Character::Instance();
    scene()->setLableTTF("fighttime", day.fightsMade);
    scene()->setLableTTF("lefttime", day.fightsLeft);
    scene()->setLableTTF("jing", format("%d/%d", player->getEnergy(), player->getEnergyMax()));
    Cost::showPrice(*scene(), "cost", day.energy);
    // The widths depend on the texts, so this has to come after the numbers have been set.
    lineUp({ "tips1", "fighttime", "tips2", "lefttime", "tips3" }, 10);
    lineUp({ "tips4", "tips5" }, 0);
}

// Puts the parts of a sentence side by side. The first part stays where it is. Does nothing if the scene file doesn't
// have the first part.
void EnergyStageScene::lineUp(std::initializer_list<const char*> pieces, int gap)
{
    // `pieces` must not be empty, because its first element is read without a check.
    auto* first = scene()->optionalMember(*pieces.begin());
    if (!first)
        return;
    int x = int(first->getPosition().x);
    // A part that the scene file lacks takes up no room. With a gap of 10, a first part at 100
    // that is 40 wide puts the next one at 150. If that one is 20 wide, the third starts at 180.
    for (auto* name : pieces) {
        if (auto* piece = scene()->optionalMember(name)) {
            scene()->setChildPosX(name, float(x));
            x += int(piece->getContentSize().width) + gap;
        }
    }
}

// The list of difficulties. After the player's choice, the list stays open until the battle begins, because the server
// may refuse the battle.
class DifficultyList : public Screen {
public:
    using Screen::init;
    bool init(const EnergyMode* mode)
    {
        if (!loadScene(mode->listFile))
            return false;
        bind("btn_close", &Screen::close);
        for (int difficulty = 0; difficulty < EnergyStageManager::kDifficulties; ++difficulty) {
            bind(format("btn%d", difficulty), [=] { challenge(*mode, difficulty); });
            // The buttons and locks are numbered from 0 in both files, but the labels start at
            // firstPowerLabel. In the trial cave, difficulty 2 uses btn2, lock2 and zhanli3; in
            // the earth veins it uses zhanli2.
            scene()->setLableTTF(format("zhanli%d", mode->firstPowerLabel + difficulty),
                (GlobalManager::Instance()->*mode->powerOf)(difficulty));
            scene()->setChildVisible(format("lock%d", difficulty), !mode->isOpen(difficulty));
        }
        return true;
    }

private:
    static void challenge(const EnergyMode& mode, int difficulty)
    {
        // Asks again at the moment of the tap. The locks are drawn once, when the list opens, and
        // the server's data may have changed since then.
        if (mode.isOpen(difficulty))
            mode.requestFight(difficulty);
        else
            ZQTipManager::Instance()->ShowConfrimDialog(kTextDifficultyClosed);
    }
};

}

void addEnergyStages()
{
    auto* stages = EnergyStageManager::Instance();
    for (auto& row : kEnergyModes) {
        // The handlers below copy this pointer. It points into kEnergyModes and not to a local
        // variable, so it stays valid after the loop.
        auto* mode = &row;
        adventureMode(mode->id) = { .panel = [=] { return make<EnergyStageScene>(mode); },
            .badge = [=] { return HubBadge { mode->day().fightsLeft }; },
            .marksButtonBar = true };
        ViewRegistry::add(mode->listView, [=] { return make<DifficultyList>(mode); });
        // The counts reach the manager in two ways: here with the general activity data, and
        // through parseOpen with the reply to requestOpen. The badge can therefore be right before
        // the panel has been opened.
        featureHooks().activityCounts[mode->id] = [=](const stActivityData& day, int) {
            stages->setCounts(mode->id, day.usedCount, day.totalCount);
        };
    }
    // These two stand outside the loop because each mode has its own type of reply.
    onReply([=](const ZQCMD_CSC_DIMAI_OPENSC& reply) { stages->parseOpen(kEarthVeinsAdventure, reply); });
    onReply([=](const ZQCMD_CSC_TORMAVEN_OPENSC& reply) { stages->parseOpen(kTrialCaveAdventure, reply); });
}
