#pragma once

#include "ModelManager/Countdown.h"
#include "ModelManager/ModelBaseManager.h"
#include "network/protocol/GeneralRecords.h"

#include <optional>

namespace CProto {
struct ZQCMD_CSC_CARDLOTTERY_10_DRAWSC;
struct ZQCMD_CSC_CARDLOTTERY_DRAWSC;
struct ZQCMD_CSC_GOD_GENERAL_INFOSC;
struct ZQCMD_CSC_GOD_GENERAL_REWARDSC;
}

enum DRAW_CARD_TYPE : int {
    kDrawCommon = 0, // a draw for a ticket
    kDrawRare = 1,
    kDrawEpic = 2,
    kDrawGodFree = 3, // a free draw at the event of the divine generals
    kDrawGodGold = 4,
    kDrawTenCommon = 5,
};

// The event of the divine generals, as last sent by the server.
struct GodGeneralInfo {
    int eventTime = 0; // seconds until it ends
    Countdown nextFree;
    int times = 0; // how many draws come before the guaranteed legend
    int score = 0;
    int rewardTaken = 0;
};

// Drawing generals, one or ten at a time: what the last draw brought, and when the next free ones come.
class DrawCardManager : public ModelBaseManager {
public:
    static constexpr int kTicketItem = 4445005;
    static constexpr int kResults = 10; // the cards of a draw of ten
    static DrawCardManager* Instance();

    DRAW_CARD_TYPE getType() const { return m_type; }
    void setType(DRAW_CARD_TYPE type) { m_type = type; }
    void drawOnce(); // makes a single draw of the type that setType chose
    // Each of these sets its own type.
    void draw10card();
    void draw10GodCard();
    void draw10cardFree();

    // The last draw.
    bool isDraw01Card() const { return m.single; }
    int getGeneralID() const { return m.general; } // -1: none yet
    int getSouls() const { return m_souls; }
    CProto::st10DrawResult getResult(int index) const; // one of ten cards; its general is -1 if there's no such card
    int getResultIndex() const { return m.shownResult; } // which of the ten is shown in detail
    void setResultIndex(int index);
    void backToResultView() const;

    // A free draw and one for gold are the same request. Until the server says otherwise, nothing is free.
    bool isFree(DRAW_CARD_TYPE kind) const { return untilFree(kind) == 0; } // a single draw is free now
    int untilFree(DRAW_CARD_TYPE kind) const; // seconds; -1: never
    int getRareTime() const { return untilFree(kDrawRare); }
    int getEpicTime() const { return untilFree(kDrawEpic); }
    void setRareTime(uint64_t seconds) { m.nextRare = Countdown(int64_t(seconds)); }
    void setEpicTime(uint64_t seconds) { m.nextEpic = Countdown(int64_t(seconds)); }
    bool hasFreeCard() const; // a draw is free now, or the player has a ticket

    const GodGeneralInfo& getGodGenInfo() const { return m.god; }
    bool canGetGodGenReward() const { return m.god.rewardTaken == 0; }
    // When the event's screen last requested its ranking; 0: not since the login.
    int64_t getGodRankTime() const { return m.godRankTime; }
    void setGodRankTime(int64_t time) { m.godRankTime = time; }

    void drawResult(const CProto::ZQCMD_CSC_CARDLOTTERY_DRAWSC& reply);
    // After a requested free draw, starts the wait for the next one. The server may correct it later.
    void freeDrawMade();
    void draw10Result(const CProto::ZQCMD_CSC_CARDLOTTERY_10_DRAWSC& reply);
    void parseGodInfo(const CProto::ZQCMD_CSC_GOD_GENERAL_INFOSC& reply);
    void parseGodReward(const CProto::ZQCMD_CSC_GOD_GENERAL_REWARDSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override { initData(); }

private:
    // Cleared at a logout
    struct Values {
        bool single = true;
        int general = -1;
        CProto::Array<CProto::st10DrawResult, kResults> results;
        int shownResult = 0;
        Countdown nextRare, nextEpic;
        GodGeneralInfo god;
        int64_t godRankTime = 0;
    };
    DrawCardManager() { initData(); }
    void initData();
    void reveal(bool single);
    void awaitNextFree(DRAW_CARD_TYPE kind);

    Values m;
    DRAW_CARD_TYPE m_type = kDrawCommon;
    std::optional<DRAW_CARD_TYPE> m_freeDraw; // requested, and not answered yet
    int m_souls = 0;
};
