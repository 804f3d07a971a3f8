/*
 * Holds the player's state in two structs: `m` is emptied by ReleaseData, while `m_kept` lasts
 * until readLocalData starts again from empty values. The setters store each new value along with
 * what is derived from it, such as the previous amount or a display text. Only the share time and
 * the friends' end times go to the player's file, so readLocalData has to run before maximums,
 * wards and other kept values are set.
 */
#include "ModelManager/Character.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "engine/base/clock.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/character.commoninfo.pb.h"
#include "ModelManager/Countdown.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/UserManager.h"

#include <algorithm>

static int64_t steadySeconds()
{
    // The fraction of a second is dropped, so waits are counted in whole seconds.
    return int64_t(engine::Clock::steady());
}

static std::string characterFile()
{
    return UserManager::Instance()->playerFile("Character_%llu.dat");
}

Character* Character::Instance()
{
    static Character character;
    return &character;
}

void Character::setName(std::string_view name)
{
    m.name = name;
}

void Character::setLevel(int level)
{
    // Going from 10 to 11 makes lastLevel 10, and a second 11 leaves it at 10.
    if (level != m.level) // the server can send the same level twice, which must not change lastLevel
        m.lastLevel = std::exchange(m.level, level);
    m.levelText = StringManager::Format("%d%s", level, StringManager::GetString(kTextLevel));
}

void Character::setMoney(int& money, std::string& text, int value)
{
    money = value;
    text = ZQStringTool::getMoneyString(value);
}

void Character::setEnergy(int energy)
{
    // Unlike in setLevel, a repeated amount counts: 20, 25, 25 leaves lastEnergy at 25.
    m.lastEnergy = std::exchange(m.energy, energy);
}

void Character::setEnergyMax(int energy)
{
    // The raw number is stored, even 0; getEnergyMax raises it to at least 1 on reading.
    m_kept.lastEnergyMax = std::exchange(m_kept.energyMax, energy);
}

void Character::setSpirit(int spirit)
{
    m.lastSpirit = std::exchange(m.spirit, spirit);
}

void Character::setSpiritMax(int spirit)
{
    m_kept.lastSpiritMax = std::exchange(m_kept.spiritMax, spirit);
}

void Character::setHuiyuanShowFlag(unsigned badge, bool show)
{
    // Valid badges are 0 to 8. A negative number becomes a huge unsigned one and is ignored too.
    if (badge < m.badges.size())
        m.badges[badge] = show;
}

// `end` is a calendar time from the server. It's converted to the steady clock at once, so that setting the phone's
// clock can't shorten the wait, during which a sweep costs gold.
void Character::setChallengeBatTime(int64_t end)
{
    const int64_t wait = end - CGame::Instance()->GetTime();
    const bool changes = m.challengeEnd != 0 || wait > 0;
    // With `end` 1000, a server time of 940 and a steady clock at 500, this is 560. A negative
    // wait gives an end that has already passed.
    m.challengeEnd = steadySeconds() + wait;
    if (changes)
        refreshView(kStageView);
}

bool Character::isNeedWaitingChallengeBat() const
{
    return m.challengeEnd > steadySeconds();
}

int Character::getWaitingTime() const
{
    return secondsUntil(m.challengeEnd, steadySeconds());
}

void Character::setShareTime(uint64_t time)
{
    m.shareTime = time;
    saveLocalData();
}

uint64_t Character::getRefluenceEndTime(const std::string& openId) const
{
    auto* returned = firstWhere(m_kept.returned, [&](auto& friendly) { return friendly.openId == openId; });
    return returned ? returned->endTime : 0;
}

void Character::setRefluenceEndTime(const std::string& openId, uint64_t time)
{
    // 0 is what getRefluenceEndTime returns for an unknown friend, so it's never stored as an end
    // time.
    if (openId.empty() || time == 0)
        return;
    // Updating the known entry keeps a single one per friend.
    if (auto* known = firstWhere(m_kept.returned, [&](auto& friendly) { return friendly.openId == openId; }))
        known->endTime = time;
    else
        m_kept.returned.push_back({ openId, time });
    saveLocalData();
}

void Character::showMyCharacterDetailView()
{
    // Set before the popup opens, so that a view asking for its subject while opening gets the
    // player.
    m.detailSubject = 0;
    CGame::Instance()->ShowPopup(kPlayerView);
}

int Character::saveLocalData()
{
    // The message is built from scratch and holds both stored values, so saving one of them must
    // also write the other.
    character::commoninfo info;
    info.set_share_time(m.shareTime);
    for (auto& [openId, endTime] : m_kept.returned) {
        auto* record = info.add_refluencearr();
        record->set_openid(openId);
        record->set_endtime(endTime);
    }
    return ModelParseUtil::save_message_to_path(info, characterFile());
}

int Character::readLocalData()
{
    m_kept = {}; // the server may leave out what a player doesn't have, such as wards
    character::commoninfo info;
    // After a failed read the list of friends is empty, but the share time keeps its former value.
    if (ModelParseUtil::read_message_from_path(info, characterFile(), false) != 0)
        return -1;
    m.shareTime = info.share_time();
    for (auto& record : info.refluencearr())
        m_kept.returned.push_back({ record.openid(), record.endtime() });
    return 0;
}

void Character::ReleaseData()
{
    // This also resets the share time, so saving before the next readLocalData would write 0 to
    // the file.
    m = {};
}
