#pragma once

#include "engine/base/object.h"
#include "ModelManager/ModelBaseManager.h"

#include <array>
#include <memory>
#include <string>

namespace CProto {
struct ZQCMD_CSC_GENERAL_ADD_ADDITION_FATESC;
struct ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC;
struct ZQCMD_CSC_KUNGFU_TRANSMITSC;
struct ZQCMD_CSC_TRAININGSC;
struct ZQCMD_CSC_TRAINING_CONFIRMSC;
}
namespace general {
class additionfateinfo;
}

enum TRAINING_TYPE { kNormalTraining, kSpecialTraining };
enum TRANSMIT_TYPE { kNormalTransmit, kSpecialTransmit };
enum CARDLIST { kGeneralCard, kEquipmentCard }; // what an added fate ties a general to

// Where the back button of a cultivation screen leads.
enum CCBCOMMON_FROM { kCultivatedFromList, kCultivatedFromDetail, kCultivatedFromCardDraw, kCultivatedFromCampaign };

// How the cultivation screens are notified while they're open.
class TrainingListener : public engine::Delegate {
public:
    virtual void showRET() = 0; // the result of a training has come: see getTrainResult
    virtual void showAttributes() = 0; // the server has refused to keep or drop the changes
};

class PractiseListener : public engine::Delegate {
public:
    virtual void showCCBResult(bool success) = 0;
};

class LevelUpItemListener : public engine::Delegate {
public:
    virtual void showCCBResult(bool success, int firstGain, int secondGain) = 0;
};

class TransmitListener : public engine::Delegate {
public:
    virtual void setPreTransitqueryInfo(int level, const std::string& returned) = 0; // what a transmission would bring
    virtual void playParticles(bool success) = 0;
};

// Cultivating one general: training, practice, experience items, kungfu from another general, added fates. The screens
// store their choices here and send them. Choices stay until a screen changes them, but the card and the slot of an
// added fate are cleared at a logout. Nothing in the game uses getTrainingType.
class YuanManager : public ModelBaseManager {
public:
    static YuanManager* Instance();

    void initFromGeneralMgr(); // called when a screen opens; takes the general of the detail view
    int getGeneralID() const { return m_generalId; }
    void setFrom(CCBCOMMON_FROM from) { m_from = from; }
    CCBCOMMON_FROM getFrom() const { return m_from; }

    // Training proposes changes, which the player keeps or drops.
    void setTrainingType(TRAINING_TYPE type) { m_trainingType = type; }
    TRAINING_TYPE getTrainingType() const { return m_trainingType; }
    void setTrainingTimes(int times); // 1 or 10
    void training();
    void trainResult(const CProto::ZQCMD_CSC_TRAININGSC& reply);
    const CProto::ZQCMD_CSC_TRAININGSC& getTrainResult() const { return *m_trainResult; } // the last successful one
    void trainingConfirm(bool keep);
    void trainingConfirmed(const CProto::ZQCMD_CSC_TRAINING_CONFIRMSC& reply);

    // Practice, or rebuilding the growth that it gave
    void setIsRebuild(bool rebuild) { m_isRebuild = rebuild; }
    bool getIsRebuild() const { return m_isRebuild; }
    void practise();
    void showPractiseRET(int result);

    // Items
    void item2LevelUp(int item, int count);
    void item2LevelUpRET(int firstGain, int secondGain);
    void item2Kungfu();

    // Transmission
    void setTransmitIndex(int giver) { m_transmitIndex = giver; } // a general's id; -1: none
    int getTransmitIndex() const { return m_transmitIndex; }
    void setTransmitType(TRANSMIT_TYPE type) { m_transmitType = type; }
    void pre_transmit_query();
    void parse_pre_transmit_query(const CProto::ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC& reply);
    void transmit();
    void showTransmitRET(const CProto::ZQCMD_CSC_KUNGFU_TRANSMITSC& reply);

    // An added fate. The player chooses a card and one of three slots, which offer the fates of quality 1 to 3 for that
    // kind of card.
    void setListType(CARDLIST type) { m_listType = type; }
    CARDLIST getListType() const { return m_listType; }
    void setCardID(int id);
    int getCardID() const { return m_cardId; }
    void setFateData(); // fills the slots
    const general::additionfateinfo* getFadeInfo(int slot) const; // null: the slot is empty
    void setFateIndex(int slot);
    int getFateIndex() const { return m_fateIndex; }
    void addition();
    void fateResultCallback(const CProto::ZQCMD_CSC_GENERAL_ADD_ADDITION_FATESC& reply);
    const std::string& getFateContent() const { return m_fateContent; } // rich text
    int getFateStar() const { return m_fateStar; }

    // The player has gained a level, and the popup about it is still due.
    void setNeedShowLevelUp(bool need) { m_needShowLevelUp = need; }
    bool getNeedShowLevelUp() const { return m_needShowLevelUp; }

    void sendGrowingPlan(); // joins the growing plan

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override;

private:
    YuanManager();
    ~YuanManager() override;
    bool requireGiver() const; // shows a tip if there's none

    int m_generalId = -1;
    CCBCOMMON_FROM m_from = kCultivatedFromList;
    bool m_needShowLevelUp = false;

    TRAINING_TYPE m_trainingType = kNormalTraining;
    int m_trainingTimes = 1;
    std::unique_ptr<CProto::ZQCMD_CSC_TRAININGSC> m_trainResult;
    bool m_isRebuild = false;

    int m_transmitIndex = -1;
    TRANSMIT_TYPE m_transmitType = kNormalTransmit;

    CARDLIST m_listType = kGeneralCard;
    int m_cardId = -1, m_fateIndex = -1;
    std::array<std::unique_ptr<general::additionfateinfo>, 3> m_fade_infos; // copies: each login reloads the table
    std::string m_fateContent;
    int m_fateStar = 0;
};
