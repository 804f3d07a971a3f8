/*
 * Lets the player pick a teacher and a way of teaching for one general, previews the result and
 * starts the teaching. Both choices are kept in the YuanManager, where a transmit index below 0
 * means that no teacher is chosen. A new choice goes through askForPreview(), which clears the old
 * preview and requests another, and setPreTransitqueryInfo() shows what comes back. refresh()
 * redraws levels and costs from the managers' data. Because the managers outlive the screen,
 * init() and onExit() both reset the choices.
 */
#include "GameUI/Cultivation/GeneralTransmitView.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "Framework/CGame.h"
#include "Framework/Reconnect.h"
#include "Framework/ViewIds.h"
#include "GameUI/common/CommonListView.h"
#include "GameUI/common/Cost.h"
#include "GameUI/common/GeneralCard.h"
#include "Model/general.datalist.pb.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"

#include <algorithm>

using namespace engine;

static constexpr int kNormalTransmitItem = 4449001, kSpecialTransmitItem = 4449002;

bool GeneralTransmitView::init()
{
    if (!initCultivation("publish/Common/UI/huoban_chuangong_first.ccbi", 0.2f) || !showCard(kReceiver, generalId()))
        return false;
    // The index must be reset before setPreTransitqueryInfo(), which reads it. markChoice(true)
    // has to match kSpecialTransmit. Setting these directly, instead of through chooseWay(),
    // avoids a request for a preview while there is no teacher.
    YuanManager::Instance()->setTransmitIndex(-1);
    YuanManager::Instance()->setTransmitType(kSpecialTransmit);
    markChoice(true);
    setPreTransitqueryInfo(0, "");
    bind({ { "btn_ok", [] { YuanManager::Instance()->transmit(); }, kTouchUp },
        { "btn_quit", &Screen::close, kTouchUp }, { "btn_head", &GeneralTransmitView::onClickHead, kTouchUp },
        { "btn_transmit", &GeneralTransmitView::onClickHead, kTouchUp },
        { "btn_01", [this] { chooseWay(kNormalTransmit); }, kTouchUp },
        { "btn_02", [this] { chooseWay(kSpecialTransmit); }, kTouchUp },
        { "btn_item1", detailOf(kNormalTransmitItem), kTouchUp },
        { "btn_item2", detailOf(kSpecialTransmitItem), kTouchUp } });
    // A preview requested before the connection broke may never arrive, so it is requested again,
    // provided that a teacher is chosen.
    listen({ kBackInGame }, [] {
        if (YuanManager::Instance()->getTransmitIndex() >= 0)
            YuanManager::Instance()->pre_transmit_query();
    });
    return true;
}

void GeneralTransmitView::onExit()
{
    CultivationView::onExit();
    // The filter belongs to the shared ListManager. Left on, it would go on hiding this pupil's
    // unsuitable teachers in lists that other screens open.
    ListManager::Instance()->setFilter(false, 0);
    YuanManager::Instance()->setTransmitIndex(-1);
    YuanManager::Instance()->setTransmitType(kSpecialTransmit);
}

void GeneralTransmitView::refresh()
{
    // Must run before the index is read below, because it may reset it to -1.
    if (isResyncing())
        deselectFormerTeacher();
    auto* generals = GeneralManager::Instance();
    const int giverId = YuanManager::Instance()->getTransmitIndex();
    showPurse();
    showLevels(kReceiver, generalId());
    showLevels(kGiver, giverId);
    scene()->setChildVisible("node_head", giverId < 0);
    scene()->setChildVisible("node_transmit", giverId >= 0);
    scene()->setBtnEnable("btn_transmit", giverId >= 0);

    auto* giver = generals->getGeneralDataByID(giverId);
    // The price depends on the teacher's practice level, not on the pupil's. Without a teacher, a
    // default TransmitCost is shown.
    const auto cost = giver ? generals->getTransmitCost(giver->practice_level()) : GeneralManager::TransmitCost {};
    Cost::showApart(*scene(), { "item_01_a", "item_01_c", "item_grp0" }, owned(kNormalTransmitItem), cost.normal);
    Cost::showApart(*scene(), { "item_02_a", "item_02_c", "item_grp1" }, owned(kSpecialTransmitItem), cost.special);
}

// Deselects the teacher if the teaching has succeeded but its reply was lost. In that case the teacher's level is no
// longer above the pupil's.
void GeneralTransmitView::deselectFormerTeacher()
{
    auto* generals = GeneralManager::Instance();
    auto* giver = generals->getGeneralDataByID(YuanManager::Instance()->getTransmitIndex());
    auto* pupil = generals->getGeneralDataByID(generalId());
    // The teacher stays if, for example, they have level 40 and the pupil 30. With equal levels,
    // or if either general can't be found, the choice is dropped.
    if (giver && pupil && giver->level() > pupil->level())
        return;
    YuanManager::Instance()->setTransmitIndex(-1);
    setPreTransitqueryInfo(0, "");
}

void GeneralTransmitView::onClickHead()
{
    // The list manager is shared between screens, so the content, tab, callback, order and filter
    // are all set again before the popup opens.
    auto* list = ListManager::Instance();
    list->setListContent(kListGenerals, kListNothing, kListNothing);
    list->setCurTagIdx(0);
    list->setTargeted(Callback(this, &GeneralTransmitView::callbackForList));
    list->setSortType(kByLevel);
    excludeUnsuitableTeachers();
    auto* popup = as<CommonListView>(CGame::Instance()->ShowPopup(kSelectionView, true));
    // Explains an empty list by saying who may teach. The popup is checked because the cast gives
    // null if no list view was opened.
    if (popup && list->getCommonListCount() == 0)
        popup->setZeroStr(2, StringManager::GetString(kTextWhoMayTeach));
}

// Hides generals who can't teach: those in the formation, and those whose level isn't higher than the pupil's.
void GeneralTransmitView::excludeUnsuitableTeachers() const
{
    auto* formation = BattleArrayManager::Instance();
    std::vector<int> ids;
    auto leaveOut = [&](const auto& more) { ids.insert(ids.end(), more.begin(), more.end()); };
    leaveOut(formation->getBattleGeneralIndex(true));
    leaveOut(formation->getAssistGeneralIndex(true));
    ids.push_back(generalId());
    if (auto* pupil = GeneralManager::Instance()->getGeneralDataByID(generalId()))
        leaveOut(GeneralManager::Instance()->getLvLowerGenIndex(pupil->level()));

    // This is a reference to the manager's own filter, so the copy below changes what the list
    // hides. The copy ends at the shorter of the two, which keeps it within the filter's fixed
    // size.
    auto& filter = ListManager::Instance()->getFilterIndex();
    ListManager::Instance()->setFilter(true, int(filter.size()));
    std::copy_n(ids.begin(), std::min(ids.size(), filter.size()), filter.begin());
}

void GeneralTransmitView::callbackForList(LIST_CONTENT_TYPE, int giver)
{
    // The index has to be stored first, because both askForPreview() and refresh() work with the
    // teacher that the manager holds.
    YuanManager::Instance()->setTransmitIndex(giver);
    askForPreview();
    showCard(kGiver, giver);
    refresh();
}

void GeneralTransmitView::chooseWay(TRANSMIT_TYPE way)
{
    markChoice(way == kSpecialTransmit);
    // Must come before the request, which takes no arguments and so depends on the type stored in
    // the manager.
    YuanManager::Instance()->setTransmitType(way);
    askForPreview();
}

// The server may refuse the preview. The one for the previous choice must not stay then.
void GeneralTransmitView::askForPreview()
{
    setPreTransitqueryInfo(0, "");
    YuanManager::Instance()->pre_transmit_query();
}

void GeneralTransmitView::setPreTransitqueryInfo(int level, const std::string& returned)
{
    auto* receiver = GeneralManager::Instance()->getGeneralDataByID(generalId());
    // The text about what the teacher gives back needs a pupil, a chosen teacher and a non-empty
    // `returned`. In all other cases the message says that the teacher starts over.
    const bool returns = receiver && YuanManager::Instance()->getTransmitIndex() >= 0 && !returned.empty();
    // For a pupil of level 30, a preview of 35 shows the group, and so does 30, since the
    // experience may not suffice for a new level. Callers pass 0 to clear the preview, which hides
    // the group for a pupil above level 0.
    scene()->setChildVisible("to_grp", receiver && level >= int(receiver->level()));
    getLabelBM("to_lv", level);
    getLabelBM("fanhuan", returns ? StringManager::GetString(kTextTeacherGivesBack) : "");
    getLabel("msg", returns ? returned : StringManager::GetString(kTextTeacherStartsOver));
}

void GeneralTransmitView::playParticles(bool)
{
    // Clears the preview of the result, because the teacher has nothing left to teach.
    setPreTransitqueryInfo(0, "");
    GeneralCard::flySouls(node("node_texiao"), 300, 0);
    auto onParticlesOver = [] { AudioManager::Instance()->PlayEffect("yaoyuesuc"); };
    // The sound starts after 0.7 seconds, and the glow 0.3 seconds later, one second after the
    // souls set off.
    runAction(Sequence::create(Delay::create(0.7f), Call::create(onParticlesOver), Delay::create(0.3f),
        Call::create([this] { shine("node_particles"); })));
}
