#include "engine/input/keys.h"

#include "engine/app/host.h"
#include "engine/base/log.h"
#include "engine/node/layer.h"

#include <algorithm>
#include <utility>

namespace engine {

namespace {
using Layers = std::vector<Layer*>; // each leaves the list before it leaves the stage

Layers& keyLayers()
{
    static auto& layers = *new Layers;
    return layers;
}
Layers& tiltLayers()
{
    static auto& layers = *new Layers;
    return layers;
}

bool contains(const Layers& layers, Layer* layer)
{
    return std::find(layers.begin(), layers.end(), layer) != layers.end();
}

void add(Layers& layers, Layer* layer)
{
    if (layer && !contains(layers, layer))
        layers.push_back(layer);
}

// A handler may close any layer, its own included: those gone meanwhile are skipped.
template <class Call>
void tell(const Layers& layers, const std::vector<Ref<Layer>>& receivers, Call call)
{
    for (auto& layer : receivers)
        if (contains(layers, layer))
            call(layer.get());
}

TextReceiver* textReceiver = nullptr;

void takeOver(TextReceiver* receiver)
{
    textReceiver = receiver;
    hostService().call("showKeyboard", receiver ? 1 : 0, receiver ? receiver->heldText() : "");
}
}

namespace Keys {
void addKeyReceiver(Layer* layer)
{
    add(keyLayers(), layer);
}
void removeKeyReceiver(Layer* layer)
{
    std::erase(keyLayers(), layer);
}
void addTiltReceiver(Layer* layer)
{
    add(tiltLayers(), layer);
}
void removeTiltReceiver(Layer* layer)
{
    std::erase(tiltLayers(), layer);
}

void back()
{
    log("back");
    std::vector<std::pair<std::vector<int>, Ref<Layer>>> ordered;
    for (auto* layer : keyLayers())
        ordered.emplace_back(drawingOrder(layer), layer);
    std::stable_sort(ordered.begin(), ordered.end(), [](auto& a, auto& b) { return a.first > b.first; });
    std::vector<Ref<Layer>> receivers;
    for (auto& entry : ordered)
        receivers.push_back(entry.second);
    tell(keyLayers(), receivers, [](Layer* layer) { layer->keyBackClicked(); });
}

// What is pasted may hold tabs and the like, which no font has.
void text(std::string_view utf8)
{
    std::string typed(utf8);
    std::ranges::replace(typed, '\t', ' ');
    std::erase_if(typed, [](unsigned char byte) { return (byte < ' ' && byte != '\n') || byte == 0x7F; });
    if (textReceiver)
        textReceiver->onText(typed);
}

void deleteBackward()
{
    if (textReceiver)
        textReceiver->onDelete();
}

void tilt(double x, double y, double z, double time)
{
    std::vector<Ref<Layer>> receivers(tiltLayers().begin(), tiltLayers().end());
    tell(tiltLayers(), receivers, [&](Layer* layer) { layer->didAccelerate(x, y, z, time); });
}
}

TextReceiver::~TextReceiver()
{
    if (textReceiver == this)
        takeOver(nullptr);
}

void TextReceiver::use(TextReceiver* receiver)
{
    auto* before = textReceiver;
    if (before || receiver)
        takeOver(receiver);
    if (before && before != receiver)
        before->onReplaced();
}

TextReceiver* TextReceiver::current()
{
    return textReceiver;
}

std::vector<int> drawingOrder(const Node* node)
{
    // One step for each level from the top: children with a negative z come before their parent's own picture (0),
    // the others after it.
    std::vector<int> order { 0 };
    for (auto* parent = node->getParent(); parent; node = parent, parent = node->getParent()) {
        auto& children = parent->getChildren();
        auto place = std::find(children.begin(), children.end(), node) - children.begin();
        order.push_back(node->getZOrder() < 0 ? int(place) - int(children.size()) : int(place) + 1);
    }
    std::reverse(order.begin(), order.end());
    return order;
}

}
