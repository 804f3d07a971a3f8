#include "GameUI/Login/LoginServerListScene.h"

#include "Extensions/ListOf.h"
#include "Extensions/ZQPlistManager.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/Login/LoginMainScene.h"
#include "GameUI/Login/LoginManager.h"
#include "GameUI/Login/LoginServerCell.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/LoginRecords.h"

using namespace engine;
using CProto::stPartInfo;

namespace {

LoginManager* login()
{
    return LoginManager::Instance();
}

const stPartInfo* lastPartition(int index)
{
    return login()->partitionWithId(login()->getLastPartInfo(index));
}

const stPartInfo* anyPartition(int index)
{
    return login()->getPartInfo(index);
}

void showServers(ZQTableView* table, int count, const stPartInfo* (*partition)(int index))
{
    showList(table,
        ListOf<LoginServerCell> { .cellSize = LoginServerCell::kSize,
            .count = [=] { return (count + 1) / 2; },
            .fill =
                [=](auto& cell, int row) {
                    cell.show({ partition(2 * row), partition(2 * row + 1) });
                } });
}

bool hasTaggedPartition()
{
    for (int i = 0; i < login()->getLastPartInfoSize(); ++i)
        if (auto* partition = lastPartition(i); partition && partition->tag_flag == 1)
            return true;
    return false;
}

}

void LoginServerListScene::onEnter()
{
    Base::onEnter();
    if (loadScene("publish/Login/UI/dl_fuwuqi_ac.ccbi")) {
        scene()->setLableTTF("label_lastserver", hasTaggedPartition() ? STR_CONST(532) : STR_CONST(531));
        showServers(scene()->member<ZQTableView>("list_lastserver"), login()->getLastPartInfoSize(), lastPartition);
        showServers(scene()->member<ZQTableView>("list_allserver"), login()->getPartInfoSize(), anyPartition);
        scene()->with<Node>("btn_close", [this](Node& place) {
            if (auto* button = ZQCCBNode::create("publish/Common/UI/btn_close.ccbi")) {
                button->bind(this, { { "closebtn", &LoginServerListScene::close } });
                place.addChild(button);
            }
        });
    }
    // The player has seen what's new.
    auto* user = UserManager::Instance();
    if (user->getNewFlagTime() > 0) {
        user->setNewFlagTime(0);
        user->saveLocalData();
        withView<LoginMainScene>(kTitleView, [](auto& title) {
            title.showBtn(false);
            title.showMiniServerList(true);
        });
    }
}

void LoginServerListScene::close()
{
    CGame::Instance()->ClosePopup(kServerListView);
}
