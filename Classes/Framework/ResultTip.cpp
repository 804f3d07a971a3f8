/*
 * Builds a short animated tip from two texts and puts it on a screen, where it removes itself once
 * its animation completes. The other ways to create a tip end in the two-text version, which fills
 * the labels and picks the animation by reading time. A fixed child tag lets a new tip find and
 * replace the earlier one.
 */
#include "Framework/ResultTip.h"

#include "Base/GameSize.h"
#include "Base/TimeText.h"
#include "Base/ZQStringTool.h"
#include "engine/text/bitmap_label.h"
#include "Framework/SysMsgManager.h"

#include <ranges>

using namespace engine;

static constexpr int kResultTipTag = 5322, kResultTipZ = 10;
static constexpr int kLongestHeadline = 48; // characters

ResultTip* ResultTip::create(const DisplayText& headline, const DisplayText& detail)
{
    auto* tip = make<ResultTip>("publish/Common/UI/jieguo_wenzi_donghua.ccbi");
    if (!tip)
        return nullptr;
    tip->setPosition(kGameMiddle);
    for (auto& [label, text] : { std::pair { "resulttip", &headline }, { "resultcontent", &detail } }) {
        tip->setLableBMFont(label, ZQStringTool::getTrimedName(text->str(), kLongestHeadline));
        tip->fitChildWidth(label, kGameSize.width - 20);
    }
    // With an empty detail the headline moves to half the band's height, otherwise the detail
    // does.
    if (headline.str().empty() || detail.str().empty()) // a single line is centred
        tip->setChildPosY(
            detail.str().empty() ? "resulttip" : "resultcontent", tip->getChildContentSize("band").height / 2);
    constexpr float kUsuallyShown = 1.2f; // seconds
    // Texts that take 2 seconds to read get the "long" timeline, those that take 1 second the
    // default one.
    const bool isLong = readingSeconds(headline.str() + detail.str()) > kUsuallyShown;
    tip->runAnimationByName(isLong ? "long" : "Default Timeline");
    return tip;
}

ResultTip* ResultTip::create(std::span<const CProto::stHighlightMsgUnit> lines)
{
    std::string texts[2]; // headline, detail
    // Going backwards lets the first record win if both have the same line number, because it is
    // written last. A record numbered 2 or higher is skipped.
    for (auto& line : lines | std::views::take(2) | std::views::reverse)
        if (line.line < std::size(texts))
            texts[line.line] = std::string_view(line.message);
    return create(texts[0], texts[1]);
}

ResultTip* ResultTip::ofServer()
{
    auto& lines = SysMsgManager::Instance()->getHightLightMsg();
    return create(std::span(lines.data(), size_t(lines.size())));
}

void ResultTip::show(Node& screen, ResultTip* tip, const Callback<void()>& ended)
{
    if (auto* earlier = screen.getChildByTag(kResultTipTag))
        earlier->removeFromParent();
    if (!tip)
        return;
    tip->setAnimationCompletedCallback([ended](ZQCCBNode* played, const std::string&) {
        played->removeFromParent();
        ended();
    });
    screen.addChild(tip, kResultTipZ, kResultTipTag);
}

void ResultTip::showOutcome(bool failed)
{
    with<BitmapLabel>("resulttip", [=](BitmapLabel& headline) {
        headline.setFontFile(failed ? "publish/font/jinengyanxi_shibai.fnt" : "publish/font/qianghua_jieguo_01.fnt");
    });
}
