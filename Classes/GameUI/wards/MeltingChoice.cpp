/*
 * Takes a snapshot of what the player can melt and works out what follows from the selected part
 * of it. ofPlayer reads the managers and copies names, counts and ratings into plain entries. The
 * yield, the warning and the request all start from chosen(), so they follow the marks that the
 * entries have at that moment. Melting rates and generals' levels aren't in the snapshot and are
 * looked up when they are needed.
 */
#include "GameUI/wards/MeltingChoice.h"

#include "Base/StringManager.h"
#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "Model/user.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/UserManager.h"
#include "network/protocol/PlayerInfoMessages.h"

#include <algorithm>

namespace {

constexpr int kPreciousStars[] = { 5, 4 }, kPreciousLevel = 50;

MeltingChoice::Entry meltingEntry(const general::generalinfo& info, int id, bool isSoul, int count)
{
    return { id, isSoul, count, info.name(), info.faceid(), int(info.class_()), int(info.classlevel()) };
}

}

MeltingChoice MeltingChoice::ofPlayer(const std::vector<Entry>& before)
{
    auto* roster = GeneralManager::Instance();
    MeltingChoice all;

    // Battle and assist positions are joined into one list, because filterSort takes everything to
    // leave out in a single call. The count and the positions read in the loop below belong to
    // that filtered list.
    std::vector<int> placed;
    auto* formation = BattleArrayManager::Instance();
    for (auto& row : { formation->getBattleGeneralIndex(true), formation->getAssistGeneralIndex(true) })
        placed.insert(placed.end(), row.begin(), row.end());
    roster->filterSort(placed);
    for (int i = 0; i < roster->getFilterGeneralCount(); ++i)
        if (auto* info = roster->getGeneralInfoByID(roster->getGeneralIdBySortIndex_quality(i)))
            all.generals.push_back(meltingEntry(*info, int(info->id()), false, 1));

    roster->sortSouls(false);
    for (int i = 0; i < roster->getSoulCount(); ++i) {
        auto* owned = roster->getSoulDataByArrayIndex(roster->getSortedSoulIndexBySortIndex(i));
        // Two lookups are needed: the owned soul gives an index in the table, and the row there
        // gives the general's id. The entry keeps the index, not the general's id.
        auto* soul = owned ? atIndex(roster->getStaticList().souls(), owned->containerindex()) : nullptr;
        if (auto* info = soul ? roster->getGeneralInfoByID(int(soul->id())) : nullptr)
            all.souls.push_back(meltingEntry(*info, owned->containerindex(), true, owned->count()));
    }
    // Being listed in `before` is what counts. Its isChosen flags aren't read, so pass chosen()
    // and not a whole list. Entries that are gone by now are dropped, and the others have their
    // new count.
    for (auto& entry : before)
        if (auto* still = firstWith(entry.isSoul ? all.souls : all.generals, &Entry::id, entry.id))
            still->isChosen = true;
    return all;
}

std::vector<MeltingChoice::Entry> MeltingChoice::chosen() const
{
    std::vector<Entry> entries;
    for (auto* list : { &souls, &generals })
        std::ranges::copy_if(*list, std::back_inserter(entries), &Entry::isChosen);
    return entries;
}

MeltingChoice::Yield MeltingChoice::yield() const
{
    Yield sum;
    for (auto& entry : chosen()) {
        auto& table = UserManager::Instance()->getUserInfo().artifice();
        if (auto* rate = firstWith(table, &user_zqcard::artificeinfo::gclass, entry.rating)) {
            // The cast widens the rate before the multiplication, so the product is calculated in
            // 64 bits.
            sum.yuanqi += int64_t(entry.isSoul ? rate->soul2yuanqi() : rate->general2yuanqi()) * entry.count;
            sum.crystal += int64_t(entry.isSoul ? rate->soul2crystal() : rate->general2crystal()) * entry.count;
        }
    }
    return sum;
}

std::string MeltingChoice::warning() const
{
    auto text = [](int id) { return StringManager::GetString(id); };
    const auto entries = chosen();
    std::string precious;
    for (int stars : kPreciousStars) {
        for (bool isSoul : { false, true }) {
            // Adds up pieces, not entries: two chosen five-star souls with counts 2 and 3 are
            // reported as 5.
            int64_t count = 0;
            for (auto& entry : entries)
                count += entry.stars == stars && entry.isSoul == isSoul ? entry.count : 0;
            auto kind = text(isSoul ? kTextSouls : kTextGenerals);
            ZQStringTool::trim(kind);
            if (count > 0)
                precious += engine::format("%s%s%s %d%s%s", ZQStringTool::GetChineseNumBySingleDigit(stars),
                    text(kTextStars), kind, count, text(kTextTimes), text(kTextComma));
        }
    }
    auto isSeasoned = [](const Entry& entry) {
        auto* own = entry.isSoul ? nullptr : GeneralManager::Instance()->getGeneralDataByID(entry.id);
        return own && own->level() >= kPreciousLevel;
    };
    if (std::ranges::any_of(entries, isSeasoned))
        precious += text(kTextSeasonedGeneral) + text(kTextComma);
    return precious.empty() ? "" : text(kTextYouHaveChosen) + precious + text(kTextReallyMelt);
}

std::vector<CProto::stArtifice> MeltingChoice::request() const
{
    std::vector<CProto::stArtifice> given;
    // The count is sent in 16 bits. 70000 therefore goes out as 65535, where a plain cast would
    // leave 4464.
    for (auto& entry : chosen())
        given.push_back({ uint16_t(entry.id), entry.isSoul, uint16_t(std::min<int>(entry.count, UINT16_MAX)) });
    return given;
}
