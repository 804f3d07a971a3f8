#include "engine/input/keys.h"

#include "engine/app/host.h"
#include "engine/base/clock.h"
#include "engine/base/format.h"
#include "engine/input/input_log.h"
#include "engine/node/layer.h"
#include "engine/text/font.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

namespace engine {

namespace {
using Layers = std::vector<Layer*>; // plain pointers, since each layer removes itself when it leaves the stage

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

// Skips layers that an earlier handler has closed.
template <class Call>
void tell(const Layers& layers, const std::vector<Ref<Layer>>& receivers, Call call)
{
    for (auto& layer : receivers)
        if (contains(layers, layer))
            call(layer.get());
}

TextReceiver* textReceiver = nullptr;

std::string loggedText; // the receiver's text when it was last logged

struct {
    double since = 0, until = 0; // from Clock::steady; `until` is 0 if there's no shake to log
} shaking; // the latest shake of the phone, if it isn't logged yet

// The phone's own text field, above its keyboard. It shows what is typed.
struct {
    int turn = 0; // increases each time the game sets the field's text
    std::string text; // the field's text, as the game last set it or the phone last reported it
    bool isOpen = false;
    bool isWanted = false; // the keyboard was requested again, since the phone may have closed it without notice
} hostField;

bool takesText()
{
    return textReceiver && !textReceiver->isCovered();
}

// Pasted text may contain tabs and other control characters, which no font has.
std::string withoutControls(std::string_view utf8)
{
    std::string typed(utf8);
    std::ranges::replace(typed, '\t', ' ');
    std::erase_if(typed, [](unsigned char byte) { return (byte < ' ' && byte != '\n') || byte == 0x7F; });
    return typed;
}

// Changes a field's text by deleting and typing at its end, since fields can't be edited elsewhere. If the field
// doesn't accept the new text, the old one is restored.
void retype(TextReceiver* field, const std::string& text)
{
    const auto before = field->heldText();
    size_t same = size_t(std::ranges::mismatch(before, text).in1 - before.begin());
    while (same > 0 && same < before.size() && (before[same] & 0xC0) == 0x80)
        --same; // back to the beginning of a letter
    auto goOnWith = [&](const std::string& whole) {
        // `most` limits the deletions, in case the field refuses them. It exceeds the text's length, because the field
        // may also contain line breaks, which `heldText` leaves out.
        for (size_t most = 2 * whole.size() + before.size(); most > 0 && textReceiver == field; --most) {
            if (field->heldText().size() <= same)
                break;
            field->onDelete();
        }
        if (textReceiver == field && whole.size() > same)
            field->onText(whole.substr(same));
    };
    goOnWith(text);
    if (textReceiver == field && field->heldText() != text && before.size() > same)
        goOnWith(before);
}
}

namespace Keys {
void logActions()
{
    if (shaking.until > 0) {
        const auto [since, until] = std::exchange(shaking, {});
        InputLog::tell(format("shake %.1f", until - since), since, until);
    }
    if (!textReceiver)
        return;
    const auto now = utf8::decode(textReceiver->heldText()), before = utf8::decode(loggedText);
    loggedText = textReceiver->heldText();
    const auto same = std::ranges::mismatch(before, now);
    const auto erased = before.end() - same.in1, typed = now.end() - same.in2;
    if (erased > 0)
        InputLog::tell(format("erase %d", erased));
    if (typed > 0)
        InputLog::tell("type \"" + std::string(size_t(typed), 'x') + '"');
}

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
    logActions();
    InputLog::tell("back");
    std::vector<std::pair<std::vector<int>, Ref<Layer>>> ordered;
    for (auto* layer : keyLayers())
        ordered.emplace_back(drawingOrder(layer), layer);
    std::stable_sort(ordered.begin(), ordered.end(), [](auto& a, auto& b) { return a.first > b.first; });
    std::vector<Ref<Layer>> receivers;
    for (auto& entry : ordered)
        receivers.push_back(entry.second);
    tell(keyLayers(), receivers, [](Layer* layer) { layer->keyBackClicked(); });
}

void text(std::string_view utf8)
{
    if (!takesText())
        return;
    if (utf8 == "\n") {
        logActions();
        InputLog::tell("type \"\\n\"");
    }
    textReceiver->onText(withoutControls(utf8));
}

void deleteBackward()
{
    if (takesText())
        textReceiver->onDelete();
}

void edit(int turn, std::string_view utf8)
{
    // If the game has changed the text itself, `updateHostField` increases the field's `turn`. The player's edit was
    // made to the old text, so it's ignored.
    updateHostField();
    if (!hostField.isOpen || turn != hostField.turn)
        return;
    hostField.text = utf8;
    auto text = withoutControls(utf8);
    std::ranges::replace(text, '\n', ' ');
    retype(textReceiver, text);
}

void updateHostField()
{
    const bool wasOpen = std::exchange(hostField.isOpen, takesText());
    const bool isWanted = std::exchange(hostField.isWanted, false);
    if (!hostField.isOpen) {
        if (wasOpen)
            hostService().call("showKeyboard", 0, "");
        return;
    }
    const auto held = textReceiver->heldText();
    if (!wasOpen || held != hostField.text) {
        ++hostField.turn;
        hostField.text = held;
    } else if (!isWanted)
        return;
    hostService().call("showKeyboard", hostField.turn, held);
}

void tilt(double x, double y, double z, double time)
{
    constexpr double kShake = 0.7; // in g; a greater change from one sample to the next is a shake
    constexpr double kRest = 1; // seconds; a shake is logged once the phone has been still for this long
    static double last[3];
    const double change = std::abs(x - last[0]) + std::abs(y - last[1]) + std::abs(z - last[2]);
    std::tie(last[0], last[1], last[2]) = std::tuple(x, y, z);
    if (change > kShake && !tiltLayers().empty())
        shaking = { shaking.until > 0 ? shaking.since : time, time };
    else if (shaking.until > 0 && time - shaking.until > kRest)
        logActions();

    std::vector<Ref<Layer>> receivers(tiltLayers().begin(), tiltLayers().end());
    tell(tiltLayers(), receivers, [&](Layer* layer) { layer->didAccelerate(x, y, z, time); });
}
}

TextReceiver::~TextReceiver()
{
    if (textReceiver == this)
        textReceiver = nullptr;
}

void TextReceiver::use(TextReceiver* receiver)
{
    hostField.isWanted = receiver;
    if (receiver == textReceiver)
        return;
    Keys::logActions();
    auto* before = std::exchange(textReceiver, receiver);
    loggedText = receiver ? receiver->heldText() : "";
    if (before) {
        ++hostField.turn; // so that edits still on their way don't reach the new receiver
        before->onReplaced();
    }
}

TextReceiver* TextReceiver::current()
{
    return textReceiver;
}

std::vector<int> drawingOrder(const Node* node)
{
    // The way from the root down to the node: at each level, the place of the child among its siblings. Places are
    // negative for children that are drawn behind their parent, and positive for those in front of it. The 0 at the end
    // stands for the node itself, which is in front of its children with negative places, and behind the others.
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
