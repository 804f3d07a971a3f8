/*
 * Keeps the account's data, stores a small part of it in one settings file, and hands out random
 * character names. Each sex has its own pool of names with a reading position. When a pool runs
 * out, sendRandNameRequest asks for more, setNameList appends the reply, and getFirstNewName jumps
 * to the start of that batch.
 */
#include "ModelManager/UserManager.h"

#include "engine/base/format.h"
#include "Model/user.pb.h"
#include "Model/userdynamic.pb.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/SessionRequests.h"
#include "network/protocol/CharacterMessages.h"

static std::string settingsFile()
{
    return ModelParseUtil::get_file_write_path_root("userinfo.dat");
}

UserManager* UserManager::Instance()
{
    static UserManager manager;
    return &manager;
}

UserManager::UserManager()
    : m_table(std::make_unique<user_zqcard::userinfo>())
{
}

UserManager::~UserManager() = default;

std::string UserManager::playerFile(const char* pattern) const
{
    return ModelParseUtil::get_cache_filePath(engine::format(pattern, m_guid));
}

std::string UserManager::getRandName(int sex)
{
    if (sex != 0 && sex != 1)
        return {};
    auto& [names, next, firstNew] = m_names[size_t(sex)];
    // Moves on only if the same sex is asked for twice in a row. After a switch, the player sees
    // the name where that pool stopped: with `next` at 4, the first call returns name 4 and the
    // second name 5.
    if (m_lastSex == sex)
        ++next;
    m_lastSex = sex;
    if (size_t(next) >= names.size())
        return {};
    return names[size_t(next)];
}

std::string UserManager::getFirstNewName(int sex)
{
    if (sex != 0 && sex != 1)
        return {};
    auto& [names, next, firstNew] = m_names[size_t(sex)];
    if (firstNew >= names.size())
        return {};
    m_lastSex = sex;
    next = int(firstNew);
    return names[firstNew];
}

void UserManager::sendRandNameRequest(int sex)
{
    constexpr int kBoth = 2;
    // Also requests names for the other sex if those have run out.
    auto& other = m_names[sex == 0];
    // For any other value of `sex`, the pool doesn't matter and the value is sent unchanged.
    bool othersToo = (sex == 0 || sex == 1) && size_t(other.next) >= other.names.size();
    DataPacketFactory::SendRandName(getNextSeed(), othersToo ? kBoth : sex);
}

void UserManager::setNameList(std::span<const CProto::stRandName> names)
{
    constexpr size_t kLongestName = 254;
    // Marks where the new batch starts: with 20 old names, it begins at index 20. A pool that gets
    // no new names then has no first new name.
    for (auto& pool : m_names)
        pool.firstNew = pool.names.size();
    for (auto& [name, sex] : names) {
        if (!name.empty() && sex < m_names.size())
            m_names[sex].names.emplace_back(name.begin(), name.begin() + std::min(kLongestName, size_t(name.size())));
    }
}

int UserManager::saveLocalData()
{
    user_zqcard::usersetting setting;
    setting.set_oz(m.account);
    setting.set_guid(m_guid);
    setting.set_sign(getA2SigFromConfig());
    setting.set_isnewguestusage(m_newGuest);
    setting.set_isnewguestincharge(m_guestTipDue);
    setting.set_newflagtime(uint64_t(m_newServerTime));
    setting.set_newserverpartid(uint32_t(m_newServer));
    return ModelParseUtil::save_message_to_path(setting, settingsFile());
}

int UserManager::readLocalData()
{
    user_zqcard::usersetting setting;
    // If the file can't be read, the members keep their present values; on a first start, those
    // are the defaults from the header.
    if (ModelParseUtil::read_message_from_path(setting, settingsFile(), false) == 0) {
        m.account = uint32_t(setting.oz());
        m_guid = setting.guid();
        m_newGuest = setting.isnewguestusage() != 0;
        m_guestTipDue = setting.isnewguestincharge() != 0;
        m_newServerTime = int(setting.newflagtime());
        m_newServer = int(setting.newserverpartid());
    }
    ModelParseUtil::loadTable(*m_table);
    return 0;
}

void UserManager::ReleaseData()
{
    // Clears the login data in memory only. The settings file isn't written here, so the stored
    // account number survives.
    m = {};
    m_names = {};
    // Only the download's progress starts again; the sizes, text and address of the update stay.
    m_update.received = m_update.total = 0;
}
