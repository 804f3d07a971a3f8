/*
 * Writes prices and owned amounts into labels, and turns a label red while the player owns too
 * little. The functions that compare two amounts leave the colour to markShort. It stores the
 * former colour as the node's user object, which also tells whether the label is red already, so
 * it can be called again after each change. A user object of another type would be replaced, so
 * these labels can't carry one.
 */
#include "GameUI/common/Cost.h"

#include "Base/ZQStringTool.h"
#include "engine/text/label.h"
#include "Extensions/ZQCCBNode.h"

#include <cstdlib>
#include <vector>

using namespace engine;

namespace {

constexpr Color kTooLittle { 255, 0, 0 }, kRim { 140, 0, 0 };
constexpr float kRimWidth = 0.8f;

// Dark labels stand on a light background, where plain red is hard to read. So they get a dark red outline.
void addRim(Node& text)
{
    auto color = text.getColor();
    // 384 is about half of the largest sum, 765. A label of 100, 100, 100 has the sum 300 and gets
    // the rim, but a white one doesn't. A label with an outline of its own keeps it.
    if (auto* label = as<Label>(&text); label && label->getStrokeSize() == 0 && color.r + color.g + color.b < 384)
        label->setStroke(kRimWidth, kRim);
}

void removeRim(Node& text)
{
    // The colour check spares an outline that addRim didn't set.
    if (auto* label = as<Label>(&text); label && label->getStrokeColor() == kRim)
        label->setStroke(0, {});
}

// Stores a label's original colour while the label is red.
struct FormerColor : Object {
    bool init(Color former)
    {
        color = former;
        return true;
    }
    Color color;
};

}

void Cost::markShort(ZQCCBNode& file, const std::string& label, bool isShort)
{
    file.with<Node>(label, [&](Node& text) {
        auto* former = as<FormerColor>(text.getUserObject());
        if (isShort && !former) {
            text.setUserObject(make<FormerColor>(text.getColor()));
            // The rim has to be chosen by the former colour. Red has the sum 255, so after
            // setColor every label would count as dark.
            addRim(text);
            text.setColor(kTooLittle);
        } else if (!isShort && former) {
            text.setColor(former->color);
            removeRim(text);
            text.setUserObject(nullptr);
        }
    });
}

void Cost::show(ZQCCBNode& file, const std::string& label, int64_t owned, int64_t needed)
{
    file.setLableTTF(label, format("%d/%d", owned, needed));
    // Equal amounts are enough, so 30/30 isn't red.
    markShort(file, label, owned < needed);
}

std::string Cost::priceText(int64_t price)
{
    return std::to_string(price);
}

std::string Cost::shortPriceText(int price)
{
    return ZQStringTool::getMoneyString(price);
}

void Cost::showPrice(ZQCCBNode& file, const std::string& label, int64_t price)
{
    file.setLableTTF(label, priceText(price));
}

void Cost::showPrice(ZQCCBNode& file, const std::string& label, int64_t owned, int64_t price)
{
    showPrice(file, label, price);
    markShort(file, label, owned < price);
}

void Cost::showFixedPrice(ZQCCBNode& file, const std::string& label)
{
    auto* text = file.optionalMember<Label>(label);
    // A text that doesn't start with a number gives 0 and stays as it is.
    if (const int price = text ? std::atoi(text->getString().c_str()) : 0; price > 0)
        text->setString(priceText(price));
}

// The texts contain "%d" for prices. This replaces it by "%s", since priceText returns a string.
std::string Cost::textWith(STR_CONST text, std::initializer_list<DisplayText> values)
{
    std::vector<FormatArgument> arguments;
    for (auto& value : values)
        arguments.push_back(std::string_view(value.str()));
    return formatArguments(ZQStringTool::Replace(StringManager::GetString(text), "%d", "%s"), arguments);
}

void Cost::showApart(ZQCCBNode& file, const Labels& labels, int64_t owned, int64_t needed)
{
    file.setLableTTF(labels.needed, needed);
    file.setLableTTF(labels.owned, owned);
    markShort(file, labels.owned, owned < needed);
    // The widths are read after both texts are set. If the owned label is 60 wide and the needed
    // one 40, the group moves by 10, which makes up for the longer left side.
    if (!labels.group.empty())
        file.setChildPosX(labels.group,
            (file.getChildContentSize(labels.owned).width - file.getChildContentSize(labels.needed).width) / 2);
}
