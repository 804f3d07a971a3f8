/*
 * Copies the gains from the ResultManager once, while the dialog loads, and shows them as a
 * scrolling table of icons. The table asks for its number of lines and has each line filled from
 * that copy, so nothing here reads the manager again after init().
 */
#include "GameUI/Bag/BatchUseResultDlg.h"

#include "Base/TextIds.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/ResultDropItem.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/things/ThingLookup.h"
#include "network/protocol/AppraisalMessages.h"

#include <algorithm>

using namespace engine;

static constexpr int kGainsInLine = 4;
static constexpr Size kGainRoom { 133, 144 };

bool BatchUseResultDlg::init()
{
    if (!loadScene("publish/Common/UI/plsy_jiangli.ccbi"))
        return false;
    bind("btn_close", &Screen::close);
    scene()->setLableBMFont("title", StringManager::GetString(kTextMore) + StringManager::GetString(kTextForYourBag));

    auto* results = ResultManager::Instance();
    // Leaves out gains that ThingLookup can't find, and raises a count of zero to one.
    for (int i = 0; i < results->getRewardItemsNum(); ++i)
        if (auto* entry = results->getBaobeiBatchItemByIdx(i))
            if (ThingLookup::usedUp(entry->type, int(entry->id)).find())
                m_gains.push_back({ entry->type, int(entry->id), std::max(int(entry->count), 1), entry->mark != 0 });
    // The number of lines is rounded up, so that a partly filled last line shows too: 10 gains
    // give (10 + 3) / 4 = 3 lines, and no gains give 0.
    showList<TableCell>("scrollview",
        { .cellSize = { kGainRoom.width * kGainsInLine, kGainRoom.height },
            .count = [this] { return (int(m_gains.size()) + kGainsInLine - 1) / kGainsInLine; },
            .fill = [this](TableCell& cell, int line) { fillLine(cell, line); } });
    fitWindow(*scene(), "scrollview");
    return true;
}

void BatchUseResultDlg::fillLine(TableCell& cell, int line) const
{
    cell.removeAllChildren();
    for (int place = 0, i = line * kGainsInLine; place < kGainsInLine && i < int(m_gains.size()); ++place, ++i) {
        auto [type, id, count, shines] = m_gains[size_t(i)];
        auto* icon = ResultDropItem::create(ResultDropItem::kBatchUse);
        if (!icon || !icon->setItemBaseInfo(unsigned(id), type, ResultDropItem::kAsUsedUp, shines))
            continue;
        if (ThingLookup::usedUp(type, id).isAmount())
            icon->setName(std::to_string(id));
        else
            icon->setNum(count);
        icon->setBtnSwapEvent(false);
        // The middles of the four places are at 66.5, 199.5, 332.5 and 465.5.
        icon->setPosition(kGainRoom.width * (float(place) + 0.5f), kGainRoom.height - 60);
        cell.addChild(icon);
    }
}
