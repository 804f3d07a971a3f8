#include "Update/FirstStartScene.h"

#include "Base/AudioManager.h"
#include "Base/FailedStarts.h"
#include "Base/GameSettings.h"
#include "Base/InstalledResources.h"
#include "Base/TextIds.h"
#include "engine/base/log.h"
#include "engine/file/files.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ZQTipManager.h"
#include "ModelManager/UserManager.h"
#include "network/DataPacketCache.h"
#include "network/SocketThread.h"

#include <algorithm>
#include <random>
#include <sstream>

using namespace engine;

namespace {

constexpr int kPartsWorthAsking = 3; // updates with fewer parts are downloaded without asking the player
constexpr float kAskAgain = 3; // seconds until the question is repeated if the player declines the update
constexpr float kFirstPause = 1, kLongestPause = 32; // seconds until a failed request is repeated
constexpr int kLookUpTime = 5; // seconds that a DNS lookup may take, unless the version reply sets another time

int installedVersion = -1; // -1: not known yet
int requiredVersion = 0; // the version that the login server requires; `enterGame` checks it and resets it to 0

// Returns the error to show for an answer that can't be used. A web page doesn't come from our server. It means that
// the player isn't online: many open networks show a page until the user has logged in.
STR_CONST reasonFor(std::string_view answer)
{
    auto start = answer.find_first_not_of(" \t\r\n\xEF\xBB\xBF"); // skips blanks and the byte order mark
    return start != answer.npos && answer[start] == '<' ? kTextNoConnection : kTextUpdateNotReady;
}

}

// How to handle a request's reply or error. If the server reports "not found", the step `notFound` tries again. After
// `tries` such reports in a row, the player sees an error.
struct FirstStartScene::HttpStep {
    const char* tag;
    bool (FirstStartScene::*answered)(const std::string& data);
    int tries;
    Step notFound;
    void (FirstStartScene::*failed)(STR_CONST why);
};

const FirstStartScene::HttpStep FirstStartScene::kHttpSteps[] = {
    { "bulkingver", &FirstStartScene::gotList, 1, nullptr, &FirstStartScene::fullSetFailed },
    { "bulkingz", &FirstStartScene::gotPart, 1, nullptr, &FirstStartScene::fullSetFailed },
    { "mainversion", &FirstStartScene::gotVersion, 3, &FirstStartScene::checkStore, &FirstStartScene::showError },
    { "versiondetail", &FirstStartScene::gotList, 3, &FirstStartScene::checkStore, &FirstStartScene::showError },
    { "slipzip", &FirstStartScene::gotPart, 3, &FirstStartScene::fetchPart, &FirstStartScene::showError },
};

const FirstStartScene::HttpStep& FirstStartScene::stepOf(const std::string& tag)
{
    return *std::ranges::find(kHttpSteps, tag, &HttpStep::tag);
}

int FirstStartScene::GetCurrVersion()
{
    bool isVersion = installedVersion >= 0 && installedVersion < 33000;
    return isVersion ? installedVersion : InstalledResources::kBuiltInVersion;
}

void FirstStartScene::updateTo(int version)
{
    requiredVersion = version;
    CGame::Instance()->ChangeView(kFirstStartScene, kFirstStartView);
}

bool FirstStartScene::init()
{
    m_music = "dlbeijing";
    FileManager::Instance();
    // If a damaged download keeps this screen from opening, deletes all downloads, since only this screen can replace
    // them.
    auto load = [this] { return loadScene("publish/Login/Scene/Login_beijing01_loading.ccbi"); };
    if (!load() && !(InstalledResources::DeleteAll() && load()))
        return false;
    scene()->setAnimationCompletedCallback(Callback(this, &FirstStartScene::openingEnded));
    setTouchEnabled(true);
    SetTip(kTextLookingForUpdate);
    go(&FirstStartScene::checkResources);
    return true;
}

void FirstStartScene::onEnter()
{
    Screen::onEnter();
    AudioManager::Instance()->readMusicEffectConfig();
    scene()->runAnimationByName("Default Timeline");
    scheduleUpdate();
}

// A failed request is repeated at once instead of after a pause, since the player may have switched on the network.
void FirstStartScene::appResumed()
{
    m_pause = 0;
    unschedule(&FirstStartScene::goNow);
    goNow(0);
}

// The player can also switch on the network without leaving the app. So a touch has the same effect.
bool FirstStartScene::ccTouchBegan(Touch*)
{
    if (m_inTrouble)
        appResumed();
    return false;
}

void FirstStartScene::openingEnded(ZQCCBNode*, const std::string&)
{
    m_opening = false;
    scene()->runAnimationByName("Untitled Timeline");
}

void FirstStartScene::SetTip(const DisplayText& text)
{
    scene()->setLableTTF("tipLabel", text);
}

void FirstStartScene::showBar(float done, int total)
{
    scene()->setProgress("progress", int(done * 100 / float(total)));
}

void FirstStartScene::update(float)
{
    if (auto step = std::exchange(m_step, nullptr))
        (this->*step)();
    else if (!m_awaited.empty() && !PagRequest::Instance()->IsPending(this))
        // The request has ended without a call of a handler, because the reply was empty. That counts as an error.
        HandleHttpError(-1, std::string(m_awaited));
    if (awaitsPart() && !m_inTrouble)
        showDownload();
}

void FirstStartScene::goLater(Step step, float seconds)
{
    m_laterStep = step;
    scheduleOnce(&FirstStartScene::goNow, seconds);
}

void FirstStartScene::goNow(float)
{
    if (m_laterStep)
        go(std::exchange(m_laterStep, nullptr));
}

void FirstStartScene::checkResources()
{
    if (InstalledResources::AreComplete())
        go(&FirstStartScene::checkStore);
    else
        go(InstalledResources::DeleteAll() ? &FirstStartScene::requestFullSet : &FirstStartScene::noRoom);
}

void FirstStartScene::requestFullSet()
{
    if (!m_inTrouble)
        SetTip("Check Resources");
    m_set = DownLoadList::FullSet();
    request(m_set.GetListURL(), "bulkingver");
}

bool FirstStartScene::gotList(const std::string& list)
{
    if (!m_set.Read(list))
        return false;
    m_set.DeleteOthers();
    m_inTrouble = false;
    go(&FirstStartScene::fetchPart);
    return true;
}

void FirstStartScene::fetchPart()
{
    if (m_set.DownLoadOver()) {
        m_installing = 0;
        return go(&FirstStartScene::installPackage);
    }
    if (m_set.HasPart()) {
        m_set.GoToNextStep();
        return go(&FirstStartScene::fetchPart);
    }
    if (!m_set.isFullSet() && m_agreed != m_latest && m_set.GetPartsLeft() >= kPartsWorthAsking)
        return askPlayer();
    request(m_set.GetPartURL(), m_set.isFullSet() ? "bulkingz" : "slipzip");
}

void FirstStartScene::showDownload()
{
    int part = m_set.GetDownloadedChildCount(), total = m_set.GetChildTotal();
    float done = float(part - 1) + PagRequest::Instance()->Progress(this);
    SetTip(m_set.isFullSet()
            ? format("Download Resources [%d,%d]", part, total)
            : StringManager::Format(kTextDownloadingUpdate, format("%d%%", int(done * 100 / float(total)))));
    showBar(done, total);
}

bool FirstStartScene::gotPart(const std::string& part)
{
    if (!m_set.CheckMD5(part)) {
        log("A downloaded part doesn't match its MD5 digest: %s", m_set.GetPartURL());
        tryAgain(&FirstStartScene::fetchPart, reasonFor(part));
    } else if (m_set.SavePart(part)) {
        FailedStarts::forget();
        m_inTrouble = false;
        m_pause = 0;
        m_set.GoToNextStep();
        go(&FirstStartScene::fetchPart);
    } else {
        go(&FirstStartScene::noRoom);
    }
    return true;
}

void FirstStartScene::installPackage()
{
    int total = m_set.GetZipTotal();
    if (m_installing == total)
        return finishSet();
    if (!m_set.HasParts(m_installing)) {
        m_set.Reset();
        return go(m_set.isFullSet() ? &FirstStartScene::requestFullSet : &FirstStartScene::fetchPart);
    }
    if (!m_set.Join(m_installing))
        return noRoom();
    SetTip(m_set.isFullSet() ? format("Unzip Resources [%d, %d]", m_installing + 1, total)
                             : StringManager::GetString(kTextInstallingUpdate));
    showBar(float(m_installing + 1), total);
    FileManager::Instance()->StartUnzipThread({ m_set.GetZipFile(m_installing), m_installing, total }, true, this);
}

void FirstStartScene::UnzipFinished(bool failed)
{
    ++m_installing;
    go(failed ? &FirstStartScene::noRoom : &FirstStartScene::installPackage);
}

void FirstStartScene::finishSet()
{
    if (!InstalledResources::Finish())
        return noRoom();
    DownLoadList::DeleteFiles();
    go(m_set.isFullSet() ? &FirstStartScene::checkStore : &FirstStartScene::enterGame);
}

// If the store has a newer version of the whole application, shows a dialog about it. The update of the resources goes
// on when the player has closed the dialog.
void FirstStartScene::checkStore()
{
    enum { kNothingNew, kToBeTold, kDone, kBeingTold };
    auto* user = UserManager::Instance();
    switch (user->getCheckUpdateFinish()) {
    case kToBeTold:
        user->setCheckUpdateFinish(CGame::Instance()->ShowPopup(kUpdateDialogView) ? kBeingTold : kDone);
        [[fallthrough]];
    case kBeingTold: return go(&FirstStartScene::checkStore);
    default: return go(&FirstStartScene::requestVersion);
    }
}

void FirstStartScene::requestVersion()
{
    installedVersion = InstalledResources::Version();
    log("RES VERSION CHECK (v): %d", installedVersion);
    request(format("%s/android?version=%d", gameSetting("versionServer"), InstalledResources::kBuiltInVersion),
        "mainversion");
}

// The reply has seven lines: the latest version of the resources; the key for network frames; the oldest client that
// can use these resources; the address for downloading a new client; two texts that this client doesn't use; and how
// many seconds looking up a server's name may take. The last three lines may be missing.
bool FirstStartScene::gotVersion(const std::string& text)
{
    std::istringstream lines(text);
    std::string line[7];
    for (auto& l : line) {
        std::getline(lines, l);
        l.erase(l.find_last_not_of(" \r") + 1);
    }
    m_latest = std::atoi(line[0].c_str());
    int oldestClient = std::atoi(line[2].c_str());
    if (m_latest < 1 || oldestClient < 1)
        return false;
    DataPacketCache::Instance()->SetPublicKey(line[1]);
    int wait = std::atoi(line[6].c_str());
    SocketThread::dns_wait_time = wait > 0 ? wait : kLookUpTime;

    constexpr int ours = InstalledResources::kBuiltInVersion;
    if (m_latest != ours && oldestClient > ours) {
        SetTip(kTextGameTooOld);
        ZQTipManager::Instance()->ShowDownLoadNewClient(line[3]);
    } else {
        go(installedVersion < m_latest ? &FirstStartScene::requestUpdate : &FirstStartScene::enterGame);
    }
    return true;
}

void FirstStartScene::requestUpdate()
{
    m_set = DownLoadList::Update(m_latest, installedVersion);
    request(m_set.GetListURL(), "versiondetail");
}

void FirstStartScene::askPlayer()
{
    SetTip(kTextUpdateReady);
    int parts = m_set.GetPartsLeft();
    showBar(float(m_set.GetChildTotal() - parts), m_set.GetChildTotal());
    int room = CGame::Instance()->GetFreeStorageSize();
    log("FREE STORANGE SIZE : %d", room);
    auto* tips = ZQTipManager::Instance();
    if (room < parts / 2)
        tips->ShowNoStorangeError(parts);
    else
        tips->ShowUpdateDialog(
            parts, Callback(this, &FirstStartScene::DoUpdate), Callback(this, &FirstStartScene::CancelUpdate));
}

void FirstStartScene::DoUpdate()
{
    m_agreed = m_latest;
    go(&FirstStartScene::fetchPart);
}

void FirstStartScene::CancelUpdate()
{
    goLater(&FirstStartScene::askPlayer, kAskAgain);
}

void FirstStartScene::enterGame()
{
    if (m_opening)
        return go(&FirstStartScene::enterGame);
    installedVersion = InstalledResources::Version();
    if (GetCurrVersion() < std::exchange(requiredVersion, 0)) // the login server would refuse this version again
        return showError(kTextUpdateNotReady);
    DownLoadList::DeleteFiles();
    CGame::Instance()->Init();
}

void FirstStartScene::request(const std::string& url, const char* tag)
{
    log("http request : %s", url);
    m_awaited = tag;
    auto* requests = PagRequest::Instance();
    awaitsPart() ? requests->Download(this, url, tag) : requests->Request(this, url, tag);
}

bool FirstStartScene::awaitsPart() const
{
    return !m_awaited.empty() && stepOf(m_awaited).answered == &FirstStartScene::gotPart;
}

void FirstStartScene::HandleHttpData(const std::string& data, const std::string& tag)
{
    m_awaited.clear();
    auto& step = stepOf(tag);
    if ((this->*step.answered)(data))
        return void(m_notFound.erase(tag));
    logError("Unexpected answer from the server: %s", data.substr(0, 200));
    (this->*step.failed)(reasonFor(data));
}

void FirstStartScene::HandleHttpError(int status, const std::string& tag)
{
    m_awaited.clear();
    log("http error %d", status);
    auto& step = stepOf(tag);
    if (status != 404)
        (this->*step.failed)(kTextNoConnection);
    else if (++m_notFound[tag] < step.tries)
        go(step.notFound);
    else
        showError(kTextUpdateNotReady);
}

void FirstStartScene::fullSetFailed(STR_CONST why)
{
    tryAgain(&FirstStartScene::requestFullSet, why);
}

void FirstStartScene::tryAgain(Step step, STR_CONST why)
{
    SetTip(why);
    m_inTrouble = true;
    // Each pause is about twice as long as the one before. Its exact length is random, so that phones whose attempts
    // failed at the same moment don't all try again at the same moment.
    m_pause = std::clamp(2 * m_pause, kFirstPause, kLongestPause);
    std::random_device random;
    goLater(step, m_pause * std::uniform_real_distribution(0.5f, 1.5f)(random));
}

void FirstStartScene::noRoom()
{
    showError(kTextUpdateNotInstalled);
}

void FirstStartScene::showError(STR_CONST text)
{
    SetTip(text);
    ZQTipManager::Instance()->ShowUpdateError(text, Callback(this, &FirstStartScene::retry));
}

void FirstStartScene::retry()
{
    m_notFound.clear();
    SetTip(kTextLookingForUpdate);
    go(&FirstStartScene::checkResources);
}
