#pragma once

#include "GameUI/common/CCBCommonView.h"

#include <array>

// The base of the screens that improve a general: practice, teaching, training and added fates. They show the general's
// card and the player's money, and update when the server pushes new data. The YuanManager holds the general's id. The
// screens don't check costs before they send a request, since the server does.
class CultivationView : public CCBCommonView {
protected:
    // The names of the nodes that show a general. Each screen's scene file has its own names.
    struct Portrait {
        const char *card, *name, *level, *practiceMark, *practice, *rating;
    };
    // The labels of the base attributes. With "_2" appended, they are the labels of the new values.
    static constexpr std::array kAttributeLabels { "general_health", "general_attack", "general_defense",
        "general_spirit", "general_speed" };

    // Loads the scene file. The screen is about the general whose details were open last. Pushes that arrive in quick
    // succession cause only one `refresh`, `refreshDelay` seconds after the first.
    bool initCultivation(const std::string& path, float refreshDelay);
    bool isRefreshPending() const { return m_refreshPending; }
    static int generalId();

    bool showCard(const Portrait& members, int generalId); // returns false if the card's scene file is missing
    void showLevels(const Portrait& members, int generalId);
    void showPurse();
    void markChoice(bool special); // highlights the "special" or the "normal" button
    // Shows the item's icon on the button. Returns false if the table has no such item.
    bool showItemOn(const std::string& button, int itemId);
    void shine(const std::string& holder); // plays a light effect in the member with the name `holder`

    static int owned(int itemId);
    static std::function<void()> detailOf(int itemId); // returns a handler that opens the item's details
    static void playSuccess();

private:
    void delayInitData();
    void initData(float);

    float m_refreshDelay = 0;
    bool m_refreshPending = false;
};
