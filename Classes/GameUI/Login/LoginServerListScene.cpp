/*
 * Builds two lists of servers from the LoginManager's data, both with two servers per row. inPairs
 * holds the layout they share; the function passed to it decides whether an index refers to the
 * servers used last or to all of them. Entering the screen also counts as having seen the new
 * server, which updates the title screen.
 */
#include "GameUI/Login/LoginServerListScene.h"

#include "Base/TextIds.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/Login/LoginMainScene.h"
#include "GameUI/Login/LoginServerCell.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/LoginRecords.h"

using namespace engine;
using CProto::stPartInfo;

namespace {

// Goes from index to id to record, so the result is null if the id no longer belongs to a listed
// server.
const stPartInfo* lastPartition(int index)
{
    return LoginManager::Instance()->partitionWithId(LoginManager::Instance()->getLastPartInfo(index));
}

const stPartInfo* anyPartition(int index)
{
    return LoginManager::Instance()->getPartInfo(index);
}

ListSpec<LoginServerCell> inPairs(int count, const stPartInfo* (*partition)(int index))
{
    // Rounds up, so that an odd server gets a row of its own: 5 servers make 3 rows, 4 make 2.
    return { .cellSize = { 600, 85 },
        .count = [=] { return (count + 1) / 2; },
        .fill =
            [=](LoginServerCell& cell, int row) {
                cell.show("left", partition(2 * row));
                // With 5 servers, row 2 asks for indices 4 and 5. The second is past the end, and
                // `partition` has to return null for it so that the half stays empty.
                cell.show("right", partition(2 * row + 1));
            } };
}

bool hasTaggedPartition()
{
    for (int i = 0; i < LoginManager::Instance()->getLastPartInfoSize(); ++i)
        if (auto* partition = lastPartition(i); partition && partition->tag_flag == 1)
            return true;
    return false;
}

}

bool LoginServerListScene::init()
{
    loadScene("publish/Login/UI/dl_fuwuqi_ac.ccbi");
    place("btn_close", "publish/Common/UI/btn_close.ccbi", { { "closebtn", &Screen::close } });
    scene()->setLableTTF("label_lastserver", hasTaggedPartition() ? kTextYourServers : kTextLastServers);
    auto last = inPairs(LoginManager::Instance()->getLastPartInfoSize(), lastPartition);
    last.ifEmpty = &node("no_lastserver");
    showList("list_lastserver", last);
    showList("list_allserver", inPairs(LoginManager::Instance()->getPartInfoSize(), anyPartition));
    fitWindow(*scene(), "list_allserver");
    return true;
}

void LoginServerListScene::onEnter()
{
    Screen::onEnter();
    // The player has now seen the new server, so its mark is removed.
    auto* user = UserManager::Instance();
    if (user->getNewFlagTime() > 0) {
        user->setNewFlagTime(0);
        user->saveLocalData();
        // Makes the title screen redraw its suggestion. That runs markNewServer, which finds the
        // time 0 and hides the mark. Since the stored server id is unchanged, the same server
        // isn't taken for a new one again.
        withView<LoginMainScene>(kTitleScreenView, [](auto& title) {
            title.showBtn(false);
            title.showMiniServerList(true);
        });
    }
}
