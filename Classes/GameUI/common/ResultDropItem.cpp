/*
 * Shows one reward in a scene file chosen by layout. setItemBaseInfo turns the source's type and
 * id into a Thing, looks up its content, and passes the name, picture and mark to the smaller
 * setters. The picture brings a transparent path to the details: setIconPath puts a button over
 * it, and a tap opens the Thing stored last. The count is separate and has to be set with setNum.
 */
#include "GameUI/common/ResultDropItem.h"

#include "engine/ui/button.h"
#include "GameUI/common/ThingIcon.h"
#include "ModelManager/Character.h"
#include "ModelManager/things/ThingLookup.h"

using namespace engine;

static constexpr int kFirstLevelWithDetails = 6; // at lower levels, a popup with details would disturb the tutorial

static Thing droppedThing(int type, int id, ResultDropItem::INFO_TYPE info)
{
    // The tower exchange handles this type here and gets an empty Thing without a lookup.
    constexpr int kOnlyInAppraisals = 12;
    switch (info) {
    case ResultDropItem::kAsTowerExchange:
        return type == kOnlyInAppraisals ? Thing {} : ThingLookup::exchange(type, id);
    case ResultDropItem::kAsUsedUp: return ThingLookup::usedUp(type, id);
    default: return ThingLookup::drop(type, id);
    }
}

bool ResultDropItem::init(Layout layout)
{
    // Indexed by Layout, so the order must match the enum: kMail is 2 and loads mail_attach_item.
    // kSweep and kBatchUse share a file.
    constexpr const char* kFiles[] = { "Common/UI/pinzhikuang_ge", "Common/UI/saodang_icon",
        "Common/UI/mail_attach_item", "ui/youli/yaoqian_list", "Common/UI/tip_vip_list",
        "Common/UI/pinzhikuang_ge_list", "Common/UI/saodang_icon" };
    m_scene = ZQCCBNode::create(format("publish/%s.ccbi", kFiles[layout]));
    if (!m_scene)
        return false;
    m_scene->setAnchorPoint({ 0, 0 });
    addChild(m_scene);
    // Hides the marks until a thing is set.
    showMark(Thing::kUnmarked);
    return true;
}

bool ResultDropItem::setItemBaseInfo(unsigned id, int type, INFO_TYPE info, bool highlight)
{
    auto thing = droppedThing(type, int(id), info);
    auto content = thing.find();
    // Leaves before any member or child changes, so a failed call keeps the earlier reward. A
    // thing of kind kIconNothing goes on and clears the name and picture.
    if (!content && thing.kind != kIconNothing)
        return false;
    m_thing = thing;
    setName(content ? content->name : "");
    if (content)
        setIconPath(content->icon);
    m_scene->setChildVisible("itemicon", content.has_value());
    showMark(thing.mark());
    m_scene->setChildVisible("blingNode", highlight);
    return true;
}

void ResultDropItem::showMark(Thing::Mark mark)
{
    // Souls and fragments share one flag with different frames, while pet souls have a group of
    // their own. Setting both visibilities each time clears the mark of an earlier thing.
    const bool flagged = mark == Thing::kSoul || mark == Thing::kFragment;
    if (flagged)
        m_scene->setSpriteFrame("yuan", frameOf(mark));
    m_scene->setChildVisible("nodeflag", flagged);
    m_scene->setChildVisible("grp_po", mark == Thing::kPetSoul);
}

void ResultDropItem::setNum(int count)
{
    m_scene->setChildVisible("nodenum", count > 0);
    if (count > 0)
        showThingCount(*m_scene, "num", count);
}

void ResultDropItem::setName(const std::string& name)
{
    showThingName(*m_scene, "label", name);
}

void ResultDropItem::setIconPath(const std::string& path)
{
    showThingPicture(*m_scene, "itemicon", path);
    // The old button goes, and with it whatever setBtnEnable, setBtnSwapEvent or setBtnHighlighted
    // did to it. Call those after the picture is set; before the first picture they do nothing.
    if (m_button)
        m_button->removeFromParent();
    m_button = Button::create();
    m_button->setName("detail");
    m_button->setPreferredSize({ 120, 120 });
    m_button->addTarget(Callback(this, &ResultDropItem::onShowInfoClick), kTouchUpInside);
    addChild(m_button, 10);
}

void ResultDropItem::playFallDownAnimation()
{
    setVisible(true);
    m_scene->runAnimationByName("falldown");
}

void ResultDropItem::setBtnEnable(bool enable)
{
    if (m_button)
        m_button->setEnabled(enable);
}

void ResultDropItem::setBtnSwapEvent(bool swallow)
{
    if (m_button)
        m_button->setSwallow(swallow);
}

void ResultDropItem::setBtnHighlighted(bool highlighted)
{
    if (m_button)
        m_button->setHighlighted(highlighted);
}

void ResultDropItem::onShowInfoClick(Object*, int)
{
    // The level is read at the tap, so a row built at level 5 opens details once the player
    // reaches 6.
    if (Character::Instance()->getLevel() >= kFirstLevelWithDetails)
        m_thing.open();
}
