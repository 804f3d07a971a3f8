/*
 * Plays one encounter in the tower as a chain of phases taken from a table. init() prepares the
 * figure, text and buttons for the event's type, and play() then starts a phase, which passes
 * through begin(), speak(), onMsgOver() and goOn() to the next one. The chain halts where the
 * player must choose: the buttons call VermoskaManager, and another call of play() is needed to
 * resume. m_phase and m_event are shared by all steps, so the outcome must be in m_event before a
 * phase that shows it begins. The last phase, `over`, hands control back to the manager.
 */
#include "GameUI/Youli/tower/VmkEventView.h"

#include "Base/AudioManager.h"
#include "Base/TextIds.h"
#include "engine/action/actions.h"
#include "engine/draw/render_texture.h"
#include "engine/draw/sprite.h"
#include "Extensions/RenderTextureFactory.h"
#include "Extensions/UntrustedText.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "GameUI/BattleArray/BattleArray_CmpDlg.h"
#include "GameUI/common/Arrange.h"
#include "GameUI/common/AwardView.h"
#include "GameUI/common/Placeholders.h"
#include "Model/general.pb.h"
#include "Model/stage.pb.h"
#include "Model/vmk.pb.h"
#include "ModelManager/adventures/VermoskaManager.h"
#include "ModelManager/adventures/VmkManager.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/formation/BattleArrayManager.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/people/SocialRequests.h"
#include "ModelManager/things/ThingLookup.h"
#include "network/DataPacketCache.h"
#include "network/protocol/ServerCommand.h"

using namespace engine;
using CProto::TowerEventType;

namespace {

// These names must match the nodes in the encounter's scene file.
constexpr const char* kEventFigure = "yl_vmk_event_view_juese";
constexpr const char* kEventOutline = "yl_vmk_event_view_juesebk";
constexpr const char* kEventDialog = "yl_vmk_event_view_dialog";
constexpr const char* kEventCandidates = "yl_vmk_event_view_xzrwpanel";
constexpr const char* kEventLeftButton = "yl_vmk_event_view_lbutton";
constexpr const char* kEventRightButton = "yl_vmk_event_view_rbutton";
constexpr const char* kEventMidButton = "yl_vmk_event_view_cbutton";
constexpr ButtonFile kEventFightButton { "publish/ui/youli/vmk_btn_rad.ccbi", "button" };
constexpr int kEventOptions = 4;

// What is said in a phase: either the id of a text, or one of these values for the encounter's own texts.
enum EventLine : int { kSaysNothing = 0, kSaysTaunt = -6, kSaysQuestion, kSaysRight, kSaysWrong, kSaysMine, kSaysBye };

std::string cardPicture(const std::string& name)
{
    return format("publish/Card/%s.png", name);
}

}

// A phase runs its timeline, shows its text and pauses. Then it calls `then`, if that is set. Otherwise it starts the
// phase `next`.
struct VmkEventView::Phase {
    TowerPhase id;
    const char* intro = nullptr; // a scene file that is shown alone before the phase begins
    // Runs before the sound and the timeline. begin() also compares it with showVerdict to find
    // out which node to animate.
    void (VmkEventView::*first)() = nullptr;
    const char* timeline = nullptr; // name of a timeline of the chest, the chosen candidate or this view
    // Not heard if the encounter has its own voice in m_voice.
    const char* sound = "";
    int line = kSaysNothing;
    float pause = 0;
    void (VmkEventView::*then)() = nullptr;
    TowerPhase next = TowerPhase::none; // the next phase; if `then` shows awards, it begins after them
};

// Returns a row of a static table, so the reference stays valid and begin() can compare its
// address later. The result of the search is used unchecked: every phase that is played needs a
// row, and `none` has no row.
const VmkEventView::Phase& VmkEventView::row(TowerPhase phase)
{
    using enum TowerPhase;
    using V = VmkEventView;
    constexpr auto kMeet = "vermoskayudi", kCheer = "haogandutisheng";
    // A row that uses this also needs a `next`, which playAwardAnimation() starts without
    // checking.
    constexpr auto kAwards = &V::playAwardAnimation;
    // clang-format off
    static const Phase kPhases[] = {
        { .id = guardianComes, .intro = "yl_vmk_boss", .next = enemyComes },
        { .id = enemyComes, .timeline = "arise", .sound = kMeet, .line = kSaysTaunt, .then = &V::offerFight },

        { .id = rivalComes, .intro = "yl_vmk_player", .next = rivalChallenges },
        { .id = rivalChallenges, .timeline = "arise", .sound = kMeet, .line = kTextRivalChallenges,
            .then = &V::offerChoice },
        { .id = rivalBeaten, .first = &V::makePeace, .sound = kCheer, .line = kTextRivalBeaten,
            .pause = 1, .next = rivalLeaves },
        { .id = rivalGloats, .first = &V::makePeace, .line = kTextRivalGloats, .pause = 1, .next = rivalLeaves },
        { .id = rivalSkipped, .first = &V::makePeace, .line = kTextRivalSkipped, .pause = 1, .next = rivalLeaves },
        { .id = rivalLeaves, .timeline = "leave", .next = over },

        { .id = strangerAsks, .timeline = "qiyu", .line = kSaysQuestion, .then = &V::offerCandidates },
        { .id = guessedRight, .first = &V::showVerdict, .timeline = "select", .sound = "zhengque", .line = kSaysRight,
          .then = kAwards, .next = strangerLeaves },
        { .id = guessedWrong, .first = &V::showVerdict, .timeline = "select", .sound = "cuowu", .line = kSaysWrong,
          .pause = 2, .next = over },
        { .id = strangerLeaves, .pause = 1, .next = over },

        { .id = chestFound, .timeline = "chuxian", .sound = "vermoskafaxianbx" },
        { .id = chestOpens, .timeline = "wuguai", .sound = kCheer, .then = kAwards, .next = over },
        { .id = guardComes, .timeline = "youguai", .sound = kMeet, .line = kSaysMine, .then = &V::offerFight },
        { .id = guardBeaten, .timeline = "shengli", .sound = kCheer, .then = kAwards, .next = over },
        { .id = guardGloats, .timeline = "say", .line = kSaysBye, .pause = 1, .next = guardFlees },
        { .id = guardFlees, .timeline = "qiangzou", .next = over },

        { .id = somethingFound, .timeline = "found", .then = kAwards, .next = over },
        { .id = over, .then = &V::leave },
    };
    // clang-format on
    return *firstWith(kPhases, &Phase::id, phase);
}

bool VmkEventView::init(const VermoskaEvent& event)
{
    if (!loadScene("publish/ui/youli/yl_vmk_event_view.ccbi"))
        return false;
    m_event = event;
    scene()->setPosition(0, 0);
    // A type without a branch here gets no figure, text or buttons.
    if (event.isFight())
        setUpEnemy();
    else if (event.type == TowerEventType::player)
        setUpRival();
    else if (event.type == TowerEventType::adventure)
        setUpStranger();
    else if (event.type == TowerEventType::chest)
        setUpChest();
    return true;
}

void VmkEventView::setUpEnemy()
{
    const int id = int(m_event.fight.stage);
    setUpTalk(*scene(), kEventDialog);
    // An unknown stage only costs the figure and the voice. The buttons below are set up all the
    // same.
    if (auto* stage = PveManager::Instance()->getStageById(id)) {
        setJueseSprite(stage->icon_key(), kRedOutline);
        m_voice = stage->icon_sound();
    }
    place(kEventMidButton, kEventFightButton.path, { { kEventFightButton.button, [this] {
                                                          showDialog(false);
                                                          VermoskaManager::Instance()->pveBattle();
                                                      } } });
    // A tap on the figure compares formations instead of fighting. The popup is opened without
    // arguments, so the type and the enemy's id have to be set first.
    bind("iconbutton", [this, id] {
        showDialog(false);
        BattleArrayManager::Instance()->setBattleArrayCmpDlgType(BattleArray_CmpDlg::kTowerEnemy, id);
        CGame::Instance()->ShowPopup(kFormationCompareView);
    });
}

void VmkEventView::setUpRival()
{
    auto& rival = m_event.player;
    setUpTalk(*scene(), kEventDialog);
    // Takes the name up to the first zero byte, or the whole field if it has none. A field holding
    // "Li" and then zeros gives a text of two bytes.
    const std::string name(rival.name.begin(), std::ranges::find(rival.name, '\0'));
    scene()->setChildVisible("grppvp", true);
    showVerticalText(*scene(), "pvpname", wholeCharacters(name, 24));
    if (auto* general = GeneralManager::Instance()->getGeneralInfoByID(rival.general))
        setJueseSprite(general->model_res(), kRedOutline);

    auto avoid = [this] {
        showDialog(false);
        VermoskaManager::Instance()->pvpAvoid();
    };
    auto fight = [this] {
        showDialog(false);
        VermoskaManager::Instance()->pvpBattle();
    };
    placeButton(kEventLeftButton, kWideButton, kTextAvoid, avoid, ButtonLook::Slate);
    placeButton(kEventRightButton, kWideButton, kTextFight, fight, ButtonLook::Gold);
    bind("iconbutton", [guid = rival.guid] { DataPacketFactory::SendBasicUserInfo(guid); });
}

void VmkEventView::setUpStranger()
{
    auto* generals = GeneralManager::Instance();
    auto& adventure = m_event.adventure;
    setUpTalk(*scene(), kEventDialog);
    // Black is the neutral outline while the question is open. showVerdict() replaces it with
    // green or red.
    if (auto* general = generals->getGeneralInfoByID(int(adventure.general)))
        setJueseSprite(general->model_res(), kBlackOutline);
    for (int option = 0; option < kEventOptions; ++option) {
        auto& file = candidate(option);
        file.bind(
            this, { { "yl_xzrw_button_icon", [option] { VermoskaManager::Instance()->qiyuSelectItem(option); } } });
        // With fewer options than candidates, or with an unknown general, the candidate keeps the
        // picture and name from its scene file.
        auto* id = atIndex(adventure.options, option);
        if (auto* general = id ? generals->getGeneralInfoByID(int(*id)) : nullptr) {
            file.setSprite("face", cardPicture(general->faceid()));
            file.setLableTTF("name", general->name());
            file.fitChildWidth("name", 130);
        }
    }
}

void VmkEventView::setUpChest()
{
    // The chest talks through a dialog in its own file, not through the one in the main scene.
    setUpTalk(box(), "yl_vmk_baoxiang_dialog");
    const int guard = m_event.chest.guard_stage;
    // A guard_stage of 0 or less means that no guard is looked up, and the two sprites stay as
    // they are.
    if (auto* stage = guard > 0 ? PveManager::Instance()->getStageById(guard) : nullptr)
        for (auto* sprite : { "yl_vmk_baoxiang_juese1", "yl_vmk_baoxiang_juese2" })
            box().setSprite(sprite, cardPicture(stage->icon_key()));
    auto fight = [this] {
        showDialog(false);
        VermoskaManager::Instance()->openBox();
    };
    placeButton(kEventMidButton, kWideButton, kTextOpen, fight, ButtonLook::Gold);
    bind("iconbutton", [this] {
        // Taps count only while the closed chest waits and no answer about the event is pending,
        // so a second tap can't open it twice or restart the guard's entrance.
        if (m_phase->id != TowerPhase::chestFound || DataPacketCache::Instance()->isAwaited(ZQCMD_PROCESS_EVENT))
            return;
        // A guarded chest first shows its guard, whose button then calls openBox(). An unguarded
        // one opens right away.
        m_event.isGuarded() ? play(TowerPhase::guardComes) : VermoskaManager::Instance()->openBox();
    });
}

void VmkEventView::setUpTalk(ZQCCBNode& file, const char* holder)
{
    // Keeps the placeholder itself, so that showDialog() hides the text together with its frame.
    m_dialog = file.member(holder);
    m_talk = fileInPlaceholder(file, holder, "publish/Common/UI/talk02.ccbi").member<ZQTalkLabelTTF>("talk02_text");
    if (!m_talk)
        return;
    m_talk->setSpeed(30);
    m_talk->setFontFillColor({ 101, 57, 35 });
    // The label reports to this view, whose onMsgOver() carries the phase on after the text.
    m_talk->setTalkLabelListener(this);
}

void VmkEventView::setJueseSprite(const std::string& card, JueseBk_Type outline)
{
    scene()->setChildVisible("figure", true);
    for (auto* sprite : { kEventFigure, "juese1", "juese2" })
        scene()->setSprite(sprite, cardPicture(card));
    // Must follow the loop, because the outline is drawn from the texture that kEventFigure has at
    // that moment.
    setJueseBk(outline);
}

void VmkEventView::setJueseBk(JueseBk_Type outline)
{
    // Indexed by the outline's value, so the order must match JueseBk_Type. The first entry is a
    // filler for kNoOutline.
    constexpr Color kColors[] = { {}, { 255, 0, 0 }, { 0, 255, 0 }, { 0, 0, 0 } };
    auto* picture = outline == kNoOutline ? nullptr : node<Sprite>(kEventFigure).getTexture();
    auto* stroke = picture ? RenderTextureFactory::createStrokePlat(
                       Sprite::create(picture), outline == kGreenOutline ? 8 : 10, kColors[outline], 255, 0.3f)
                           : nullptr;
    auto& behind = node<Sprite>(kEventOutline);
    behind.setVisible(stroke);
    if (!stroke)
        return;
    behind.setTexture(stroke->getTexture());
    // The new texture can differ in size from the previous one, so the visible area is set to all
    // of it.
    behind.setTextureRect({ {}, stroke->getTexture()->getContentSize() });
    // The picture in a render texture is upside down, and the flip turns it upright.
    behind.setFlipY(true);
}

ZQCCBNode& VmkEventView::box()
{
    // Callers rely on getting the same loaded chest each time: setUpChest() changes its sprites,
    // and begin() animates it later.
    return fileInPlaceholder(*scene(), "yl_vmk_event_view_box", "publish/ui/youli/yl_vmk_baoxiang.ccbi");
}

ZQCCBNode& VmkEventView::candidate(int index)
{
    // Options count from 0 and the nodes from 1, so option 0 is yl_xzrw_panel_item1.
    return fileInPlaceholder(
        *scene(), format("yl_xzrw_panel_item%d", index + 1), "publish/ui/youli/yl_xzrw_button.ccbi");
}

void VmkEventView::play(TowerPhase phase)
{
    m_phase = &row(phase);
    auto* intro = m_phase->intro ? ZQCCBNode::create(format("publish/ui/youli/%s.ccbi", m_phase->intro)) : nullptr;
    scene()->setVisible(!intro);
    // This also covers an intro that couldn't be created: the phase then begins without it.
    if (!intro)
        return begin();
    addChild(intro);
    // goOn() skips this row's own text and timeline and moves to its next phase, whose play()
    // makes the scene visible again. For guardianComes, enemyComes follows after 2.3 seconds. A
    // row with an intro but nothing to follow would leave the scene hidden.
    runAction(Sequence::create(Delay::create(2.3f), Call::create(UiAction<>([this, intro] {
        intro->removeFromParent();
        goOn();
    }).on(this))));
}

void VmkEventView::begin()
{
    auto& phase = *m_phase;
    if (phase.first)
        (this->*phase.first)();
    AudioManager::Instance()->PlayEffect(m_voice.empty() ? phase.sound : m_voice);
    if (!phase.timeline)
        return speak();
    // Hides the previous phase's text while the figure moves.
    showDialog(false);
    // Picks the node that owns the timeline. For guessedRight with chosenOption 2, "select" runs
    // on the third candidate, while "qiyu" runs on the main scene.
    auto& actor = m_event.type == TowerEventType::chest ? box()
        : phase.first == &VmkEventView::showVerdict     ? candidate(m_event.chosenOption)
                                                        : *scene();
    actor.setAnimationCompletedCallback(
        [this, timeline = phase.timeline, &phase](ZQCCBNode*, const std::string& ended) {
            // Other timelines can end on the same node, such as "items", which offerCandidates()
            // starts after "qiyu". Without both checks, the end of one of those, or a late end
            // after the phase has changed, would make the view speak again.
            if (ended == timeline && m_phase == &phase)
                speak();
        });
    actor.runAnimationByName(phase.timeline);
}

void VmkEventView::speak()
{
    // A silent phase counts as one whose text has just finished, so its pause still applies.
    if (m_phase->line == kSaysNothing || !m_talk)
        return onMsgOver();
    showDialog(true);
    m_talk->setTalkMsg(line(), kInk);
    m_talk->startUpdateString();
}

void VmkEventView::onMsgOver()
{
    if (m_phase->pause > 0)
        runAction(Sequence::create(Delay::create(m_phase->pause), Call::create(Callback(this, &VmkEventView::goOn))));
    else
        goOn();
}

void VmkEventView::goOn()
{
    // `then` goes first, and the table's `next` is left for it to use. The row chestFound has
    // neither, so the chain rests there until the player taps the chest.
    if (m_phase->then)
        (this->*m_phase->then)();
    else if (m_phase->next != TowerPhase::none)
        play(m_phase->next);
}

void VmkEventView::showDialog(bool show)
{
    // Encounters without a dialog leave this null.
    if (m_dialog)
        m_dialog->setVisible(show);
}

// Returns the text of the current phase. If the table doesn't contain it, returns an empty text, and the phase
// continues at once.
std::string VmkEventView::line() const
{
    auto dialog = [](uint32_t id) {
        auto* found = VmkManager::Instance()->getDialogByid(int(id));
        return found ? found->dialog() : "";
    };
    // The encounter's own lines have the values -6 to -1. Any other value, such as
    // kTextRivalBeaten, is taken as the id of a text.
    switch (m_phase->line) {
    case kSaysTaunt: return dialog(m_event.fight.dialog);
    case kSaysQuestion: return dialog(m_event.adventure.question_dialog);
    case kSaysRight: return dialog(m_event.adventure.right_dialog);
    case kSaysWrong: return dialog(m_event.adventure.wrong_dialog);
    case kSaysMine: return dialog(m_event.chest.guard_dialog);
    case kSaysBye: return dialog(m_event.chest.guard_dialog2);
    default: return StringManager::GetString(m_phase->line);
    }
}

// These functions run at the beginning or the end of a phase.

void VmkEventView::makePeace()
{
    // The encounter is decided, so the red outline goes and the rival can't be tapped any more.
    setJueseBk(kNoOutline);
    scene()->setBtnEnable("iconbutton", false);
}

void VmkEventView::showVerdict()
{
    // Makes the candidates visible here too, so the verdict doesn't depend on strangerAsks having
    // been played before.
    scene()->setChildVisible(kEventCandidates, true);
    // Disables all four, not just the chosen one, so that a second answer can't be sent.
    for (int option = 0; option < kEventOptions; ++option)
        candidate(option).setBtnEnable("yl_xzrw_button_icon", false);
    candidate(m_event.chosenOption)
        .setChildVisible(m_event.success ? "yl_xzrw_button_right" : "yl_xzrw_button_wrong", true);
    setJueseBk(m_event.success ? kGreenOutline : kRedOutline);
}

void VmkEventView::offerFight()
{
    // Only shows the button and starts no phase, so the chain waits for the player. The next two
    // functions work in the same way.
    scene()->setChildVisible(kEventMidButton, true);
}

void VmkEventView::offerChoice()
{
    scene()->setChildVisible(kEventLeftButton, true);
    scene()->setChildVisible(kEventRightButton, true);
}

void VmkEventView::offerCandidates()
{
    scene()->setChildVisible(kEventCandidates, true);
    scene()->runAnimationByName("items");
}

void VmkEventView::playAwardAnimation()
{
    const auto lines = awards();
    // Without awards, no list would ever call back, so the next phase has to be started here.
    if (lines.empty())
        return play(m_phase->next);
    auto* list = AwardView::create(lines);
    // Reads m_phase when the list is done, so no other phase may start while the awards are shown.
    list->setCallBack([this](Node*) { play(m_phase->next); });
    fillPlaceholder(*scene(), "awards", list);
}

std::vector<AwardItem> VmkEventView::awards() const
{
    std::vector<AwardItem> lines;
    if (m_event.type == TowerEventType::adventure) {
        if (AwardItem souls; souls.initSoulParam(int(m_event.adventure.general), m_event.adventure.award))
            lines.push_back(souls);
    } else if (m_event.type == TowerEventType::award) {
        // Amounts of 0 get no line: 500 silver with 0 experience gives one line.
        if (int silver = int(m_event.award.silver); silver > 0)
            lines.emplace_back().initMoneyParam(1, silver);
        if (int exp = int(m_event.award.exp); exp > 0)
            lines.emplace_back().initExpParam(exp);
    } else {
        for (auto& award : m_event.chest.awards) {
            const auto thing = ThingLookup::towerChest(award.type, int(award.id));
            // Skill fragments are set up by their own function, other things by the lookup. A
            // fragment that fails isn't tried as something else, and what can't be found is left
            // out.
            if (AwardItem fragment; thing.kind == kIconSkillFragment) {
                if (fragment.initSkillFragParam(thing.id, award.count))
                    lines.push_back(fragment);
            } else if (auto found = thing.find()) {
                lines.push_back({ found->name, award.count, found->icon, AwardItem::kNameAndCount });
            }
        }
    }
    return lines;
}

void VmkEventView::leave()
{
    Ref<Node> keep(this); // the maze removes this view during the call
    VermoskaManager::Instance()->eventComplete();
}
