#pragma once

#include "Framework/TabStrip.h"
#include "GameUI/emotion/MeetingPopup.h"
#include "ModelManager/affection/AffectionViews.h"
#include "ModelManager/affection/Presents.h"

// The gifts for the current general, on a board beside the general's picture. The button in a row gives the gift if the
// player owns one, and otherwise offers to buy it.
class GiftScene : public MeetingPopup, public GiftListView {
public:
    bool init() override;
    void refresh() override;

    void reloadGiftData(bool keepOffset) override;
    void refreshTipMsg() override;

private:
    void updateMoney();
    void onTagSeleceted(int tab);
    void onClickGiftBtn(int gift);
    void giveIfFitting(int gift, int breakGift);
    void sendGift(int gift);
    void onFreezenOver(float) { m_frozen = false; }
    void onBack() override;

    LoadedSheets m_sheets { "publish/Common/map/map03.plist" };
    TabStrip m_tabs;
    std::vector<GiftCellInfo> m_rows;
    bool m_frozen = false; // taps are ignored for a second after each gift, because the rows may move
    bool m_leaving = false;
};

// The details of a gift. EmotionManager::showGiftOriginDataView opens it.
class GiftOriInfoPanel : public Screen {
public:
    bool init() override;
    void onExit() override;
};
