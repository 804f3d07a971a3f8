// Everything that is drawn over an actor's card: words, afterimages, and lasting effects with their icons.
#include "Battle/BattleActor.h"

#include "Battle/ReactionWord.h"
#include "Battle/render/actions/Staging.h"
#include "Battle/render/effects/EffectActions.h"
#include "engine/draw/sprite.h"
#include "Extensions/ZQCCBNode.h"

#include <algorithm>

using namespace engine;

namespace {
// Marks the words in m_frontLayer, so removeFont can find them and leave other children there.
constexpr int kWordTag = 12345;
constexpr float kBuffIconY = -62;
constexpr float kBuffIconStep = 24;

// Ids from 10 on are debuffs. Each is the opposite of the buff whose id is lower by 10.
constexpr struct BuffIcon {
    // Also the tag of the icon's node, by which setBuffIcon finds it again. Rows are searched by
    // id, so gaps such as 8 and 9 do no harm.
    int id;
    const char* frame;
} kBuffIcons[] = {
    { 0, "zd_tijia.png" },
    { 1, "zd_gongjia.png" },
    { 2, "zd_fangjia.png" },
    { 3, "zd_lingjia.png" },
    { 4, "zd_sujia.png" },
    { 5, "zd_baoji.png" },
    { 6, "zd_gedang.png" },
    { 7, "zd_fanji.png" },
    { 10, "zd_tijian.png" },
    { 11, "zd_gongjian.png" },
    { 12, "zd_fangjian.png" },
    { 13, "zd_lingjian.png" },
    { 14, "zd_sujian.png" },
};

// Indexed by ACTOR_FONT_TYPE.
constexpr struct Reaction {
    // The order of the rows must match the enum. kCriticalFont is 4, so it takes the fifth row: a
    // red afterimage that starts 0.2 s late and lasts 0.2 s. The last two rows leave shadowSeconds
    // at 0, which makes showShadow do nothing.
    const char* word;
    float wordDelay;
    Color shadow = {};
    float shadowDelay = 0, shadowSeconds = 0;
} kReactions[] = {
    { "font_lianji.png", 0, { 255, 127, 0 }, 0, 1 },
    { "font_shanbi.png", 0.1f, { 0, 255, 0 }, 0, 0.4f },
    { "font_gedang.png", 0, { 255, 255, 255 }, 0, 1 },
    { "font_fanji.png", 0, { 255, 127, 0 }, 0, 1 },
    { "font_baoji.png", 0, { 255, 0, 0 }, 0.2f, 0.2f },
    { "font_baoji.png", 0 },
    { "font_fanji.png", 0 },
};
}

// The file's path identifies an effect, and each is shown once. Adding it again changes nothing,
// and a single removal ends it however often it was added.
void BattleActor::setBuffParticle(const std::string& sceneFile, ACTOR_BUFF_OP op)
{
    if (sceneFile.empty())
        return;
    auto found =
        std::ranges::find_if(m_buffParticles, [&](auto& effect) { return effect->getFilePath() == sceneFile; });
    if (found != m_buffParticles.end()) {
        if (op == kRemoveBuff) {
            log("battle actor remove Buff: %s", sceneFile);
            (*found)->removeFromParent();
            m_buffParticles.erase(found);
        }
    } else if (op == kAddBuff) {
        auto* effect = ZQCCBNode::create(sceneFile);
        if (!effect)
            return log("battle actor error: buff path: %s", sceneFile);
        log("battle actor setBuff: %s", sceneFile);
        // As a child of the body node, the effect is hidden along with it by showCard.
        m_bodyNode->addChild(effect);
        m_buffParticles.emplace_back(effect);
    }
}

void BattleActor::setBuffIcon(int iconId, ACTOR_BUFF_OP op)
{
    log("buff Icon: %d", iconId);
    // An unknown id is only logged. Removing an icon that isn't shown, or adding one that is,
    // leaves the icons as they are.
    const auto* row = std::ranges::find(kBuffIcons, iconId, &BuffIcon::id);
    if (row == std::end(kBuffIcons))
        log("battle actor set buff icon error: iconID[%d]", iconId);
    else if (auto* shown = m_buffIconNode->getChildByTag(iconId)) {
        if (op == kRemoveBuff)
            shown->removeFromParent();
    } else if (auto* icon = op == kAddBuff ? ZQCCBNode::create("publish/Game/buffIcon.ccbi") : nullptr) {
        icon->setSpriteFrame("sprite_icon", row->frame);
        // Only the height is set; sortBuffIcons then slides the icon sideways to its place.
        icon->setPositionY(kBuffIconY);
        m_buffIconNode->addChild(icon, 0, iconId);
    }
    sortBuffIcons();
}

void BattleActor::sortBuffIcons()
{
    // Centres the row on the card: three icons start at (1 - 3) * 24 / 2 = -24 and stand at -24, 0
    // and 24; two stand at -12 and 12.
    float x = float(1 - m_buffIconNode->getChildrenCount()) * kBuffIconStep / 2;
    for (const auto& icon : m_buffIconNode->getChildren()) {
        // Ends a slide that is still running, which would pull the icon towards its old place.
        icon->stopAllActions();
        icon->runAction(EaseIn::create(MoveTo::create(0.2f, { x, kBuffIconY }), 2));
        x += kBuffIconStep;
    }
}

void BattleActor::clearBuffs()
{
    for (const auto& effect : std::exchange(m_buffParticles, {}))
        effect->removeFromParent();
    m_buffIconNode->removeAllChildren();
}

// Shows a word over the card. For a dodge or parry, the card also moves, even if the word's picture is missing.
void BattleActor::showFont(ACTOR_FONT_TYPE type, float delay)
{
    const auto& reaction = kReactions[type];
    // The card's movement below uses the increased delay too, so it starts with the word: a dodge
    // with a delay of 0.5 shows both at 0.6 s.
    delay += reaction.wordDelay;
    if (type == kDodgeFont)
        after(delay, &BattleActor::sideStep);
    if (type == kParryFont)
        after(delay, &BattleActor::recoil);
    if (auto* word = m_card ? makeReactionWord(reaction.word, delay) : nullptr) {
        const Point overHead = m_position + Point { 0, m_body->getContentSize().height };
        // readablePlace works with field positions, but the word's parent moves with m_root, so
        // m_position is subtracted again. With the slot at (100, 200) and a body 180 high,
        // overHead is (100, 380); if that place is kept, the word goes to (0, 180).
        word->setPosition(readablePlace(overHead, kReactionWordWidth) - m_position);
        // With this anchor, the word hangs below the given position. Otherwise it would cover the card in the next row.
        word->setAnchorPoint({ 0.5f, 1.1f });
        m_frontLayer->addChild(word, 0, kWordTag);
    }
}

void BattleActor::removeFont()
{
    // Several words can be up at once under the same tag, so this repeats until none is found.
    while (auto* word = m_frontLayer->getChildByTag(kWordTag))
        word->removeFromParent();
}

void BattleActor::showShadow(ACTOR_FONT_TYPE type, float delay)
{
    const auto& reaction = kReactions[type];
    // Without a picture there is nothing to copy. The action runs on m_moveNode, so stopAllActions
    // also ends an afterimage that is waiting or visible.
    if (auto* figure = m_body->getTexture(); figure && reaction.shadowSeconds > 0)
        m_moveNode->runAction(Staging::after(
            delay + reaction.shadowDelay, ShadowAction::create(reaction.shadowSeconds, reaction.shadow, figure)));
}
