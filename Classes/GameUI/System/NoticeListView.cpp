/*
 * Shows the notices as a list and one of them as a page, both inside the same scene. The rows and
 * the page find their notice in the SysSettingManager by its index among the shown ones, and share
 * the code for the picture and title. openNotice() fills the page before showPage() swaps it with
 * the list.
 */
#include "GameUI/System/NoticeListView.h"

#include "Base/ZQStringTool.h"
#include "engine/text/label.h"
#include "Extensions/LabelFit.h"
#include "Extensions/ZQText.h"
#include "GameUI/common/ScrollColumn.h"
#include "Model/notice.pb.h"
#include "ModelManager/SysSettingManager.h"

using namespace engine;

namespace {

constexpr float kNoticeMargin = 30;

// Notices are downloaded, so they may name a picture that this version doesn't have. In that case the plain picture
// stays.
void showNoticeHead(ZQCCBNode& file, const char* sprite, const char* label, const notice::noticeInfo& notice)
{
    file.setSpriteFrame(sprite, "notice_plain.png");
    if (!notice.backres().empty())
        file.setSpriteFrame(sprite, notice.backres() + ".png");
    file.with<Label>(label, [&](Label& title) {
        // Size and text are set first, since the fit depends on both.
        title.setFontSize(30);
        title.setString(notice.title());
        shrinkToFit(title);
    });
}

// Shows the signature below a notice, on a slip of paper that is as large as the text needs.
void addSignature(ScrollColumn& column, const std::string& sign, float right)
{
    auto* slip = ZQCCBNode::create("publish/Login/UI/gonggao_sign.ccbi");
    if (!slip)
        return;
    // The signature marks its line breaks with a backslash and the letter n, which become real
    // line breaks here. This must happen before the size is measured.
    slip->setLableTTF("sign", ZQStringTool::Replace(sign, "\\n", "\n"));
    const auto size = slip->getChildContentSize("sign");
    // The paper extends beyond the text: a text of 200 by 40 gets a paper of 232 by 60.
    slip->with<Node>("paper", [&](Node& paper) { paper.setContentSize({ size.width + 32, size.height + 20 }); });
    column.skip(kNoticeMargin);
    // Aligns the right edge of the text: with right at 400 and a text 150 wide, the slip starts at
    // 250.
    column.add(slip, size.height, right - size.width);
}

}

bool NoticeListView::init()
{
    if (!loadScene("publish/Login/UI/gonggao_new_ac.ccbi"))
        return false;
    bind("closeBtn", &Screen::close);
    auto showRow = [](SceneCell& row, int index) {
        if (auto* notice = SysSettingManager::Instance()->getNoticeInfoByShownIndex(index))
            showNoticeHead(*row.scene(), "bg", "shortdes", *notice);
    };
    showList<SceneCell>("noticeList",
        { .file = "publish/Login/UI/gonggao_new_list.ccbi",
            .cellSize = { 485, 140 },
            .order = TableView::BottomUp,
            .count = [] { return SysSettingManager::Instance()->getNoticeInfoShownCount(); },
            .fill = showRow,
            .touched = [this](SceneCell&, int index) { openNotice(index); },
            .ifEmpty = &node("no_notices") });
    return true;
}

void NoticeListView::onEnter()
{
    Screen::onEnter();
    auto* notices = SysSettingManager::Instance();
    // The request to open the first notice directly is valid once. It is cleared below, so the
    // next visit starts with the list.
    if (notices->isShowDetailDirectly())
        openNotice(0);
    notices->setShowDetailDirectly(false);
}

void NoticeListView::openNotice(int index)
{
    // If the index no longer has a notice, the list stays visible.
    auto* notice = SysSettingManager::Instance()->getNoticeInfoByShownIndex(index);
    if (!notice)
        return;
    auto& page =
        place("detailnode", "publish/Login/UI/gongao_new_detail.ccbi", { { "backBtn", [this] { showPage(false); } } });
    showNoticeHead(page, "detail_bg", "detail_shortdes", *notice);
    showText(page, *notice);
    showPage(true);
}

void NoticeListView::showText(ZQCCBNode& page, const notice::noticeInfo& notice)
{
    auto* scroll = page.member<ScrollView>("detail_scroll");
    if (!scroll)
        return;
    const float width = scroll->getViewSize().width - kNoticeMargin;
    ScrollColumn column(*scroll);
    column.skip(kNoticeMargin);
    // The header is null if there is no subtitle or its file can't be loaded. Either way the text
    // moves up into its place.
    if (auto* header =
            notice.subtitle().empty() ? nullptr : ZQCCBNode::create("publish/Login/UI/dl_gonggao_tt02.ccbi")) {
        header->setLableTTF("subtitlename", notice.subtitle());
        header->fitChildWidth("subtitlename", width);
        column.add(header, header->getContentSize().height);
    }
    auto* text = ZQText::Create(notice.content(), int(width), 24, -1);
    text->setSystemText(true);
    column.add(text, text->getContentSize().height);
    if (!notice.sign().empty())
        addSignature(column, notice.sign(), width);
    // Measured before the lower margin is added, so that the margin alone doesn't bring up the
    // arrow. Content 600 high in a view of 620 shows none, though the margin makes it 630.
    page.setChildVisible("scrollFlagArrow", column.height() > scroll->getViewSize().height);
    column.skip(kNoticeMargin);
}

void NoticeListView::showPage(bool show)
{
    scene()->setChildVisible("detailnode", show);
    scene()->setChildVisible("noticeList", !show);
}
