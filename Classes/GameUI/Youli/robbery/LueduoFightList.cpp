// Lists players who have the piece of a skill that this player needs. It shows four of them at a time, each with a
// button that starts a robbery.

#include "Base/TextIds.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/Marks.h"
#include "Model/battlemap.pb.h"
#include "Model/general.pb.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;

namespace {

// One victim with name, level, chance and up to three faces. The buttons pass on the victim's
// index in the whole list and not the number of the row on the screen.
class LueduoFightItem : public SceneCell {
public:
    bool init() override { return loadScene("publish/Common/UI/liebiao_ld_list.ccbi"); }
    void setTeamInfo(const stVictim& victim, int index);

private:
    static std::string faceOf(const stVictim& victim, int place); // empty if there's no general in this place
};

void LueduoFightItem::setTeamInfo(const stVictim& victim, int index)
{
    constexpr int kHeads = 3, kBestRate = 4, kLevelForTen = 14;
    auto& file = *scene();
    file.setLableBMFont("level", victim.level);
    showUntrustedLine(file, "name", victim.name, 250);
    // Only real players can have the VIP mark. For other victims the level is ignored.
    const bool isVip = victim.isPlayer() && victim.vipLevel > 0;
    file.setChildVisible("vip", isVip);
    if (isVip) {
        auto& name = node("name");
        file.setSpriteFrame("vip", vipFrame(victim.vipLevel));
        // Puts the mark 8 units behind the name, so the name's text has to be set first. A name at
        // 100 that is 60 wide puts the mark at 168.
        file.setChildPosX("vip", name.getPositionX() + name.getContentSize().width + 8);
    }
    // The pictures are numbered from 1 to 5. A rate of 0 gives ld_tt_1, and 4 or more gives
    // ld_tt_5.
    file.setSpriteFrame(
        "rate", format("publish/Common/UI/robbery.plist#ld_tt_%d.png", std::min(victim.rate, kBestRate) + 1));
    for (int place = 0; place < kHeads; ++place) {
        const auto head = format("head%d", place), face = faceOf(victim, place);
        // Hides the place if there's no face, so a row that is filled again doesn't keep the face
        // of another victim.
        file.setChildVisible(head, !face.empty());
        if (!face.empty())
            file.setSprite(head, Pictures::card(face));
    }

    // Ten fights at once are offered from level 14, but not against a victim with rate 0. Without
    // that offer, the group with the single fight moves from -37 to 0.
    const bool offersTen = Character::Instance()->getLevel() >= kLevelForTen && victim.rate != 0;
    file.setChildVisible("grp_fight10", offersTen);
    file.setChildPosY("grp_fight", offersTen ? -37 : 0);
    // A single robbery goes through checkPeaceRequestFragFight first, while ten fights are
    // requested directly.
    bind({ { "btnlueduo", [index] { LueduoManager::Instance()->checkPeaceRequestFragFight(index); } },
        { "btnfight10", [index] { LueduoManager::Instance()->requestFragFight(index, true); } } });
}

std::string LueduoFightItem::faceOf(const stVictim& victim, int place)
{
    // Ids start at 1, so a smaller number means an empty place.
    const int id = numberAt(victim.lineup, place);
    if (id < 1)
        return "";
    // Works for both types of row below, and gives an empty text if the id is unknown.
    auto face = [](auto* row) { return row ? row->faceid() : ""; };
    // The same id means different things: a player's lineup contains generals, any other lineup
    // contains entries of the battle map.
    return victim.isPlayer() ? face(GeneralManager::Instance()->getGeneralInfoByID(id))
                             : face(BattleMapManager::Instance()->getNpcInfoByIndex(id));
}

// Shows one turn of the victims that LueduoManager holds. The manager keeps the position, and this
// screen reads it again whenever the list is reloaded.
class LueduoFightList : public Screen {
public:
    bool init() override;
    void refresh() override
    {
        updateData();
        reloadListFromStart("team_list");
    }

private:
    static LueduoManager* robbery() { return LueduoManager::Instance(); }
    void updateData();
    void onNext();
    void closeIfWon();
};

bool LueduoFightList::init()
{
    if (!loadScene("publish/Common/UI/liebiao_bg_ld.ccbi"))
        return false;
    scene()->setLableBMFont("cmpBtnWenzi", kTextBack);
    Cost::showPrice(*scene(), "cost", GlobalManager::Instance()->getLueduoPVPCost());
    showList<LueduoFightItem>("team_list",
        { .cellSize = { 604, 170 },
            .count = [] { return robbery()->getVictimTurnCnt(); },
            .fill =
                [](LueduoFightItem& row, int i) {
                    // `i` counts within the current turn. If the turn starts at 4, row 2 shows
                    // victim 6.
                    const int index = robbery()->getVictimTurnStart() + i;
                    if (auto* victim = robbery()->getVictimInfoByIdx(index))
                        row.setTeamInfo(*victim, index);
                },
            .ifEmpty = &node("empty") });
    bind({ { "compareBtn", [] { CGame::Instance()->ClosePopups(); }, kTouchDown },
        { "btn_next", &LueduoFightList::onNext, kTouchDown } });
    // A change in the player's own data updates the numbers at the top but leaves the list alone,
    // so it doesn't jump back to its start.
    listen({ ZQCMD_CSC_USERINFO_SYN }, &LueduoFightList::updateData);
    listen({ ZQCMD_CSC_FRAGMENT_LIST }, &LueduoFightList::closeIfWon);
    tellGuideOnEnter({ "team_list" });
    return true;
}

void LueduoFightList::updateData()
{
    auto* me = Character::Instance();
    scene()->setLableTTF("zhanli", me->getCombat());
    scene()->setLableTTF("silver", me->getSilverString());
    scene()->setLableTTF("gold", me->getGoldString());
    scene()->setLableTTF("shen", format("%d/%d", me->getSpirit(), me->getSpiritMax()));
}

void LueduoFightList::onNext()
{
    // A successful call moves the turn that the list's count and start come from, so the list has
    // to be reloaded. If there's no further turn, the server is asked for other victims, and the
    // current ones stay in view meanwhile.
    if (robbery()->nextVictimTurn())
        reloadListFromStart("team_list");
    else
        robbery()->requestVictimList();
}

// Usually this list closes when a battle begins. But if the connection is lost, the player may have won the fragment
// without having seen the battle. Then there's nothing left to rob, so the list closes now.
void LueduoFightList::closeIfWon()
{
    // Checks one piece, the one that this search is for. Other pieces in the same reply don't
    // close the list.
    auto& wanted = robbery()->getWantedPiece();
    if (robbery()->getFragCount(wanted.getSkillID(), wanted.getFragID()) > 0)
        CGame::Instance()->ClosePopups();
}

}

void addVictimList()
{
    ViewRegistry::add<LueduoFightList>(kRobberyVictimsView);
}
