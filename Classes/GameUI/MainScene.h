#pragma once

#include "GameUI/common/CCBCommonView.h"
#include "ModelManager/GuideManager.h"

#include <array>

// The home screen: five houses that lead to the main features, a row of icons for what waits for the player, and a
// drop-down list of everything else.
class MainScene : public CCBCommonView, public GuidedScreen {
public:
    ~MainScene() override;
    bool init() override;

    // Called by the list's own two buttons. Without a sender, a touch down closes the list.
    void onListBtnUp(engine::Object* sender, int event);
    void setNeedNotice(bool need); // the closed list hides something new: a marker replaces its arrow

    engine::Point getTickerPosition() const override;
    void onEnter() override;
    void onExit() override;
    bool stepBack() override; // the open list closes
    bool pointGuide(GuideOverlay& step, int guide) override;

private:
    struct House;
    enum DynamicIcon { kGiftIcon, kRankingIcon, kActivityIcon, kMailIcon, kRecallIcon, kDynamicIcons };

    // Houses act once their animation has ended and the finger has left, whichever comes last.
    bool addHouses(); // false: one is missing
    void onPushBtnDown(const House& house);
    void onPushBtnUp();
    void ccbPlayCallback(const House& house);
    void setButtonEnable(bool enable);

    // The drop-down list
    void addList();
    void checkOpenHideAddItem();
    void lineUpEntries();
    void openList(bool open);
    void setBarEnable(bool enable);
    void setBarArrow(bool up);

    // Icons
    void addTipIcons();
    ZQCCBNode* addTipIcon(const std::string& holder, const std::string& file, void (*open)(), int notice = 0);
    void setMailIcon(bool animate);
    void setRefluenceIcon(bool animate);
    void updateChatNotice();
    void lineUpDynTipIcons(bool animate);

    LoadedSheets m_sheets { "publish/Common/UI/vip.plist", "publish/Common/UI/common_n13.plist" };

    const House* m_pressed = nullptr;
    bool m_animationDone = false, m_released = false;

    ZQCCBNode* m_list = nullptr; // a descendant, as are the icons; null if the scene file lacks it
    int m_visibleEntries = 0;
    bool m_needNotice = false;

    std::array<ZQCCBNode*, kDynamicIcons> m_icons {};
    ZQCCBNode* m_chatIcon = nullptr;
};
