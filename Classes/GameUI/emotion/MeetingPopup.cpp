/*
 * Closes a popup above a meeting on the back key or on request, then tells the current meeting, if
 * there is one, that the popup is gone.
 */
#include "GameUI/emotion/MeetingPopup.h"

#include "Framework/CGame.h"
#include "GameUI/emotion/EmotionEntryScene.h"
#include "ModelManager/GuideManager.h"

void MeetingPopup::keyBackClicked()
{
    const bool inFront = isAllowTouch() && hasAllowTouchParents();
    if (inFront && CGame::Instance()->isCloseEnable() && GuideManager::Instance()->IsCloseEnable() && takeBackKey())
        onBack();
}

void MeetingPopup::backToEmotion()
{
    close();
    if (auto* meeting = EmotionEntryScene::current())
        meeting->onPopupClosed();
}
