// Registers how icons and links show gifts for generals, what a tap on them opens, and how rewards show gained
// affection.

#include "Framework/ZQTipManager.h"
#include "GameUI/common/AwardView.h"
#include "Model/generalAdmire.pb.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/things/ContentKinds.h"

namespace {

std::optional<Content> findGift(int id)
{
    auto* gift = EmotionManager::Instance()->getGiftInfoByID(id);
    if (!gift)
        return {};
    return Content { gift->name(), Pictures::giftIcon(gift->icon()) };
}

}

void EmotionManager::showAdmireAward(int points)
{
    AwardItem award;
    award.initAdmireParam(points);
    ZQTipManager::Instance()->showCustomAwardTip(AwardView::create({ &award, 1 }));
}

void addAffectionContent()
{
    addContentKind({ kIconGift },
        { .find = findGift,
            .open = [](int id) { EmotionManager::Instance()->showGiftOriginDataView(id); },
            .owned = [](int id) { return EmotionManager::Instance()->getPresentById(id); } });
}
