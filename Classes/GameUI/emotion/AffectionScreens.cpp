/*
 * Binds the view IDs of the affection screens to their classes, so that a screen can be opened by
 * its ID.
 */
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/emotion/AdmireAddBar.h"
#include "GameUI/emotion/EmotionEntryScene.h"
#include "GameUI/emotion/EmotionScene.h"
#include "GameUI/emotion/EngageListScene.h"
#include "GameUI/emotion/GiftScene.h"
#include "GameUI/emotion/WorldMapScene.h"
#include "ModelManager/affection/EmotionManager.h"

void addAffectionScreens()
{
    ViewRegistry::add<WorldMapScene>(kWorldMapView);
    ViewRegistry::add<EmotionScene>(kAffectionPlaceView);
    // EmotionManager makes this screen instead of the registry. EmotionEntryScene::current asks
    // the same manager for the open meeting.
    ViewRegistry::add(kMeetingView, [] { return EmotionManager::Instance()->createEntryScene<EmotionEntryScene>(); });
    ViewRegistry::add<GiftScene>(kGiftView);
    ViewRegistry::add<GiftOriInfoPanel>(kGiftOriginView);
    ViewRegistry::add<EngageListScene>(kDatePlacesView);
    ViewRegistry::add<AdmireAddDlg>(kAffectionBonusesView);
}
