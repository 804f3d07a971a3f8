#pragma once

#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/GuideManager.h"

#include <array>

// The home screen. It has five houses that lead to the main features, a row of icons for news, and a drop-down list of
// all other features.
class MainScene : public CCBCommonView, public GuidedScreen {
public:
    ~MainScene() override;
    bool init() override;

    // Handles the buttons that open and close the drop-down list. A touch-down event without a sender closes the list.
    void onListBtnUp(engine::Object* sender, int event);
    void setNeedNotice(bool need); // replaces the arrow of the closed list with a marker for news

    engine::Point getTickerPosition() const override;
    void onEnter() override;
    void onExit() override;
    bool stepBack() override; // closes the list if it's open
    bool pointGuide(GuideOverlay& step, int guide) override;

private:
    struct House;
    enum DynamicIcon { kGiftIcon, kRankingIcon, kActivityIcon, kMailIcon, kRecallIcon, kDynamicIcons };

    // These functions are for the houses. A house opens its feature when its animation has ended and the finger has
    // lifted.
    bool addHouses(); // returns false if a house is missing
    void onPushBtnDown(const House& house);
    void onPushBtnUp();
    void ccbPlayCallback(const House& house);
    void setButtonEnable(bool enable);

    // These functions are for the drop-down list.
    void addList();
    void checkOpenHideAddItem();
    void lineUpEntries();
    void openList(bool open);
    void setBarEnable(bool enable);
    void setBarArrow(bool up);

    // These functions are for the row of icons.
    void addTipIcons();
    ZQCCBNode* addTipIcon(const std::string& holder, const std::string& file, void (*open)(), int notice = 0);
    void setMailIcon(bool animate);
    void setRefluenceIcon(bool animate);
    void updateChatNotice();
    void lineUpDynTipIcons(bool animate);

    LoadedSheets m_sheets { "publish/Common/UI/vip.plist", "publish/Common/UI/common_n13.plist" };

    const House* m_pressed = nullptr;
    bool m_animationDone = false, m_released = false;

    ZQCCBNode* m_list = nullptr; // a descendant of this node; null if the scene file has no list
    int m_visibleEntries = 0;
    bool m_needNotice = false;

    std::array<ZQCCBNode*, kDynamicIcons> m_icons {};
    ZQCCBNode* m_chatIcon = nullptr;
};
