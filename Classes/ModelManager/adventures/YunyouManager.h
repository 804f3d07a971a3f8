#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/WanderingMessages.h"

#include <memory>
#include <vector>

namespace stage {
class stageinfo;
}
namespace yunyou {
class yunyoulist;
class YunYouInfo;
}

// The wandering road: places along a map, each with a fight in three levels of difficulty. The table describes the
// places, and the server sends which of them are open. A place's id is its index in the table.
class YunyouManager : public ModelBaseManager {
public:
    // What the map shows of a place.
    struct Progress {
        int openLevel;
        const char* mark; // the name of the picture that marks the place on the map
    };
    static Progress progressOf(const CProto::YunYou_StageInfo* place); // `place` is null for a closed place

    static YunyouManager* Instance();

    const yunyou::YunYouInfo* getYunyouInfoStatic(int index) const; // null if there's none
    const CProto::YunYou_StageInfo* getYunyouDataDynamicById(int id) const; // null if the place is closed
    int getFightTimes() const { return m.fights; } // how many fights the player has used
    int getFightTotalTimes() const { return m.allowed; }

    // The place that the player has chosen on the map. Its levels are 1 to 3.
    void setCurStageId(uint32_t id);
    int getCurStageOpenLevel() const;
    const stage::stageinfo* getCurStageInfo(int level) const; // null if there's none
    int getCurLevel() const { return m.foughtLevel; } // the level of the last fight there; 0 if there was none

    void sendRequestYunyouPK(int level);
    void sendRequestYunyouRefresh(int level);
    void parse_ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC(const CProto::ZQCMD_CSC_YUNYOU_ALL_STAGE_INFOSC& all);
    void parse_ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC(const CProto::ZQCMD_CSC_YUNYOU_ONE_STAGE_INFOSC& one);

    int saveLocalData() override { return 1; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    YunyouManager();
    ~YunyouManager() override;

    std::unique_ptr<yunyou::yunyoulist> m_table;
    struct {
        std::vector<CProto::YunYou_StageInfo> places;
        uint32_t place = 0;
        int foughtLevel = 0, fights = 0, allowed = 0;
    } m;
};
