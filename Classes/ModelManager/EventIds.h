#pragma once

// The events that the activities hub shows. The values are ids of the activity table; ActivityPanelId lists their
// panels.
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
