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
    kDrawCommon = 0, // costs a ticket
    kDrawRare = 1,
    kDrawEpic = 2,
    kDrawGodFree = 3, // a free draw in the event for divine generals
    kDrawGodGold = 4,
    kDrawTenCommon = 5,
};

// The state of an event in which players draw "divine" generals, as last sent by the server.
struct GodGeneralInfo {
    int eventTime = 0; // the seconds until the event ends
    Countdown nextFree;
    int times = 0; // the number of draws until a legendary card is guaranteed
    int score = 0;
    int rewardTaken = 0;
};

// Drawing generals, one or ten at a time. Keeps the result of the last draw and the times of the next free draws.
class DrawCardManager : public ModelBaseManager {
public:
    static constexpr int kTicketItem = 4445005;
    static constexpr int kResults = 10; // the number of cards in a draw of ten
    static DrawCardManager* Instance();

    DRAW_CARD_TYPE getType() const { return m_type; }
    void setType(DRAW_CARD_TYPE type) { m_type = type; }
    void drawOnce(); // draws one card of the type that setType has set
    // These functions draw ten cards. They set the type themselves.
    void draw10card();
    void draw10GodCard();
    void draw10cardFree();

    // The result of the last draw.
    bool isDraw01Card() const { return m.single; }
    int getGeneralID() const { return m.general; } // -1 before the first draw
    int getSouls() const { return m_souls; }
    // One of the ten cards. Its `general_id` is -1 if there's no such card.
    CProto::st10DrawResult getResult(int index) const;
    int getResultIndex() const { return m.shownResult; } // the index of the card that's shown in detail
    void setResultIndex(int index);
    void backToResultView() const;

    // Times until the next free draws. Free draws and those for gold use the same request, and the server decides
    // whether a draw is free. Until the server has sent the times, no draw counts as free.
    bool isFree(DRAW_CARD_TYPE kind) const { return untilFree(kind) == 0; } // whether a single draw is free now
    int untilFree(DRAW_CARD_TYPE kind) const; // seconds until the next free draw; -1 if this type is never free
    int getRareTime() const { return untilFree(kDrawRare); }
    int getEpicTime() const { return untilFree(kDrawEpic); }
    void setRareTime(uint64_t seconds) { m.nextRare = Countdown(int64_t(seconds)); }
    void setEpicTime(uint64_t seconds) { m.nextEpic = Countdown(int64_t(seconds)); }
    bool hasFreeCard() const; // whether a draw is free now or the player has a ticket

    const GodGeneralInfo& getGodGenInfo() const { return m.god; }
    bool canGetGodGenReward() const { return m.god.rewardTaken == 0; }
    // When the event's ranking was last requested. 0 if there was no request since the login.
    int64_t getGodRankTime() const { return m.godRankTime; }
    void setGodRankTime(int64_t time) { m.godRankTime = time; }

    void drawResult(const CProto::ZQCMD_CSC_CARDLOTTERY_DRAWSC& reply);
    // Called after a draw. If the draw was free, starts the countdown to the next free one. The server may correct the
    // countdown later.
    void freeDrawMade();
    void draw10Result(const CProto::ZQCMD_CSC_CARDLOTTERY_10_DRAWSC& reply);
    void parseGodInfo(const CProto::ZQCMD_CSC_GOD_GENERAL_INFOSC& reply);
    void parseGodReward(const CProto::ZQCMD_CSC_GOD_GENERAL_REWARDSC& reply);

    int saveLocalData() override { return 0; }
    int readLocalData() override { return 0; }
    void ReleaseData() override { initData(); }

private:
    // The values that a logout clears.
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
    std::optional<DRAW_CARD_TYPE> m_freeDraw; // the type of a free draw that was requested; empty after the reply
    int m_souls = 0;
};
