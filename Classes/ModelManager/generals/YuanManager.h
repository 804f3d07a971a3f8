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
enum CARDLIST { kGeneralCard, kEquipmentCard }; // the kinds of cards to which an added fate can link a general

// The screen to which the back button of a cultivation screen returns.
enum CCBCOMMON_FROM { kCultivatedFromList, kCultivatedFromDetail, kCultivatedFromCardDraw, kCultivatedFromCampaign };

// The cultivation screens implement these interfaces. Their functions are only called while the screen is open.
class TrainingListener : public engine::Delegate {
public:
    virtual void showRET() = 0; // called when a result has arrived; see getTrainResult
    virtual void showAttributes() = 0; // called when the server has refused to keep or drop the result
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
    // Shows which level the learning general would reach, and which souls and items the player would get back.
    virtual void setPreTransitqueryInfo(int level, const std::string& returned) = 0;
    virtual void playParticles(bool success) = 0;
};

// Cultivating one general: training, practice, experience items, learning from another general, and added fates. The
// screens set the player's selections here, and then send them. Selections stay until a screen changes them. A
// logout clears only those for added fates.
class YuanManager : public ModelBaseManager {
public:
    static YuanManager* Instance();

    void initFromGeneralMgr(); // called when a screen opens; selects the general whose details are shown
    int getGeneralID() const { return m_generalId; }
    void setFrom(CCBCOMMON_FROM from) { m_from = from; }
    CCBCOMMON_FROM getFrom() const { return m_from; }

    // Training. The server proposes changes to the attributes, and the player keeps or drops them.
    void setTrainingType(TRAINING_TYPE type) { m_trainingType = type; }
    TRAINING_TYPE getTrainingType() const { return m_trainingType; }
    void setTrainingTimes(int times); // `times` is 1 or 10
    void training();
    void trainResult(const CProto::ZQCMD_CSC_TRAININGSC& reply);
    // The result of the last successful training.
    const CProto::ZQCMD_CSC_TRAININGSC& getTrainResult() const { return *m_trainResult; }
    void trainingConfirm(bool keep);
    void trainingConfirmed(const CProto::ZQCMD_CSC_TRAINING_CONFIRMSC& reply);

    // Practice, which adds attributes to the general. In a "rebuild", new attributes replace those that earlier
    // practice has added.
    void setIsRebuild(bool rebuild) { m_isRebuild = rebuild; }
    bool getIsRebuild() const { return m_isRebuild; }
    void practise();
    void showPractiseRET(int result);

    // Items that give experience.
    void item2LevelUp(int item, int count);
    void item2LevelUpRET(int firstGain, int secondGain);
    void item2Kungfu();

    // Teaching ("transmission"): another general passes on their experience.

    // The id of the teaching general; -1 if none is chosen.
    void setTransmitIndex(int giver) { m_transmitIndex = giver; }
    int getTransmitIndex() const { return m_transmitIndex; }
    void setTransmitType(TRANSMIT_TYPE type) { m_transmitType = type; }
    void pre_transmit_query();
    void parse_pre_transmit_query(const CProto::ZQCMD_CSC_KUNGFU_TRANSMIT_QUERYSC& reply);
    void transmit();
    void showTransmitRET(const CProto::ZQCMD_CSC_KUNGFU_TRANSMITSC& reply);

    // Added fates. The player chooses a card and one of three slots. The slots offer fates of quality 1 to 3 for that
    // type of card.
    void setListType(CARDLIST type) { m_listType = type; }
    CARDLIST getListType() const { return m_listType; }
    void setCardID(int id);
    int getCardID() const { return m_cardId; }
    void setFateData(); // fills the slots with fates for the selected type of card
    const general::additionfateinfo* getFadeInfo(int slot) const; // null if the slot is empty
    void setFateIndex(int slot);
    int getFateIndex() const { return m_fateIndex; }
    void addition();
    void fateResultCallback(const CProto::ZQCMD_CSC_GENERAL_ADD_ADDITION_FATESC& reply);
    const std::string& getFateContent() const { return m_fateContent; } // rich text
    int getFateStar() const { return m_fateStar; }

    // True if the player has reached a new level, and the popup about it hasn't been shown yet.
    void setNeedShowLevelUp(bool need) { m_needShowLevelUp = need; }
    bool getNeedShowLevelUp() const { return m_needShowLevelUp; }

    void sendGrowingPlan(); // lets the player join the activity "growing plan"

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override;

private:
    YuanManager();
    ~YuanManager() override;
    bool requireGiver() const; // if no teaching general is chosen, shows a tip and returns false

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
    // Copies of the table's rows, because each login reloads the table.
    std::array<std::unique_ptr<general::additionfateinfo>, 3> m_fade_infos;
    std::string m_fateContent;
    int m_fateStar = 0;
};
