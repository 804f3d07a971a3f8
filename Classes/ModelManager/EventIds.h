#pragma once

// What the hub of events shows, by the ids of the activity table. ActivityPanelId tells their panels apart.
enum EventId : int {
    kHoneyEvent = 3,
    kDivinationEvent = 6,
    kDailyMissionsEvent = 7,
    kTaskRewardsEvent = 9,
    kMysticShopEvent = 20,
    kSevenEveningsEvent = 21,
    kExchangeEvent = 26,
    kDivineGeneralEvent = 27,
    kAnnouncementsEvent = 29,
    kTalismanEvent = 30,
    kAppraisalEvent = 34,
    kLimitedStoreEvent = 35,
    kWanderingEvent = 40,
};
