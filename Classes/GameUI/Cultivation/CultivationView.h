#pragma once

#include "GameUI/common/CCBCommonView.h"

#include <array>

// What practice, teaching, training and added fates have in common: a general on his card, the player's purse, and
// costs that follow what the server pushes. The YuanManager knows which general is meant. None of them checks a cost
// before it sends: the server decides.
class CultivationView : public CCBCommonView {
protected:
    // What a scene file calls the members of the style "cultivated".
    struct Portrait {
        const char *card, *name, *level, *practiceMark, *practice, *rating;
    };
    // The labels of the base attributes; those with "_2" appended show the coming values.
    static constexpr std::array kAttributeLabels { "general_health", "general_attack", "general_defense",
        "general_spirit", "general_speed" };

    // Takes the general from the detail screen. Pushes that arrive together cause one `refresh`, `refreshDelay` seconds
    // later.
    bool initCultivation(const std::string& path, float refreshDelay);
    bool isRefreshPending() const { return m_refreshPending; }
    static int generalId();

    bool showCard(const Portrait& members, int generalId); // false: its scene file is missing
    void showLevels(const Portrait& members, int generalId);
    void showPurse();
    void markChoice(bool special); // marks the special way as chosen, or else the normal one
    bool showItemOn(const std::string& button, int itemId); // false: the table lacks it
    void shine(const std::string& holder); // light rises around it

    static int owned(int itemId);
    static std::function<void()> detailOf(int itemId); // a button's handler that opens the item's detail
    static void playSuccess();

private:
    void delayInitData();
    void initData(float);

    float m_refreshDelay = 0;
    bool m_refreshPending = false;
};
