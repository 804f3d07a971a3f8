// Updates of the affection tables, which the server may send while the game runs.

#include "engine/base/log.h"
#include "Model/chat.pb.h"
#include "Model/date.pb.h"
#include "Model/drop.pb.h"
#include "Model/generalAdmire.pb.h"
#include "ModelManager/affection/AffectionTables.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/ModelParseUtil.h"
#include "network/protocol/ResourceSyncMessages.h"

using CProto::ZQCMD_CSC_RESOURCE_SYNSC;

namespace {

// Unpacks what the server has sent. If that's a complete table, it replaces `table`, and the result is empty. If the
// server has only sent changed rows, returns these rows, which the caller has to merge into `table`.
template <class Table>
Table takePush(Table& table, const ZQCMD_CSC_RESOURCE_SYNSC& push, const char* taker)
{
    auto bytes =
        ModelParseUtil::decompressData({ reinterpret_cast<const char*>(push.data.data()), size_t(push.data.size()) });
    Table rows;
    if (!bytes || bytes->empty())
        return {};
    if (!rows.ParsePartialFromString(*bytes) || !rows.IsInitialized()) {
        engine::log("%s failed.", taker);
        return {};
    }
    if (push.full != 1)
        return rows;
    table = std::move(rows);
    return {};
}

enum class NewRows { Added, Ignored };

// Merges each row into the table's first row with the same key. A key may consist of several fields.
template <class Rows>
void mergeRows(Rows* table, const Rows& rows, NewRows newRows, auto... key)
{
    for (auto& row : rows) {
        auto* old = firstWhere(*table, [&](auto& other) { return (((other.*key)() == (row.*key)()) && ...); });
        if (old)
            old->MergeFrom(row);
        else if (newRows == NewRows::Added)
            appendTo(*table, row);
    }
}

}

void AffectionTables::parseAdmireStaticData(const ZQCMD_CSC_RESOURCE_SYNSC& push)
{
    using namespace generalAdmire;
    using enum NewRows;
    auto& table = *m_admire;
    auto rows = takePush(table, push, __func__);
    mergeRows(table.mutable_generaladmirelevels(), rows.generaladmirelevels(), Added, &generalAdmireLevel::admirelevel);
    mergeRows(
        table.mutable_generaladmireinfos(), rows.generaladmireinfos(), Added, &generalAdmireInfo::generaladmireid);
    mergeRows(table.mutable_generaladditionadditions(), rows.generaladditionadditions(), Added,
        &generalAdditionAddition::admireadditionlevel);
    mergeRows(table.mutable_gifts(), rows.gifts(), Ignored, &giftinfo::id);
    mergeRows(table.mutable_general_gifts(), rows.general_gifts(), Ignored, &generalgiftinfo::general_id,
        &generalgiftinfo::gift_id);
    mergeRows(table.mutable_emotionbasics(), rows.emotionbasics(), Ignored, &emotionbasicInfo::askdatelevel);
}

void AffectionTables::parseChatStaticData(const ZQCMD_CSC_RESOURCE_SYNSC& push)
{
    using Talk = chat::generalDefaultChatInfo;
    auto rows = takePush(*m_chats, push, __func__);
    mergeRows(
        m_chats->mutable_chatstoryinfos(), rows.chatstoryinfos(), NewRows::Added, &chat::chatStoryInfo::chatstoryid);
    mergeRows(m_chats->mutable_generaldefaultchatinfos(), rows.generaldefaultchatinfos(), NewRows::Added,
        &Talk::generaladmireid, &Talk::sex, &Talk::admirelevel);
}

void AffectionTables::parseDropStaticData(const ZQCMD_CSC_RESOURCE_SYNSC& push)
{
    auto rows = takePush(*m_drops, push, __func__);
    mergeRows(m_drops->mutable_droplistinfos(), rows.droplistinfos(), NewRows::Added, &drop::droplistInfo::dropid);
    mergeRows(m_drops->mutable_frienddroplistinfos(), rows.frienddroplistinfos(), NewRows::Added,
        &drop::friendDropInfo::dropid);
}

void AffectionTables::parseDateStaticData(const ZQCMD_CSC_RESOURCE_SYNSC& push)
{
    auto rows = takePush(*m_dates, push, __func__);
    mergeRows(
        m_dates->mutable_datestageinfos(), rows.datestageinfos(), NewRows::Added, &date::dateStageInfo::datestageid);
    mergeRows(m_dates->mutable_dateaskinfos(), rows.dateaskinfos(), NewRows::Added, &date::dateAskInfo::senarioid,
        &date::dateAskInfo::generaladmireid);
}
