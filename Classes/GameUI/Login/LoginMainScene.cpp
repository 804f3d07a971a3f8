#include "GameUI/Login/LoginMainScene.h"

#include "Base/InstalledResources.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/ui/tap.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/LoginRecords.h"
#include "network/SocketThread.h"

#include <algorithm>

using namespace engine;
using CProto::stPartInfo;

namespace {

// The publisher's login opens after a delay. A single frame uses up at most this many seconds of the delay. Otherwise
// the login would open too early if the app's first frame took long.
constexpr float kLongestFrame = 1.75f;
constexpr float kNameWidth = 260; // leaves room for the server's marks, such as the one for a new server
constexpr int kNewFor = 24 * 60 * 60; // how long a server is marked as new, in seconds since this device first saw it

LoginManager* login()
{
    return LoginManager::Instance();
}

void openPublisherLogin()
{
    UserManager::Instance()->setLoginType(0);
    login()->nuvotiLogin();
}

// Returns the first partition for which `suits` is true, or null.
const stPartInfo* firstPartition(bool (*suits)(const stPartInfo&))
{
    for (int i = 0; i < login()->getPartInfoSize(); ++i)
        if (auto* partition = login()->getPartInfo(i); suits(*partition))
            return partition;
    return nullptr;
}

// Returns the partition that the player used last. If there's none, returns a new or a recommended partition.
const stPartInfo* bestPartition()
{
    auto* best = login()->partitionWithId(login()->getLastPartInfo(0));
    for (auto suits :
        { +[](const stPartInfo& p) { return p.new_flag != 0; }, +[](const stPartInfo& p) { return p.pick_flag != 0; },
            +[](const stPartInfo& p) { return p.skip_flag == 0; }, +[](const stPartInfo&) { return true; } })
        if (!best)
            best = firstPartition(suits);
    return best;
}

}

LoginMainScene::~LoginMainScene()
{
    log("Release LoginMainScene");
}

bool LoginMainScene::init()
{
    m_music = "dlbeijing";
    loadScene("publish/Login/Scene/Login_beijing01.ccbi");
    bind({ { "btn_enter_kt", &LoginMainScene::onChooseNuvoto }, { "backbtn", &LoginMainScene::onLogout },
        { "btn_select", [] { CGame::Instance()->ShowPopup(kServerListView); } },
        { "btn_enter", &LoginMainScene::onEnterGame } });
    scene()->setLableTTF("version", InstalledResources::kClientVersion);
    for (int i = 1; i <= 3; ++i)
        place(format("cloudnode%d", i), format("publish/Login/Scene/Login_yun%02d.ccbi", i));
    showBtn(true);
    showMiniServerList(false);
    return true;
}

void LoginMainScene::onEnter()
{
    Screen::onEnter();
    CGame::Instance()->ReleaseData();
    login()->setServerlistDelegate(this);
    login()->showNoticesOnEntry();
    scheduleUpdate();
}

void LoginMainScene::onExit()
{
    login()->setServerlistDelegate(nullptr);
    unscheduleUpdate();
    Screen::onExit();
}

void LoginMainScene::update(float seconds)
{
    if (m_untilLogin <= 0)
        return;
    m_untilLogin -= std::min(seconds, kLongestFrame);
    if (m_untilLogin <= 0)
        openPublisherLogin();
}

void LoginMainScene::appResumed()
{
    if (login()->getLoginState() != kLoggedOut)
        return;
    showBtn(true);
    showMiniServerList(false);
}

void LoginMainScene::showBtn(bool show)
{
    scene()->setChildVisible("node_ktbtn", show);
}

void LoginMainScene::showMiniServerList(bool show)
{
    for (auto* part : { "node_minipanel", "node_back", "node_enter" })
        scene()->setChildVisible(part, show);
    if (!show)
        return;
    auto* partition = bestPartition();
    login()->setPartInfoFind(partition);
    if (partition)
        offer(*partition);
}

void LoginMainScene::offer(const stPartInfo& partition)
{
    scene()->setLableTTF("label_servername", std::string(std::string_view(partition.name)));
    scene()->fitChildWidth("label_servername", kNameWidth);
    bool tagged = partition.tag_flag == 1;
    scene()->setChildVisible("sprite_tag", tagged);
    scene()->setChildVisible("sprite_state", !tagged);
    markNewServer();
}

void LoginMainScene::markNewServer()
{
    const stPartInfo* newest = nullptr;
    for (int i = 0; i < login()->getPartInfoSize(); ++i)
        if (auto* partition = login()->getPartInfo(i); partition->new_flag)
            newest = partition;

    auto* user = UserManager::Instance();
    int now = int(Clock::seconds()), id = newest ? newest->part_id : 0;
    if (!newest || id != user->getNewServerPartId()) {
        user->setNewServerPartId(id);
        user->setNewFlagTime(newest ? now : 0);
        user->saveLocalData();
    }
    int since = user->getNewFlagTime();
    scene()->setChildVisible("sprite_new", since > 0 && int64_t(since) + kNewFor >= now);
}

void LoginMainScene::onServerList(const stPartInfo*, int)
{
    showBtn(false);
    showMiniServerList(true);
    debounceTaps(*this); // the "Enter" button appears where "Log in" was, so a double tap must not press it
}

void LoginMainScene::onChooseNuvoto()
{
    m_untilLogin = 0;
    debounceTaps(*this); // the second half of a double tap would log in again, which would end the first login
    openPublisherLogin();
}

void LoginMainScene::onLogout()
{
    m_loggingOut = true;
    SocketThread::Instance()->SetSocketUnEffect();
    login()->logout();
    showBtn(true);
    showMiniServerList(false);
}

void LoginMainScene::onLoggedOut()
{
    showBtn(true);
    showMiniServerList(false);
    checkLoginView();
}

void LoginMainScene::checkLoginView()
{
    if (std::exchange(m_loggingOut, false))
        openPublisherLogin();
}

void LoginMainScene::onEnterGame()
{
    if (auto* partition = login()->getPartInfoFind())
        login()->dispatchPart(int16_t(partition->part_id));
}
