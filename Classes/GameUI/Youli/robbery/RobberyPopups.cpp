// The robbery's two small popups. One sells a truce, the other describes a piece of a skill.

#include "Base/TextIds.h"
#include "Base/ZQStringTool.h"
#include "Framework/Screen.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/Cost.h"
#include "Model/skill.pb.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/Pictures.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "network/protocol/ServerCommand.h"

namespace {

// Takes payment as either a token or gold. Both buttons only send a request through LueduoManager,
// and nothing here closes the popup afterwards, so the player sees the new token count in place.
class LueDuoMianZhan : public Screen {
public:
    bool init() override
    {
        if (!loadScene("publish/Common/UI/ld_mianzhan.ccbi"))
            return false;
        Cost::showFixedPrice(*scene(), "price");
        bind({ { "card", [] { LueduoManager::Instance()->requestUsePeaceToken(LueduoManager::kByToken); } },
            { "yuanbao", [] { LueduoManager::Instance()->requestUsePeaceToken(LueduoManager::kByGold); } },
            { "btn_close", &Screen::close } });
        // The count comes from the inventory, so a bag update matters as much as the reply to the
        // request. Whichever arrives last leaves the current number on screen.
        listen({ ZQCMD_CSC_FRAGMENT_ROBBERY_USE_PEACE_TOKEN, ZQCMD_SC_USERBAG_SYN }, &Screen::refresh);
        return true;
    }
    void refresh() override
    {
        constexpr int kTruceToken = 4443002;
        scene()->setLableTTF("numpai", InventoryManager::Instance()->getItemTotalOverlap(kTruceToken));
    }
};

class SkillChipInfo : public Screen {
public:
    bool init() override
    {
        auto* robbery = LueduoManager::Instance();
        auto& wanted = robbery->getWantedPiece();
        // Without a fragment handed over for display, the popup shows the piece that the player is
        // after. The count of -1 makes updateChipInfo() look up the owned number itself.
        const auto shown = robbery->takeShownFragment().value_or(
            LueduoManager::ShownFragment { wanted.getSkillID(), wanted.getFragID(), -1 });
        if (!loadScene("publish/Common/UI/ld_suipianxinxi.ccbi"))
            return false;
        scene()->setLableBMFont("cmpBtnWenzi", kTextRob);
        bind({ { "compareBtn", [robbery] { robbery->requestVictimList(); } }, { "btn_close", &Screen::close } });
        updateChipInfo(shown.skill, shown.piece, shown.count);
        tellGuideOnEnter();
        return true;
    }

private:
    // Shows a piece of a skill, with `count` as the number of such pieces. If `count` is less than 1, shows how many
    // the player owns.
    void updateChipInfo(int skillId, int piece, int count)
    {
        // An unknown skill leaves the texts and the buttons as the scene file has them.
        auto* skill = SkillManager::Instance()->getSkillInfoById(skillId);
        if (!skill)
            return;
        // A count of 3 is shown as given, while 0 or -1 is replaced by the owned number. That
        // number can be 0 too, which the last two lines rely on.
        if (count < 1)
            count = LueduoManager::Instance()->getFragCount(skillId, piece);
        auto& file = *scene();
        file.setSprite("icon", Pictures::skillIcon(skill->icon()));
        // Pieces are counted from 0 but shown from 1, so piece 0 gets the numeral for 1.
        file.setLableBMFont(
            "name", engine::format("%s.%s", skill->name(), ZQStringTool::GetChineseNumBySingleDigit(piece + 1)));
        file.fitChildWidth("name", 340);
        file.setLableTTF("num", count);
        file.setLableTTF("des", skill->desc());
        // Exactly one of these two is visible: a count of 2 shows the description part, a count of
        // 0 shows the button for robbing.
        file.setChildVisible("des_down", count > 0);
        file.setChildVisible("button_lueduo", count < 1);
    }
};

}

// The popup classes are local to this source file, so other code can open them only by these view
// ids, after this function has run.
void addRobberyPopups()
{
    ViewRegistry::add<LueDuoMianZhan>(kTruceView);
    ViewRegistry::add<SkillChipInfo>(kFragmentView);
}
