#pragma once

// The league's store, whose two lists are shown in the selection popup.
class XMShopManager {
public:
    static XMShopManager* Instance();

    // The row that stays in the middle when the lists are shown again; 0 is the lowest.
    int getCurrentIndex() const { return m_currentIndex; }
    void setCurrentIndex(int row) { m_currentIndex = row; }

    void refresh(); // the popup, if it's open

private:
    int m_currentIndex = 0;
};
