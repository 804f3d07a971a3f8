/*
 * Fills the cells of the two campaign lists from the model. A page of chapters puts its chapters
 * into a fixed row of slots and reports a tap with the chapter's index, not the slot's place. A
 * map cell derives what it shows from the player's level, the chest and the map's progress. Its
 * mark is a node of its own, so that the screen can ask for its position and have it shown later.
 */
#include "GameUI/pve/PveCells.h"

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/Character.h"

using namespace engine;

namespace {

// In Chinese, numbers above 10 have more than one character, so they're drawn smaller.
void showChapterNumber(ZQCCBNode& slot, int number)
{
    slot.setLableBMFont("clickbtnlabel", ZQStringTool::GetChineseNumByDoubleDigit(number));
    // Multiples of ten need two characters, like 11 to 19, and the other numbers above 20 need
    // three. So 10 keeps full size, 15 and 30 are drawn at 0.7, and 21 at 0.5 by 0.6.
    const bool isLong = number > 20 && number % 10 != 0;
    slot.with<Node>("clickbtnlabel", [=](Node& label) {
        label.setScaleX(number <= 10 ? 1 : isLong ? 0.5f : 0.7f);
        label.setScaleY(number <= 10 ? 1 : isLong ? 0.6f : 0.7f);
    });
}

}

bool SectionPageCell::init()
{
    if (!TableCell::init())
        return false;
    // The exchange hands out the old x and moves on by 124, which puts the five slots at 75, 199,
    // 323, 447 and 571.
    for (float x = 75; auto*& slot : m_slots) {
        if (!(slot = ZQCCBNode::create("publish/Common/UI/pve_up_icon.ccbi")))
            return false;
        slot->setPosition(std::exchange(x, x + 124), 68);
        addChild(slot);
    }
    return true;
}

void SectionPageCell::setSectionInfos(std::span<const ZQSectionInfo* const> chapters, const UiAction<int>& chosen)
{
    auto* campaign = PveManager::Instance();
    // Chapter indices start at 0. With 12 chapters in all, the page whose last chapter has index
    // 11 ends the game.
    const bool endsGame =
        !chapters.empty() && chapters.back()->m_index + 1 == std::ssize(campaign->getAllSectionInfoArray());
    for (size_t place = 0; place < m_slots.size(); ++place) {
        auto& slot = *m_slots[place];
        auto* chapter = place < chapters.size() ? chapters[place] : nullptr;
        const bool current = chapter && chapter->m_index == campaign->getCurrentSectionIndex();
        // The welcome sign takes the first empty slot behind the last chapter. If that page is
        // full, place never equals chapters.size(), and no sign appears.
        slot.setChildVisible("welcome", endsGame && place == chapters.size());
        slot.setChildVisible("pvesectionnode", current);
        slot.setChildVisible("clickbtnnode", !current);
        slot.setBtnEnable("clickbtn", chapter);
        if (!chapter) {
            slot.setLableBMFont("clickbtnlabel", "");
        } else if (current) {
            slot.setLableBMFont("sectionbtntitle", ZQStringTool::GetPveSectionLabelStr(chapter->m_name));
            slot.fitChildWidth("sectionbtntitle", 88);
            slot.runAnimationByName("Default Timeline");
        } else {
            showChapterNumber(slot, chapter->m_index + 1);
            // The lambda keeps a copy of the index, so it doesn't depend on the span after this
            // call.
            slot.bind(this, { { "clickbtn", [tell = chosen.on(this), index = chapter->m_index] { tell(index); } } });
        }
    }
}

bool MapCell::init()
{
    if (!loadScene("publish/Common/UI/pve_list.ccbi")
        || !(m_mark = ZQCCBNode::create("publish/Common/UI/pve_new.ccbi")))
        return false;
    m_mark->setPosition(56, 116);
    addChild(m_mark);
    return true;
}

void MapCell::setMapInfo(const ZQMapInfo& map)
{
    auto& entry = *scene();
    // All maps from kMainMaps on share the second title here, although the map screen divides them
    // into two groups.
    const bool isMain = map.m_mapIndex < kMainMaps;
    entry.setSpriteFrame("sectionmapimg", map.m_picture + ".png");
    entry.setChildVisible("maptitle", isMain);
    entry.setChildVisible("mapelittitle", !isMain);
    entry.setLableBMFont(isMain ? "maptitle" : "mapelittitle", map.m_title);
    entry.setLableTTF("starnum", format("%d/%d", map.m_stars, map.m_maxStars));

    const bool locked = Character::Instance()->getLevel() < map.m_limitLevel;
    // The level lock outranks the chest, and the chest outranks the stars, so exactly one of the
    // three nodes below is visible.
    const bool chestWaits = !locked && PveManager::isMapAwardNeedFetch(&map);
    entry.setLableBMFont("levellimit", StringManager::Format(kTextFromLevel, map.m_limitLevel));
    entry.setChildVisible("levellimit", locked);
    entry.setChildVisible("starnode", !locked && !chestWaits);
    entry.setChildVisible("addbox", chestWaits);
    if (chestWaits)
        place("addbox", "publish/Common/UI/pve_star_action2.ccbi").runAnimationByName("Default Timeline");

    const bool finished = PveManager::isMapFinished(&map);
    // An open, unfinished map that is still new gets neither mark, which leaves the place free for
    // the stamp. A finished map gets its mark even if m_isNew is set.
    showMark(map.m_opened && !finished && !map.m_isNew, map.m_opened && finished);
}

void MapCell::showAnimation()
{
    scene()->runAnimationByName("Default Timeline");
}

Point MapCell::getNewPos() const
{
    // The mark's own origin in world space, which is valid for the stamp even while both of the
    // mark's pictures are hidden.
    return m_mark->toWorldSpace({});
}

void MapCell::showMark(bool unfinished, bool finished)
{
    m_mark->setChildVisible("sectionnew", unfinished);
    m_mark->setChildVisible("sectionfinish", finished);
}
