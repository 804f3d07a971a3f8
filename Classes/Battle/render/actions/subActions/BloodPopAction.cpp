/*
 * Schedules and draws the texts that pop up over a card. play() puts either one number or a row of
 * hits into m_delayedCalls, and each hit shows its share first and then updates the running total
 * through a callback. What is on screen is remembered in m_pops by weak references, so that
 * setPostion() can move it and doSkip() can remove it. The target has to be set before play() or
 * showBuffString(), since later() drops calls without one.
 */
#include "Battle/render/actions/subActions/BloodPopAction.h"

#include "Battle/OneShot.h"
#include "Battle/ReactionWord.h"
#include "engine/draw/sprite.h"
#include "engine/text/bitmap_label.h"
#include "Extensions/ZQCCBNode.h"

#include <algorithm>

using namespace engine;

namespace {
constexpr const char* kNumberFile = "publish/Game/UI/font_diaoxie_02.ccbi";
constexpr const char* kHitFile = "publish/Game/UI/font_diaoxie_03.ccbi";
constexpr const char* kTotalFile = "publish/Game/UI/font_diaoxie_04.ccbi";
constexpr float kHitGap = 0.2f; // seconds between two hits
constexpr float kNameWidth = 200; // names of effects that would be wider are scaled down to this width

void writePop(ZQCCBNode* pop, const std::string& text, bool damageFont, float width)
{
    if (!pop)
        return;
    pop->with<BitmapLabel>("fontLabel_2", [&](BitmapLabel& label) {
        label.setFontFile(damageFont ? "publish/font/font_diaoxie.fnt" : "publish/font/font_jiaxie.fnt");
        label.setString(text);
    });
    pop->fitChildWidth("fontLabel_2", width);
}

void writePop(ZQCCBNode* pop, int value)
{
    writePop(pop, format(value > 0 ? "+%d" : "%d", value), value <= 0, BloodPopAction::kWidth);
}
}

void BloodPopAction::setTargetAndType(Node* target, HurtType type)
{
    m_target = target;
    m_type = type;
}

void BloodPopAction::setPostion(Point position)
{
    // Moves by the difference, not to the new position, so that words and names placed above the
    // card keep their own offsets.
    for (const auto& shown : m_pops)
        if (shown)
            shown->setPosition(shown->getPosition() + position - m_position);
    m_position = position;
}

void BloodPopAction::setDurationTime(float seconds)
{
    // The first 0.4 s aren't used for hits: 1.5 s gives 1.1 / 0.2 = 5.5, so 5 hits. The lower
    // limit of 1 matters because share() divides by this count.
    m_many_bloodCount = int(std::clamp((seconds - 0.4f) / kHitGap, 1.0f, 20.0f));
}

void BloodPopAction::play()
{
    if (m_type == kOneNumber)
        return later(m_delay, [this] { showNumber(); });
    for (int hit = 1; hit <= m_many_bloodCount; ++hit)
        later(m_delay + float(hit - 1) * kHitGap, [this, hit] { showHit(hit); });
}

void BloodPopAction::showNumber()
{
    writePop(pop(kNumberFile, 10), m_number);
    createCriticalFont(false);
}

// The number that each hit shows: an equal part of the total, but at least 1.
int BloodPopAction::share() const
{
    // A total of -10 in 4 hits gives -2 per hit. A total of 3 in 4 hits would give 0, so 1 is
    // shown instead. A total of 0 stays 0.
    const int even = m_number / m_many_bloodCount;
    return even != 0 ? even : std::clamp(m_number, -1, 1);
}

void BloodPopAction::showHit(int hit)
{
    // This callback goes to the pop and not to m_delayedCalls, so it holds a weak reference and
    // does nothing once this object is gone.
    auto* node = pop(kHitFile, 10, [self = WeakRef(this), hit] {
        if (self)
            self->countHit(hit);
    });
    writePop(node, share());
    createCriticalFont(true);
}

// Each hit restarts the total's timeline, so the total stays visible until some time after the last hit.
void BloodPopAction::countHit(int hit)
{
    if (m_total && m_total->getParent())
        m_total->runAnimationByName("Default Timeline");
    else
        m_total = pop(kTotalFile, 11);
    // The division's remainder is added at the last hit: -10 in 4 hits counts -2, -4, -6, -10.
    // With a total of 3 the count stops at the third hit, or the minimum share of 1 would push it
    // to 4. The 64-bit type keeps abs() from overflowing on the smallest int.
    const bool reached = hit == m_many_bloodCount || hit >= std::abs(int64_t(m_number));
    writePop(m_total, reached ? m_number : share() * hit);
}

void BloodPopAction::createCriticalFont(bool many)
{
    if (!m_critical || !m_target)
        return;
    if (auto* word = makeReactionWord(m_skill ? "font_fabao.png" : "font_baoji.png", 0, many ? 1.6f : 2)) {
        word->setPosition(readablePlace(m_position + Point { 0, 160 }, kReactionWordWidth));
        m_target->addChild(word, 100);
        m_pops.emplace_back(word);
    }
}

void BloodPopAction::showBuffString(const std::string& text, bool damageFont, float delay)
{
    if (text.empty())
        return;
    later(delay, [this, text, damageFont] {
        auto* node = pop(kNumberFile, 10);
        writePop(node, text, damageFont, kNameWidth);
        if (!node)
            return;
        node->setPosition(m_position + Point { 0, 40 });
        node->runAnimationByName("name");
    });
}

void BloodPopAction::doSkip()
{
    // Pending calls are cancelled first, so that none of them can add a new pop after the removal.
    // The loop then runs over a list already taken out of m_pops.
    m_delayedCalls.cancel();
    for (const auto& shown : std::exchange(m_pops, {}))
        if (shown)
            shown->removeFromParent();
}

void BloodPopAction::later(float seconds, std::function<void()> action)
{
    if (m_target)
        m_delayedCalls.after(seconds, std::move(action));
}

ZQCCBNode* BloodPopAction::pop(const char* file, int z, const Callback<void()>& then)
{
    auto* node = playOnce({ file, m_target, m_position, z }, then);
    // Drops the references to pops that no longer exist, so the list doesn't grow with every
    // number shown.
    std::erase_if(m_pops, [](const auto& shown) { return !shown; });
    if (node)
        m_pops.emplace_back(node);
    return node;
}
