#include "ModelManager/VersionManager.h"

#include "engine/base/log.h"
#include "Model/version.dynamic.pb.h"
#include "Model/version.pb.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "ModelManager/UserManager.h"

static std::string playerFile()
{
    return UserManager::Instance()->playerFile("version_%llu.dat");
}

// Returns the record with this id, or null.
template <class List>
static auto* find(List& list, uint32_t id)
{
    return firstWhere(*list.mutable_versioninfos(), [id](auto& record) { return record.id() == id; });
}

// Sets the version of the record with this id. If there's no such record, adds one and returns false.
template <class List>
static bool setVersion(List& list, uint32_t id, uint32_t version)
{
    auto* known = find(list, id);
    auto* record = known ? known : list.add_versioninfos();
    record->set_id(id);
    record->set_version(version);
    return known;
}

VersionManager* VersionManager::Instance()
{
    static VersionManager manager;
    return &manager;
}

VersionManager::VersionManager()
    : m_static(std::make_unique<version::versionlist>())
    , m_dynamic(std::make_unique<version::versiondynamiclist>())
{
}

VersionManager::~VersionManager() = default;

uint32_t VersionManager::getVersion_dynamic(CProto::eDataType type) const
{
    auto* record = find(*m_dynamic, type);
    return record ? record->version() : 0;
}

void VersionManager::setVersion_dynamic(CProto::eDataType type, uint32_t version)
{
    bool known = setVersion(*m_dynamic, type, version);
    engine::log(known ? "VersionManager::setVersion_modifydynamic[ID = %d, version = %d]"
                      : "VersionManager::setVersion_adddynamic[ID = %d, version = %d]",
        type, version);
    saveLocalData();
}

uint32_t VersionManager::getVersion_static(uint32_t table) const
{
    auto* record = find(*m_static, table);
    return record ? record->version() : 0;
}

void VersionManager::setVersion_static(uint32_t table, uint32_t version)
{
    setVersion(*m_static, table, version);
    find(*m_static, table)->set_convert(0);
}

int VersionManager::saveLocalData()
{
    // If loading has failed, m_static is empty. It isn't saved then, because the saved file would be read in place of
    // the bundle's table.
    if (m_static->has_version())
        ModelParseUtil::save_message_to_path(
            *m_static, ModelParseUtil::get_cache_filePath("res_syn_version.proto.dat"));
    return ModelParseUtil::save_message_to_path(*m_dynamic, playerFile());
}

int VersionManager::readLocalData()
{
    m_dynamic->Clear();
    ModelParseUtil::read_message_from_path(*m_dynamic, playerFile(), false);
    return ModelParseUtil::loadTable(*m_static);
}

void VersionManager::ReleaseData()
{
    m_static->Clear();
    m_dynamic->Clear();
}
