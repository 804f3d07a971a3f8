#include "GameUI/common/Arrange.h"

#include "Extensions/ZQText.h"
#include "GameUI/common/Holders.h"

using namespace engine;

void showOrHide(ZQCCBNode& file, const std::string& label, const std::string& text)
{
    file.setLableTTF(label, text);
    file.setChildVisible(label, !text.empty());
}

void placeBehind(ZQCCBNode& file, const std::string& label, const std::string& first)
{
    constexpr float kGap = 8;
    file.with<Node>(first, [&](Node& before) {
        file.setChildPosX(label, before.getPositionX() + before.getBoundingBox().size.width + kGap);
    });
}

void centreVisible(ZQCCBNode& file, std::initializer_list<const char*> members, float step)
{
    std::vector<Node*> visible;
    for (auto* name : members)
        if (auto* member = file.member(name); member && member->isVisible())
            visible.push_back(member);
    for (float x = step * (1 - float(visible.size())) / 2; auto* member : visible) {
        member->setPositionX(x);
        x += step;
    }
}

void showRichText(ZQCCBNode& file, const std::string& holder, const std::string& markup)
{
    auto size = file.getChildContentSize(holder);
    putIn(file, holder, ZQText::Create(markup, int(size.width), 24, -1))->setPosition(0, size.height);
}
