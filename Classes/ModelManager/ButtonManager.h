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

// The game's features, 0 to 64: the level that opens each, its name and icon, and how to get to its screen. Functions
// that take a level use the player's by default.
class ButtonManager : public ModelBaseManager {
public:
    static ButtonManager* Instance();

    bool isOpened(int feature, bool showTip = false, int level = kPlayersLevel) const; // the tip says why not
    int getFuncOpenLevel(int feature) const; // -1: never
    // For a closed feature, shows a tip that says from which level on the player can use `what`.
    bool checkOpenLvAndTip(int feature, STR_CONST what) const;
    void showFuncNotOpenTip(int feature) const;

    // Some features hide their buttons until they're open.
    bool isFuncHideWhenNotOpen(int feature) const;
    bool isNeedHidden(int feature) const;
    bool checkOpenAndHiddButton(int feature, engine::Node* button) const; // true: the button is now hidden

    std::vector<int> getLvOpenFuncs(int level) const; // the features that this level opens
    std::vector<int> getNews() const; // features that the current level has opened and that are news; at most 3
    std::vector<int> getDefaults() const; // the features that the level-up popup suggests if there's no news; at most 3

    std::string getBtnImage(int feature) const; // a path; an unknown feature gets the icon of exploring
    std::string getFuncName(int feature) const; // empty: unknown
    std::string getbtnTips(int feature) const;
    const button::buttonBasicInfo* getbtnInfo(int feature) const;
    const button::buttoninfo* getLevelBtns(int level) const; // the row that applies to a level, or null

    void openOrTellWhyNot(int feature); // for links and missions, which may lead to a closed feature
    void onClickBtn(int feature); // opens the feature's screen, whatever the player's level
    void onLevelUpgradeClickBtn(int feature); // the same from the level-up popup; not all features allow it

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override;

private:
    static constexpr int kPlayersLevel = -1;

    ButtonManager();
    ~ButtonManager() override;
    unsigned stateAt(int feature, int level) const; // 0: closed

    std::unique_ptr<button::buttonlist> m_table;
    std::map<int, const button::buttoninfo*> m_levels; // rows of the table
    std::map<int, const button::buttonBasicInfo*> m_features;
};
