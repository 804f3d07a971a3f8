#pragma once

#include "ModelManager/ModelBaseManager.h"

#include <memory>

namespace CProto {
struct ZQCMD_CSC_GENERALTRAVEL_BEGINSC;
struct ZQCMD_CSC_GENERALTRAVEL_DETAILSC;
struct ZQCMD_CSC_GENERALTRAVEL_GETREWARDSC;
struct ZQCMD_CSC_GENERALTRAVEL_USEMONEYSC;
}
namespace generalTravel {
class generalTravellist;
class wanderStateInfo;
}

// The travels of a general, alone or together with a friend's general. No screen shows them. The manager reads its
// files when the first message about travels arrives. A logout doesn't clear the data.
class WanderManager : public ModelBaseManager {
public:
    static WanderManager* Instance();

    int getTravelState() const { return m_travelState; } // 0 if no general travels
    const generalTravel::wanderStateInfo& getStateInfo() const { return *m_stateInfo; }
    const generalTravel::generalTravellist& getTravelPlaces() const { return *m_travelPlaces; }
    int getLastResult() const { return m_lastResult; }
    bool isPlaceChanged() const { return m_placeChanged; } // whether the last payment took the general to a new place
    int getMoneyValue() const { return m_moneyValue; }

    void parseWanderDetailData_dynamic(const CProto::ZQCMD_CSC_GENERALTRAVEL_DETAILSC& reply);
    void parseWanderUseMoneyData_dynamic(const CProto::ZQCMD_CSC_GENERALTRAVEL_USEMONEYSC& reply);
    void parseWanderBeginData_dynamic(const CProto::ZQCMD_CSC_GENERALTRAVEL_BEGINSC& reply);
    void parseWanderGetRewardData_dynamic(const CProto::ZQCMD_CSC_GENERALTRAVEL_GETREWARDSC& reply);
    void resetAllData();

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    WanderManager();
    ~WanderManager() override;

    int m_travelState = 0, m_lastResult = 1, m_moneyValue = 0;
    bool m_placeChanged = false;
    std::unique_ptr<generalTravel::wanderStateInfo> m_stateInfo;
    std::unique_ptr<generalTravel::generalTravellist> m_travelPlaces;
};
