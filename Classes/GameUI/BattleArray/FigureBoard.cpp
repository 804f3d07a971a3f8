/*
 * Lays out one figure card for each place of a formation map and turns touches into selections.
 * show builds the cards from the edited formation, and the callbacks afterwards change only the
 * selection and the dimming. Moving cards between places is the work of SwapBoard. A first tap on
 * a general selects it, and a second tap, or a tap on an empty place, opens the list of generals.
 */
#include "GameUI/BattleArray/FigureBoard.h"

#include "GameUI/BattleArray/FormationPlace.h"
#include "GameUI/common/Marks.h"
#include "GameUI/common/Placeholders.h"
#include "Model/general.datalist.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/generals/GeneralManager.h"

#include <utility>

using namespace engine;

namespace {

constexpr float kRowSpread = 1.2f; // the rows are further apart than in battle
constexpr int kDimmedFigure = 100;

// Returns the scene file that shows a general's figure. Each of these files has a different light effect, and the
// general's class decides which file is used.
std::string figureFile(const general::generalinfo* info)
{
    // An empty place counts as quality 0 and gets the plain light. Quality 4 has its own file, and
    // anything higher uses the last one.
    const int quality = info ? info->class_() : 0;
    return format("publish/Common/Particles/%s.ccbi",
        quality < 4        ? "texiao_card_guang"
            : quality == 4 ? "4star"
                           : "5star");
}

void showOnCard(ZQCCBNode& card, int generalId)
{
    auto* generals = GeneralManager::Instance();
    auto* info = generals->getGeneralInfoByID(generalId);
    auto* own = generals->getGeneralDataByID(generalId);
    fileInPlaceholder(card, "generalccb", figureFile(info))
        .setSprite("generalModel",
            info ? generals->getModelFullPath(generalId) : GeneralManager::getGeneralDefaultImgFullPath());
    // info describes the general as such, own is the player's copy of it. The level needs own,
    // while the picture and the icons need only info.
    card.setChildVisible("empty_hint", !info);
    card.setChildVisible("sprite_icon", info);
    card.setChildVisible("level", own);
    if (info) {
        card.setSprite("dizuo", generals->getBottomFullPath(generalId));
        card.setSprite("sprite_icon", generals->getBottomIconFullPath(generalId));
    }
    if (own)
        card.setLableTTF("level", levelText(own->level()));
}

}

bool FigureBoard::init()
{
    auto onPressed = [this](int position) {
        // A press on the selected card keeps the selection. Otherwise onTapped, which follows,
        // would take the second tap for a first one.
        if (position != m_selected)
            select(kNowhere);
    };
    // The card under the dragged one is dimmed to show where a drop would swap. With kNowhere,
    // none is dimmed.
    auto onDragged = [this](int over) {
        select(kNowhere);
        dim(over);
    };
    auto onDropped = [this](auto...) {
        select(kNowhere);
        dim(kNowhere);
    };
    // The order must match the fields of `on`: pressed, dragged, tapped, swapped, putBack. The
    // last two share a handler that ignores its arguments, as their numbers differ.
    on = { onPressed, onDragged, [this](int position) { onTapped(position); }, onDropped, onDropped };
    return SwapBoard::init(kMapFigures);
}

void FigureBoard::show(int mapId)
{
    auto* maps = BattleMapManager::Instance();
    std::vector<ZQCCBNode*> cards;
    std::vector<Place> places;
    for (int position : maps->getMapGridInfoById(mapId)) {
        auto* card = cards.emplace_back(ZQCCBNode::create("publish/Common/UI/bz_card.ccbi"));
        // Cards are collected before the board is touched, so a failure here leaves the old pieces
        // in place.
        if (!card)
            return;
        // Here position is a cell of the map's grid, and the division gives its row. With five
        // columns, cell 7 would lie in row 1.
        places.push_back({ maps->GetPosInBattleMap(mapId, position, 1, kRowSpread),
            card->getChildContentSize("touchGeneralNode"), position / kFormationColumns });
    }
    if (places.empty())
        return;
    // Reset without select(), because the card that was selected is about to be replaced.
    m_selected = kNowhere;
    setPlaces(places);
    // From here on, position counts the places in the order in which they were collected, which is
    // what columnAt expects, and no longer the grid cells.
    for (int position = 0; auto* card : cards) {
        showOnCard(*card, BattleArrayManager::Instance()->getNewBattleGeneralId(columnAt(position, getMapType())));
        setPiece(position, card, places[size_t(position)].size);
        ++position;
    }
}

ZQCCBNode* FigureBoard::getCard(int position) const
{
    return as<ZQCCBNode>(getPiece(position));
}

void FigureBoard::select(int selected)
{
    // Stores the new selection and sends the former card back to its place in one step. Passing
    // kNowhere as the new value just clears the selection.
    putHome(std::exchange(m_selected, selected));
    bringToFront(selected);
    for (int position = 0; position < getMapType(); ++position)
        for (auto* mark : { "changeManBtn", "selectKuang" })
            getCard(position)->setChildVisible(mark, position == selected);
}

void FigureBoard::dim(int dimmed)
{
    // Sets each card, not just the dimmed one, so that dim(kNowhere) brings them back to full
    // opacity.
    for (int position = 0; position < getMapType(); ++position) {
        auto fade = [=](Node& part) { part.setOpacity(position == dimmed ? kDimmedFigure : 255); };
        auto* card = getCard(position);
        for (auto* part : { "dizuo", "sprite_icon", "level" })
            card->with<Node>(part, fade);
        // The figure belongs to a scene of its own inside the placeholder, so it is reached
        // through the placeholder's first child.
        card->with<Node>("generalccb", [&](Node& holder) {
            if (auto* figure = as<ZQCCBNode>(holder.getFirstChild()))
                figure->with<Node>("generalModel", fade);
        });
    }
}

void FigureBoard::onTapped(int position)
{
    const FormationPlace place { { columnAt(position, getMapType()), kFightingGeneral } };
    // An empty place has nothing to select, so it skips this step and goes straight to the list.
    if (position != m_selected && place.generalId() != -1)
        return select(position);
    select(kNowhere);
    place.pickGeneral();
}
