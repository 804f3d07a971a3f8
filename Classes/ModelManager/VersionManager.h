#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <cstdint>
#include <memory>

namespace version {
class versionlist;
class versiondynamiclist;
}

namespace CProto {
// The parts of the player's data that the server sends with a version number.
enum eDataType : uint32_t {
    kTitleData = 1,
    kSkillData = 2,
    kGeneralData = 3,
    kFormationData = 4,
    kExploringData = 5,
    kItemData = 6,
    kEquipData = 7,
    kGeneralExtraData = 9,
    kSkillExtraData = 13,
    kSoulData = 14,
};
}

// For each data set and each table, the version that this device last received from the server.
class VersionManager : public ModelBaseManager {
public:
    static VersionManager* Instance();

    uint32_t getVersion_dynamic(CProto::eDataType type) const; // 0 if this device has no version yet
    void setVersion_dynamic(CProto::eDataType type, uint32_t version); // also saves the file
    uint32_t getVersion_static(uint32_t table) const;
    void setVersion_static(uint32_t table, uint32_t version);

    int saveLocalData() override;
    int readLocalData() override;
    void ReleaseData() override;

private:
    VersionManager();
    ~VersionManager() override;

    std::unique_ptr<version::versionlist> m_static;
    std::unique_ptr<version::versiondynamiclist> m_dynamic;
};
