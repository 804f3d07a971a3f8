#pragma once

#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/AppraisalMessages.h"

#include <memory>
#include <string>

namespace jtjb {
class jtjblist;
class zbshow;
}

// The appraisal of treasures: the treasures on display, the player's score, what the player can buy with the score, and
// what all players have found lately.
class JianbaoManager : public ModelBaseManager {
public:
    static JianbaoManager* Instance();

    const jtjb::zbshow* getZhibaoByIndex(int index) const; // a treasure on display; null if there's none

    int getJianbaoScore() const { return int(m.state.score); }
    // The part of the score that the player can still spend.
    int getJianbaoLeftScore() const { return int(m.state.score_left); }
    std::string getJianbaoRankRateStr() const; // empty if the player has no rank
    // What players have found lately, newest first; empty if there's nothing.
    std::string getJianbaoLogRichDescStr() const;

    // `type` has the same values as in ThingLookup::exchange.
    static std::string getJianbaoItemName(int type, int id); // empty if the item is unknown
    // A link to an item in a rich text contains a number for the type of the item. Returns this number, or -1 if there
    // are no links to items of this type.
    static int getJianbaoItemLinkType(int type, int id);

    int getExchangeListCount() const { return int(m.offers.size()); }
    // Counts from the end of the server's list: index 0 is the last offer. Null if there's no such offer.
    const CProto::stExchangeInfo* getExchangeItemByIndex(int index) const;

    bool hasRedHint() const { return m.redHint; }
    void setRedHintStatus(bool lit) { m.redHint = lit; }
    bool spendsGoldUnasked() const { return m.spendsGoldUnasked; }
    void setSpendsGoldUnasked(bool unasked) { m.spendsGoldUnasked = unasked; }

    void getAward(); // requests the list of rewards that the score can buy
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
