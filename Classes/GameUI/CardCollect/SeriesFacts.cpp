/*
 * Fills the nodes that a row of the series list and the page of a series share. Both callers pass
 * their own scene file and the names of the nodes that differ between them, while names such as
 * "seriesName" and "collectBar" are the same for both.
 */
#include "GameUI/CardCollect/SeriesFacts.h"

#include "Base/TextIds.h"
#include "Extensions/ZQCCBNode.h"
#include "Model/card_gallery.pb.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/Countdown.h"

std::string SeriesFacts::frame(const std::string& name)
{
    return "publish/Common/UI/album.plist#" + name;
}

void SeriesFacts::showTitle(
    ZQCCBNode& file, const card_gallery::seriesinfo& series, const std::string& chronicle, const std::string& number)
{
    // Hides the sprite if there's no picture. The visibility is set both ways, because a list row
    // may be filled again for another series.
    auto show = [&](const std::string& sprite, const std::string& picture) {
        file.setChildVisible(sprite, !picture.empty());
        if (!picture.empty())
            file.setSpriteFrame(sprite, frame(picture));
    };
    const int flag = series.chronicle_flag();
    show(chronicle, flag == 1 ? "kapaipu_qian.png" : flag == 2 ? "kapaipu_wai.png" : "");
    show(number, CardCollectManager::Instance()->getseriesNumFullPath(int(series.series_id())));
    file.setLableBMFont("seriesName", series.series_name());
    file.fitChildWidth("seriesName", 340);
}

void SeriesFacts::showProgress(ZQCCBNode& file, int seriesId, const std::string& progress)
{
    auto* album = CardCollectManager::Instance();
    // The id holds category and number: for 103, 103 / 100 - 1 is category 0 and 103 % 100 is
    // series 3.
    const int collected = album->getCardCollectNum(seriesId / 100 - 1, seriesId % 100);
    const int needed = album->getCardNextNum(seriesId);
    file.setChildVisible("collectFinshed", needed <= 0);
    file.setChildVisible("rewardBtnNode", needed > 0 && collected >= needed);
    file.setChildVisible(progress, collected < needed);
    file.setLableBMFont(
        "collectNum", engine::format("%s(%d/%d)", StringManager::GetString(kTextCollected), collected, needed));
    file.setProgress("collectBar", percentOf(collected, needed));
    file.setLableTTF("kapaipu_rewarddes", album->getRewardItemNameStr(seriesId));
}
