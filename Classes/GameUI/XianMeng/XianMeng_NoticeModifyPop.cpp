/*
 * Lets the player edit the league's notice and sends the result to the server. init puts a text
 * field in the place that the scene file marks and fills it with the present notice. As the
 * field's delegate, the popup updates the counter in onInputText.
 */
#include "GameUI/XianMeng/XianMeng_NoticeModifyPop.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "ModelManager/league/LeagueRequests.h"
#include "ModelManager/league/XianMengDPManager.h"

using namespace engine;

static constexpr int kLongestLeagueNotice = 40; // in characters

bool XianMeng_NoticeModifyPop::init()
{
    if (!loadScene("publish/xianmeng/tip_gonggao.ccbi"))
        return false;
    bind({ { "btnsend", &XianMeng_NoticeModifyPop::onSend }, { "closebtn", &XianMeng_NoticeModifyPop::onClose } });

    auto& place = node("nodeInput");
    m_field = ZQCursorTextField::textFieldWithPlaceHolder(
        StringManager::GetString(kTextWriteHere), "FZZhunYuan-M02S", 30, place.getContentSize());
    m_field->setInputDelegate(this);
    m_field->setMaxBytes(kLongestLeagueNotice);
    m_field->setAnchorPoint(place.getAnchorPoint());
    m_field->setPosition(place.getPosition());
    // A notice that fails the check isn't inserted, and the field starts with its placeholder.
    if (auto notice = XianMengDPManager::Instance()->getXianmengNotice(); ZQStringTool::CheckStrFormat(notice))
        m_field->insertText(notice.c_str(), int(notice.size()));
    node("gonggaoNode").addChild(m_field);
    return true;
}

void XianMeng_NoticeModifyPop::onInputText()
{
    scene()->setLableTTF("cnt", format("%d/%d", m_field->getInputLen(), kLongestLeagueNotice));
}

void XianMeng_NoticeModifyPop::onSend()
{
    log("XianMeng_NoticeModifyPop::onClickBtn");
    // Line breaks are removed before the check, so the text that is checked is exactly the text
    // that is sent.
    const auto notice = ZQStringTool::Replace(m_field->getText(), "\n", "");
    if (!ZQStringTool::CheckStrFormat(notice))
        return tip("輸入含非法字符，請重新輸入！");
    DataPacketFactory::SendZQCMD_CSC_LEAGUE_NOTICE_CHANGE(XianMengDPManager::Instance()->getXianmengGuid(), notice);
}

void XianMeng_NoticeModifyPop::onClose()
{
    // Ends the input first, while the popup is still there as the field's delegate.
    m_field->closeIME();
    close();
}
