/*
 * Fills a table cell with portraits for a list of general ids. Each id is looked up in
 * EmotionManager: a general who is on board gets a portrait with a button, and any other gets a
 * grey card from GeneralManager's data. If a portrait can't be made, its seat stays empty and the
 * later seats keep their positions. A tap hides the guide first and then passes the general's id
 * to the caller.
 */
#include "GameUI/emotion/VisitPageCell.h"

#include "engine/ui/button.h"
#include "Extensions/ZQCCBNode.h"
#include "Extensions/ZQGraySprite.h"
#include "Model/general.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/Pictures.h"

using namespace engine;

namespace {

// The portrait shows only one of three marks: for jealousy, for an event, or for the affection level. The first one
// that applies is used.
ZQCCBNode* portraitOfPresent(const EmotionAdmireInfo& general)
{
    auto* portrait = general.iconpath().empty() ? nullptr : ZQCCBNode::create("publish/Scene/love_icon.ccbi");
    if (!portrait)
        return nullptr;
    portrait->with<Button>("btnicon", [face = FrameCache::find(general.iconpath())](Button& button) {
        // Both states get the same face, so that pressing the button doesn't swap it for another
        // picture.
        for (int state : { kNormal, kHighlighted })
            button.setBackgroundFrame(face, state);
    });
    portrait->setLableTTF("name", general.name());

    auto level = general.icon(Character::Instance()->getSex());
    // The level needs an existing frame too. Without one, the picture and the number are both
    // hidden and not set.
    const bool showsLevel = !general.jealous() && !general.isactive() && FrameCache::frame(level);
    portrait->setChildVisible("chicu", general.jealous());
    portrait->setChildVisible("newicon", !general.jealous() && general.isactive());
    portrait->setChildVisible("motionicon", showsLevel);
    portrait->setChildVisible("admire_lv", showsLevel);
    if (showsLevel) {
        portrait->setSpriteFrame("motionicon", level);
        portrait->setLableTTF("admire_lv", general.admireLevel());
    }
    return portrait;
}

Node* portraitOfAbsent(int general)
{
    auto* info = GeneralManager::Instance()->getGeneralInfoByID(general);
    auto* face = info ? ZQGraySprite::create(Pictures::card(info->faceid())) : nullptr;
    if (face)
        face->setGray(true);
    return face;
}

}

void VisitPageCell::setVisitInfos(std::span<const int> generals, const std::function<void(int)>& visit)
{
    // A cell can be filled again for other generals, so the old portraits have to go first.
    removeAllChildren();
    for (int seat = 0; seat < std::min(kSeats, int(generals.size())); ++seat) {
        const int id = generals[size_t(seat)];
        auto seatAt = [&](Node* portrait, int firstTag) {
            // The seats are centred at x = 75, 205, 335 and 465. Absent generals get the tags 20
            // to 23, present ones 70 to 73.
            portrait->setPosition(float(130 * seat + 75), 63);
            addChild(portrait, 0, firstTag + seat);
        };
        auto* general = EmotionManager::Instance()->getEmotionAdmireInfoByID(id);
        if (!general || !general->onboard()) {
            if (auto* face = portraitOfAbsent(id))
                seatAt(face, 20);
        } else if (auto* portrait = portraitOfPresent(*general)) {
            // Copies `visit` and the id, because the tap comes after this function has returned,
            // when the caller's function object may no longer exist.
            auto onClickBtn = [=] {
                GuideManager::Instance()->setGuideVisible(false);
                visit(id);
            };
            portrait->bind(this, { { "btnicon", onClickBtn } });
            seatAt(portrait, 70);
        }
    }
}
