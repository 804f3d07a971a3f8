#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/LimitedStoreMessages.h"

// The time-limited store. The server decides what is sold, to whom and when. Replies are ignored while the store's
// panel is closed.
class DurhalManager : public ModelBaseManager {
public:
    static DurhalManager* Instance();
    void setOpen(bool open) { m_open = open; }

    std::string getDescription() const { return m_store.description; }
    std::string getTimeText() const { return m_store.time_text; }
    int getStoreItemCount() const { return int(m_store.entries.size()); }
    const CProto::stLimitStoreItemInfo* getStoreItemByIndex(int index) const; // null if there's none

    // Selects an offer. The next two functions tell which players got that offer for free.
    void setSelectIndex(int index) { m_selected = index; }
    int getFreeItemCount() const;
    const CProto::stFreeList* getFreeItemByIndex(int index) const; // null if there's none

    void requestZQCMD_CSC_TIMELIMIT_STORE_INFO();
    void requestZQCMD_CSC_TIMELIMIT_STORE_BUY(int entryId);
    void parseZQCMD_CSC_TIMELIMIT_STORE_INFOSC(const CProto::ZQCMD_CSC_TIMELIMIT_STORE_INFOSC& reply);
    void parseZQCMD_CSC_TIMELIMIT_STORE_BUYSC(const CProto::ZQCMD_CSC_TIMELIMIT_STORE_BUYSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override { m_store = {}; }

private:
    DurhalManager() = default;

    CProto::ZQCMD_CSC_TIMELIMIT_STORE_INFOSC m_store;
    int m_selected = 0;
    bool m_open = false;
};
