/*
 * Shared helpers that fill labels, move bars and change views for the league's activities. They
 * keep no state: the values come from the managers, and the caller passes the scene file to fill.
 */
#include "GameUI/XianMeng/activities/LeagueActivityParts.h"

#include "engine/action/actions.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQProgressView.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "ModelManager/Character.h"
#include "ModelManager/league/XianMengDPManager.h"

#include <algorithm>

using namespace engine;

double LeagueActivityParts::percentOf(int64_t part, int64_t whole)
{
    // A part of 30 in 120 gives 25, and 150 in 120 gives 100. The test of `whole` also keeps the
    // limits of the clamp in order.
    return whole > 0 ? double(std::clamp<int64_t>(part, 0, whole)) * 100 / double(whole) : 0;
}

void LeagueActivityParts::rollBar(ZQCCBNode& file, const std::string& name, double percent)
{
    file.with<ZQProgressView>(name, [=](ZQProgressView& bar) {
        // An earlier movement that is still running would pull the bar towards its old target.
        bar.stopAllActions();
        bar.runAction(EaseOut::create(ProgressTo::create(1, float(percent)), 2));
    });
}

void LeagueActivityParts::showFunds(ZQCCBNode& file)
{
    file.setLableTTF("label_prosperity", XianMengDPManager::Instance()->getXianmengProsperity_pointStr());
    file.setLableTTF("label_contribution", XianMengDPManager::Instance()->getMyContributionStr());
}

void LeagueActivityParts::showPurse(ZQCCBNode& file)
{
    file.setLableTTF("label_silver", Character::Instance()->getSilverString());
    file.setLableTTF("label_gold", Character::Instance()->getGoldString());
}

void LeagueActivityParts::explain(const std::string& file)
{
    // ShowPopup is given only the view's id, so the file name must be in the manager beforehand.
    XianMengDPManager::Instance()->setIntroducefilename(file);
    CGame::Instance()->ShowPopup(kLeagueTreePopupView);
}

void LeagueActivityParts::backToLeague()
{
    CGame::Instance()->ClosePopupsAndChangeView(kGameScene, kLeagueView);
}
