/*
 * Lists the places for a date with the current general and sends the invitation when a row's
 * button is tapped. refresh() asks the manager for the places, removes those that can't be visited
 * and reloads the table. While the rows are filled they report whether their place is new, and
 * refresh() then uses the collected result for the "newtip" mark.
 */
#include "GameUI/emotion/EngageListScene.h"

#include "Base/TextIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/emotion/Courting.h"
#include "Model/explore.pb.h"
#include "Model/scenario.pb.h"
#include "ModelManager/affection/AffectionRequests.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "ModelManager/campaign/PveManager.h"

using namespace engine;
using namespace Courting;

namespace {

class EngageLocationCell : public SceneCell {
public:
    bool init() override
    {
        if (!loadScene("publish/Scene/yaoyue_list.ccbi"))
            return false;
        scene()->setLableBMFont("content_str", kTextInvite);
        bind("action_btn", [this] { DataPacketFactory::SendAskDate(manager().getcurGeneralID(), getTag()); });
        return true;
    }

    // Returns true if the player and the general have never been together at this place.
    bool setScenarioInfo(const scenario::scenarioInfo& info)
    {
        // The tag carries the place's id to the button's handler, which sends it with the
        // invitation.
        setTag(info.id());
        if (auto* map = PveManager::Instance()->getMapInfoOrignal(info.mapid()))
            scene()->setSpriteFrame("sectionmapimg", map->form_name() + ".png");
        scene()->setLableBMFont("maptitle", info.name());

        // Without a current general the place counts as unavailable. isNew is tested only after
        // that, so courted() isn't null there. With a demand of 300, an affection of 300 is enough
        // and 299 shows the "goodwill" text instead.
        const bool available = courted() && courted()->admireValue() >= info.dateadmiredemand();
        const bool isNew = available && !courted()->hasBeenToSenario(info.id());
        scene()->setChildVisible("engage_btn", available);
        scene()->setChildVisible("goodwill", !available);
        scene()->setLableTTF("goodwill", StringManager::Format(kTextNeedsAffection, info.dateadmiredemand()));

        // A face needs an earlier date, so a new place gets the "new" animation and a locked one
        // gets neither.
        auto* face = available && !isNew ? faceFor(info.id()) : nullptr;
        scene()->setChildVisible("fancy", face);
        if (face)
            scene()->setSpriteFrame("fancy", face);
        scene()->setChildVisible("pos_new", isNew);
        if (isNew)
            place("pos_new", "publish/Common/UI/pve_new.ccbi").runAnimationByName("Default Timeline");
        return isNew;
    }

private:
    // Only -1, 0 and 1 have a picture. Null for other values hides the face.
    static const char* faceFor(int place)
    {
        switch (manager().getGenSenarioPrefer(place, manager().getcurGeneralID())) {
        case -1: return "icon_face01_01.png";
        case 0: return "icon_face01_02.png";
        case 1: return "icon_face01_04.png";
        default: return nullptr;
        }
    }
};

}

bool EngageListScene::init()
{
    if (!loadScene("publish/Scene/yaoyue.ccbi"))
        return false;
    bind(
        "closebtn", [this] { onBack(); }, kTouchDown);
    showList<EngageLocationCell>("locationlist",
        { .cellSize = { 566, 150 },
            .count = [this] { return int(m_places.size()); },
            .fill =
                [this](EngageLocationCell& cell, int i) {
                    // The |= keeps a true from an earlier row when a later row isn't new.
                    if (auto* info = WorldMapManager::Instance()->getScenarioInfoById(m_places[size_t(i)]))
                        m_anyNew |= cell.setScenarioInfo(*info);
                },
            .ifEmpty = &node("empty") });
    tellGuideOnEnter({ "locationlist" });
    return true;
}

void EngageListScene::refresh()
{
    if (courted() && courted()->dating()) // a date has already been arranged, but the server's reply was lost
        return onBack();
    // Cleared first, so that without a current general the list is empty and the "empty" node can
    // show.
    m_places.clear();
    if (courted())
        m_places = manager().isSenarioOpenForDate(courted()->generalID(), courted()->admireLevel());
    // Leaves only places that are open and have a description, which is what the rows need to fill
    // themselves.
    std::erase_if(m_places, [map = WorldMapManager::Instance()](int place) {
        return !map->getScenarioInfoById(place) || !map->isScenarioOpen(place);
    });
    scene()->setLableTTF("unlockCnt", m_places.size());
    reloadList("locationlist");
    fitWindow(*scene(), "locationlist", 150);
    // Read after reloadList(), because filling the rows is what sets m_anyNew.
    scene()->setChildVisible("newtip", m_anyNew);
}
