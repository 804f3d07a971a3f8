/*
 * Shows one thing, player or building in a layout read from a scene file, and opens its details
 * when tapped. initWithFilename has to succeed first, because the other methods use the loaded
 * scene without checking it. setContent, setPlayerIcon and setBuildIcon remember what is shown and
 * then set the picture, its scale and its frame through shared helpers. A portrait that arrives
 * later replaces the picture in handleHeadLoaded. onButton goes by the remembered kind, unless a
 * screen has set its own handler.
 */
#include "GameUI/common/ZQIconNode.h"

#include "Base/TextIds.h"
#include "engine/draw/frame.h"
#include "engine/draw/sprite.h"
#include "engine/text/label.h"
#include "Framework/ZQTipManager.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/PlayerRow.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/UserManager.h"

#include <algorithm>

using namespace engine;

static constexpr float kHeadSize = 80; // the size of a downloaded portrait, which leaves room for its frame

ZQIconNode* ZQIconNode::createForRow()
{
    auto* icon = create("publish/Phase2/iconView_01.ccbi");
    if (icon) {
        icon->setSwallowsTouches(false);
        // setContent sets the name again and with it the visibility of its node, so hiding the
        // node just once wouldn't last.
        icon->setNameNodeVisibleDefault(false);
    }
    return icon;
}

bool ZQIconNode::initWithFilename(const std::string& path)
{
    m_scene = ZQCCBNode::create(path);
    if (!m_scene)
        return false;
    addChild(m_scene);
    m_scene->setChildVisible("iconButton", true);
    m_scene->bind(this, { { "iconButton", &ZQIconNode::onButton } });
    // Read before anything rescales the picture, because showFramed goes back to this scale after
    // a downloaded portrait.
    m_scale = _getIconScale();
    return true;
}

void ZQIconNode::setContent(_eIconTypeIndex kind, int id, int count, bool showZeroCount)
{
    m_kind = kind;
    m_id = id;
    std::string picture;
    const bool money = kind == kIconSilver || kind == kIconGold;
    // A building's icon is the name of a frame in a sheet and not an image path, so setBuildIcon
    // handles it.
    if (auto content = findContent(kind, id); content && kind != kIconBuilding) {
        picture = content->icon;
        m_name = money ? std::to_string(count) : content->name;
    }
    setNameString(m_name);
    // Undoes the frame and the scale that a portrait may have left, since an icon can be filled
    // again.
    showFramed(false, m_scale);
    setIconSprite(picture);
    if (kind == kIconPet || kind == kIconPetSoul)
        setIconPosIncr(0, 3);
    setCount(count);
    // For silver and gold, the amount already stands in the name, so the count stays hidden even
    // with showZeroCount.
    setCountNodeVisible(!money && (count != 0 || showZeroCount));
    const bool fragment = kind == kIconFragment || kind == kIconSkillFragment;
    m_scene->setChildVisible("yuanIcon", kind == kIconSoul);
    m_scene->setChildVisible("suiPianIcon", fragment);
    m_scene->setChildVisible("jingpoIcon", kind == kIconPetSoul);
}

void ZQIconNode::setPlayerIcon(uint64_t guid, int avatar, const std::string& name)
{
    m_kind = kIconPlayer;
    m_player = guid;
    m_name = name;
    // A general that isn't found gets the hero's face, just as -2 does.
    auto general = avatar >= 0 ? findContent(kIconGeneral, avatar) : std::nullopt;
    showFramed(false, m_scale);
    setIconSprite(general ? general->icon : avatar == -1 ? Pictures::kHeroineFace : Pictures::kHeroFace);
}

void ZQIconNode::setBuildIcon(int buildingId)
{
    if (buildingId < 0)
        return;
    m_kind = kIconBuilding;
    m_id = buildingId;
    auto building = findContent(kIconBuilding, buildingId);
    if (!building)
        return;
    // The sheet has to be in the cache before its frames can be looked up by name.
    FrameCache::addSheet("publish/xianmeng/xm_zy.plist");
    if (auto* frame = FrameCache::frame(building->icon)) {
        showFramed(false, m_scale);
        setIconSprite(frame);
    }
}

void ZQIconNode::handleHeadLoaded(const std::string&, Texture* texture, bool downloaded)
{
    // Without a texture, the face that is already shown stays.
    if (!texture)
        return;
    setIconSprite(texture);
    // The longer side decides, so that the whole portrait fits: 160 by 120 pixels get the scale
    // 0.5 and appear as 80 by 60.
    float longer = float(std::max(texture->getPixelsWide(), texture->getPixelsHigh()));
    showFramed(downloaded, downloaded ? kHeadSize / longer : m_scale);
}

void ZQIconNode::showFramed(bool framed, float scale)
{
    m_scene->setChildVisible("icon_kuang", framed);
    _setIconScale(scale);
}

void ZQIconNode::setIconSprite(const std::string& imagePath)
{
    setIconSprite(imagePath.empty() ? nullptr : TextureCache::load(imagePath));
}

void ZQIconNode::setIconSprite(Texture* texture)
{
    m_scene->with<Sprite>("iconSprite", [&](Sprite& picture) {
        if (texture)
            picture.initWithTexture(texture);
        picture.setVisible(texture);
    });
}

void ZQIconNode::setIconSprite(SpriteFrame* frame)
{
    m_scene->with<Sprite>("iconSprite", [&](Sprite& picture) {
        if (frame)
            picture.initWithFrame(frame);
        picture.setVisible(frame);
    });
}

void ZQIconNode::_setIconScale(float scale)
{
    m_scene->with<Node>("iconSprite", [&](Node& picture) { picture.setScale(scale); });
}

float ZQIconNode::_getIconScale() const
{
    auto* picture = m_scene->FindNodeByName("iconSprite");
    return picture ? picture->getScaleX() : 1;
}

void ZQIconNode::setIconPosIncr(float dx, float dy)
{
    // A zero shift doesn't use up the single move. Without m_shifted, a pet's picture would move
    // by 3 more at each setContent.
    if (m_shifted || (dx == 0 && dy == 0))
        return;
    m_shifted = true;
    m_scene->with<Node>("iconSprite", [&](Node& picture) {
        picture.setPosition(picture.getPosition() + Point { dx, dy });
    });
}

void ZQIconNode::markNameShort()
{
    Cost::markShort(*m_scene, "nameLabel", true);
}

void ZQIconNode::setNameString(const std::string& name)
{
    m_scene->setLableTTF("nameLabel", name);
    setNameNodeVisible(m_showsName && m_scene->FindNodeByName("nameLabel"));
}

void ZQIconNode::setCount(int count)
{
    m_scene->setLableTTF("numLabel01", count);
    // Each form of the count hides the label and background of the other, so an icon can change
    // between them. numLabel01 goes with numBackSprite02, and numLabel02 with numBackSprite01.
    for (auto [name, visible] : { std::pair { "numLabel01", true }, { "numBackSprite02", true },
             { "numLabel02", false }, { "numBackSprite01", false } })
        m_scene->setChildVisible(name, visible);
}

void ZQIconNode::setCount(int part, int whole)
{
    m_scene->setLableTTF("numLabel02", format("%d/%d", part, whole));
    for (auto [name, visible] : { std::pair { "numLabel02", true }, { "numBackSprite01", true },
             { "numLabel01", false }, { "numBackSprite02", false } })
        m_scene->setChildVisible(name, visible);
}

void ZQIconNode::setCountColor(Color color)
{
    m_scene->setLableTTFColor("numLabel01", color);
    m_scene->setLableTTFColor("numLabel02", color);
}

void ZQIconNode::setLevel(int level, bool withWord)
{
    m_scene->setLableTTF("levelLabel", withWord ? levelText(level) : std::to_string(level));
}

// Shows or hides one of the icon's marks, such as the level. The level has a background, "maskSprite", which is visible
// only together with it.
void ZQIconNode::setMarkVisible(const char* name, bool visible)
{
    m_scene->setChildVisible(name, visible);
    auto* level = m_scene->FindNodeByName("levelLabel");
    m_scene->setChildVisible("maskSprite", level && level->isVisible());
}

void ZQIconNode::unHighlight()
{
    m_scene->with<Control>("iconButton", [](Control& button) { button.setHighlighted(false); });
}

void ZQIconNode::onButton(Object*, int event)
{
    if (m_onTap)
        return m_onTap(this, event);
    if (m_kind == kIconPlayer)
        openPlayer();
    else
        openContent(m_kind, m_id);
}

void ZQIconNode::openPlayer()
{
    // As a signed number, an id of 0 or one with the top bit set isn't positive, so it gets the
    // tip instead of a profile. The player's own id is accepted whatever its value.
    if (m_player == UserManager::Instance()->getGuid() || int64_t(m_player) > 0)
        PlayerRow::open(m_player);
    else
        ZQTipManager::Instance()->ShowCenterTip(kTextNoSuchPlayer, 3);
}
