#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/AppraisalMessages.h"

#include <memory>
#include <string>

namespace jtjb {
class jtjblist;
class zbshow;
}

// The appraisal of treasures: those on show, the player's score and what it buys, and what others have found.
class JianbaoManager : public ModelBaseManager {
public:
    static JianbaoManager* Instance();

    const jtjb::zbshow* getZhibaoByIndex(int index) const; // a treasure on show, or null

    int getJianbaoScore() const { return int(m.state.score); }
    int getJianbaoLeftScore() const { return int(m.state.score_left); } // the part of the score that can still be spent
    std::string getJianbaoRankRateStr() const; // empty: unranked
    std::string getJianbaoLogRichDescStr() const; // the last find first; empty: none

    // Types are those of ThingLookup::exchange.
    static std::string getJianbaoItemName(int type, int id); // empty: unknown
    static int getJianbaoItemLinkType(int type, int id); // the type of the thing's link in a rich text; -1: no link

    int getExchangeListCount() const { return int(m.offers.size()); }
    const CProto::stExchangeInfo* getExchangeItemByIndex(int index) const; // counted from the end; or null

    bool hasRedHint() const { return m.redHint; }
    void setRedHintStatus(bool lit) { m.redHint = lit; }
    bool spendsGoldUnasked() const { return m.spendsGoldUnasked; }
    void setSpendsGoldUnasked(bool unasked) { m.spendsGoldUnasked = unasked; }

    void getAward(); // requests what the score can buy
    void exchangeItem(int offerId);
    void parseJianbaoQueryinfo(const CProto::ZQCMD_JTJB_NEW_INFO_QUERYSC& state) { m.state = state; }
    void parseJianbaoExchangeList(const CProto::ZQCMD_JTJB_EXCHANGE_LISTSC& list) { m.offers = list.entries; }
    void parseJianbaoExchangeResult(const CProto::ZQCMD_JTJB_EXCHANGESC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override;
    void ReleaseData() override { m = {}; }

private:
    JianbaoManager();
    ~JianbaoManager() override;

    struct Values {
        CProto::ZQCMD_JTJB_NEW_INFO_QUERYSC state;
        CProto::List<CProto::JtjbExchangeInfo> offers;
        bool redHint = false;
        bool spendsGoldUnasked = false;
    } m;
    std::unique_ptr<jtjb::jtjblist> m_table;
};
