/*
 * Turns two lists into calls, so that the order of the entries is the order of the calls.
 * features.def is included twice, first to declare its functions and then to call them.
 * managers.def is included once, in a function that goes through the whole list for a given
 * occasion, and an entry acts only if its macro matches that occasion. CGame adds the features
 * right after its creation, makes the start and read passes in Init, and makes the release pass
 * when it releases the player's data.
 */
#include "App/Lists.h"

#include "ModelManager/activities/ActivityManager.h"
#include "ModelManager/activities/DailyTaskManager.h"
#include "ModelManager/activities/DurhalManager.h"
#include "ModelManager/activities/ExchangeManager.h"
#include "ModelManager/activities/HDXManager.h"
#include "ModelManager/activities/JianbaoManager.h"
#include "ModelManager/activities/JiangLiManager.h"
#include "ModelManager/activities/NiangMiManager.h"
#include "ModelManager/activities/RewardNoticeManager.h"
#include "ModelManager/adventures/ChuangGongManager.h"
#include "ModelManager/adventures/EnergyStageManager.h"
#include "ModelManager/adventures/LueduoManager.h"
#include "ModelManager/adventures/PinjianManager.h"
#include "ModelManager/adventures/TreasureBowlManager.h"
#include "ModelManager/adventures/VermoskaManager.h"
#include "ModelManager/adventures/VmkManager.h"
#include "ModelManager/adventures/VuzudIVArevovu.h"
#include "ModelManager/adventures/YouliManager.h"
#include "ModelManager/adventures/YunyouManager.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/affection/WorldMapManager.h"
#include "ModelManager/ButtonManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/RankManager.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/formation/BattleMapManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/generals/YuanManager.h"
#include "ModelManager/GlobalManager.h"
#include "ModelManager/GuideManager.h"
#include "ModelManager/league/SacrificeManager.h"
#include "ModelManager/league/XianMeng_LeagueManager.h"
#include "ModelManager/league/XianMengDPManager.h"
#include "ModelManager/league/XMBossDPManager.h"
#include "ModelManager/league/XMBossManager.h"
#include "ModelManager/league/XMShopManager.h"
#include "ModelManager/league/XMTreeManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/people/ChatManager.h"
#include "ModelManager/people/FriendManager.h"
#include "ModelManager/people/MailManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "ModelManager/SysSettingManager.h"
#include "ModelManager/things/EquipManager.h"
#include "ModelManager/things/InventoryManager.h"
#include "ModelManager/things/ItemManager.h"
#include "ModelManager/things/MixManager.h"
#include "ModelManager/things/TreasureManager.h"
#include "ModelManager/TitleManager.h"
#include "ModelManager/trade/GiftManager.h"
#include "ModelManager/trade/ShopManager.h"
#include "ModelManager/UserManager.h"
#include "ModelManager/VersionManager.h"
#include "ModelManager/VipManager.h"

// This pass only declares. So each name in features.def has to be a function in the global
// namespace that takes no arguments and returns nothing.
#define FEATURE(add) void add();
#include "features.def"
#undef FEATURE

void addFeatures()
{
#define FEATURE(add) add();
#include "features.def"
#undef FEATURE
}

namespace {

enum class Occasion { Start, Read, Release };

void visitManagers(Occasion now)
{
// START and READ entries make the same call and differ only in when it happens. The cast drops
// whatever readLocalData returns, so that both branches are void. RELEASE has no cast, which means
// that ReleaseData has to return void.
#define START(manager) now == Occasion::Start ? void(manager::Instance()->readLocalData()) : void();
#define READ(manager) now == Occasion::Read ? void(manager::Instance()->readLocalData()) : void();
#define RELEASE(manager) now == Occasion::Release ? manager::Instance()->ReleaseData() : void();
#include "managers.def"
#undef START
#undef READ
#undef RELEASE
}

}

void startManagers()
{
    // CGame::Init calls this before InitData, so these managers have read their data when
    // readManagers runs.
    visitManagers(Occasion::Start);
}

void readManagers()
{
    visitManagers(Occasion::Read);
}

void releaseManagers()
{
    // Comes last in CGame::ReleaseData, after the timer for mails and friends has been stopped.
    visitManagers(Occasion::Release);
}
