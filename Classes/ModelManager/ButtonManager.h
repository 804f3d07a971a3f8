#pragma once

#include "Base/StringManager.h"
#include "ModelManager/ModelBaseManager.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Node;
}
namespace button {
class buttonBasicInfo;
class buttoninfo;
class buttonlist;
}

// Knows for each feature of the game (FeatureId) the player level that opens it, its name and icon, and how to open its
// screen. Functions with a `level` parameter use the player's level by default.
class ButtonManager : public ModelBaseManager {
public:
    static ButtonManager* Instance();

    // If `showTip` is set and the feature is closed, a tip tells the player why.
    bool isOpened(int feature, bool showTip = false, int level = kPlayersLevel) const;
    int getFuncOpenLevel(int feature) const; // -1 if the feature never opens
    // If the feature is closed, shows a tip with the level from which the player can use `what`.
    bool checkOpenLvAndTip(int feature, STR_CONST what) const;
    void showFuncNotOpenTip(int feature) const;

    // The buttons of some features are hidden until the feature opens.
    bool isFuncHideWhenNotOpen(int feature) const;
    bool isNeedHidden(int feature) const;
    bool checkOpenAndHiddButton(int feature, engine::Node* button) const; // returns true if the button is now hidden

    std::vector<int> getLvOpenFuncs(int level) const; // the features that open at this level
    std::vector<int> getNews() const; // up to 3 features that have opened at the player's current level
    // The features that the level-up popup suggests if getNews is empty; at most 3.
    std::vector<int> getDefaults() const;

    std::string getBtnImage(int feature) const; // a path; an unknown feature gets a default icon
    std::string getFuncName(int feature) const; // empty if the feature is unknown
    std::string getbtnTips(int feature) const;
    const button::buttonBasicInfo* getbtnInfo(int feature) const;
    const button::buttoninfo* getLevelBtns(int level) const; // the table row that applies to this level, or null

    void openOrTellWhyNot(int feature); // for links and missions, which may lead to a closed feature
    void onClickBtn(int feature); // opens the feature's screen, even if the feature is closed
    // Like onClickBtn, but for the level-up popup, from which some features can't be opened.
    void onLevelUpgradeClickBtn(int feature);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    static constexpr int kPlayersLevel = -1;

    ButtonManager();
    ~ButtonManager() override;
    unsigned stateAt(int feature, int level) const; // 0 if the feature is closed

    std::unique_ptr<button::buttonlist> m_table;
    std::map<int, const button::buttoninfo*> m_levels; // both maps point to rows of m_table
    std::map<int, const button::buttonBasicInfo*> m_features;
};
