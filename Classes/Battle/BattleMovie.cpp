// Splits the server's record into sections and plays them.

#include "Battle/BattleMovie.h"

#include "Base/AudioManager.h"
#include "Battle/BattleActor.h"
#include "Battle/Figure.h"
#include "Battle/FirstBattle.h"
#include "Battle/render/battle_ui/BattleUI.h"
#include "Battle/render/battle_ui/BattleUIManager.h"
#include "Battle/render/BattleScene.h"
#include "Battle/section/OpenAnimationSection.h"
#include "Battle/section/ResultSection.h"
#include "Battle/section/SectionList.h"
#include "engine/action/scheduler.h"
#include "engine/base/log.h"
#include "engine/draw/texture.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Model/stage.pb.h"
#include "ModelManager/campaign/PveManager.h"
#include "ModelManager/campaign/ResultManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/LoginManager.h"
#include "ModelManager/UserManager.h"

#include <algorithm>
#include <set>

using namespace engine;
using CProto::eBattleType;

namespace {

// Returns whether the battle is shown as it was recorded, not mirrored. If there's only one wave, this requires that
// the viewer leads the record's first side. If there are several waves, the viewer may also lead a later side.
bool isViewersRecord(const CProto::ZQCMD_SC_BATTLESC& record)
{
    if (record.type == eBattleType::stage || record.type == eBattleType::firstFight)
        return true;
    // Only as many camps as there are waves are compared. With one wave and two camps, just the
    // first camp counts; with three waves, a viewer who leads the third camp is found too.
    auto& camps = record.field.camps;
    return std::any_of(camps.begin(), camps.begin() + std::min(camps.size(), record.field.fights.size()),
        [](auto& camp) { return !camp.guids.empty() && camp.guids[0] == UserManager::Instance()->getGuid(); });
}

int countEnemies(const CProto::ProtoBattleField& field)
{
    int enemies = 0;
    for (auto& wave : field.fights)
        for (int index : wave.generals)
            enemies += index < field.generals.size() && isEnemySlot(field.generals[index].position);
    return enemies;
}

}

BattleMovie* BattleMovie::Instance()
{
    static auto& movie = *new BattleMovie; // never destroyed, since its nodes can't be freed once the engine has ended
    return &movie;
}

BattleMovie::BattleMovie() = default;
BattleMovie::~BattleMovie() = default;

// Chooses the course by the battle's type. Sweeps are finished at once and a story goes straight
// to its end. Any other battle is parsed and played, unless a story has to come first, in which
// case StartBattle isn't called here.
void BattleMovie::ParseBattleDataPacket(const CProto::ZQCMD_SC_BATTLESC& record)
{
    takeRecord(record);
    ResultManager::Instance()->setHasReceived(false);
    if (record.type == eBattleType::sweep || record.type == eBattleType::robberySweep) {
        m_state = kFinished;
        return;
    }
    // The state can still be kFinished after a sweep (rewards without a fight) that the server refused.
    m_state = kIdle;
    if (record.type == eBattleType::story)
        return SkipBattle(0);
    m_inBattle = true;
    parseBattleSectionData(record);
    if (!CheckPlayStoryBeforeBattle())
        StartBattle();
}

// The scene must be skipped before the reset, which forgets it. The type and stage must be stored
// after the reset, which clears the whole record.
void BattleMovie::takeRecord(const CProto::ZQCMD_SC_BATTLESC& record)
{
    if (m_scene)
        m_scene->skip();
    reset(true);
    m_record.type = record.type;
    m_record.stage = int(record.field.stage);
}

void BattleMovie::parseBattleSectionData(const CProto::ZQCMD_SC_BATTLESC& record)
{
    auto& field = record.field;
    m_record.totalTurns = field.total_turns;
    m_record.totalWaves = field.total_fights;
    for (int flag = 0; flag < int(m_record.flags.size()); ++flag)
        m_record.flags[size_t(flag)] = CProto::battleFlag(field.flags, flag);
    // This must be known before the pets and sections are read, since both depend on whether the
    // battle is mirrored.
    m_ownSide = isViewersRecord(record);
    m_record.enemies = countEnemies(field);
    for (int camp = 0; camp < std::min(field.pets.sides.size(), 2); ++camp)
        if (auto& pets = field.pets.sides[camp].pets; !pets.empty())
            m_record.pets[(camp == 1) == m_ownSide] = int(pets[0].pet);
    setAllGeneralRes(field);

    m_record.sections = SectionList(record, !m_ownSide).cut();
    m_record.finalState = std::make_unique<ResultSection>(field);
    if (!m_ownSide)
        m_record.finalState->HandleForPVP();
}

// Loads the pictures before the battle begins. The set makes sure that generals who share an id
// are looked up only once.
void BattleMovie::setAllGeneralRes(const CProto::ProtoBattleField& field)
{
    std::set<uint32_t> ids;
    for (auto& general : field.generals)
        if (ids.insert(general.id).second) {
            auto figure = Figure::of(int(general.id));
            keepPicture(figure.model);
            keepPicture(figure.bottom);
        }
}

void BattleMovie::keepPicture(const std::string& path)
{
    // The record holds on to the texture, so that dropUnused in Play doesn't discard it. A picture
    // that can't be loaded gets no entry, and getGeneralModel then returns null.
    if (auto* texture = path.empty() ? nullptr : TextureCache::load(path))
        m_record.pictures[path] = texture;
}

Texture* BattleMovie::getGeneralModel(const std::string& path) const
{
    auto found = m_record.pictures.find(path);
    return found == m_record.pictures.end() ? nullptr : found->second.get();
}

// A stage battle uses the level remembered in `m_levelBefore`, where -1 means that none is
// remembered. All other battles use the character's current level.
int BattleMovie::getCharacterLevelForBattle() const
{
    bool cached = m_record.type == eBattleType::stage && m_levelBefore != -1;
    return cached ? m_levelBefore : int16_t(Character::Instance()->getLevel());
}

// The first battle of a new account.

void BattleMovie::LocalFightDelay(float seconds)
{
    // While a start is pending, further calls are ignored, so the first delay counts and the
    // battle can't start twice.
    if (!m_localFightCue.pending())
        m_localFightCue.after(seconds, [this] { LocalFight(); });
}

void BattleMovie::LocalFight()
{
    auto record = FirstBattle::record();
    takeRecord(record);
    parseBattleSectionData(record);
    StartBattle();
    // These changes must follow StartBattle, because Play shows the skip button and sets its own
    // time scale.
    BattleUIManager::Instance()->setSpeedListRootVisible(false);
    if (auto* ui = getUI()) {
        ui->setSpeedUpBtnVisible(false);
        ui->SetSkipButtonVisable(false);
    }
    Scheduler::get().setTimeScale(1.6f);
}

// Hides the login scene's backdrop for a moment, so that the screen stays black between the end of the battle and the
// beginning of the story.
void BattleMovie::DreamCallback()
{
    static constexpr auto showBackdrop = [](bool show) {
        withView<Node>(kLoginBackdropView, [=](auto& backdrop) { backdrop.setVisible(show); });
    };
    CGame::Instance()->ChangeView(kLoginScene, kLoginBackdropView);
    showBackdrop(false);
    ResultManager::Instance()->clearStoryInBattle();
    // The reset below doesn't cancel this cue, so the backdrop still returns after 0.4 seconds.
    // Only ReleaseData cancels it.
    m_localFightCue.after(0.4f, [] {
        showBackdrop(true);
        LoginManager::Instance()->setLoginState(kOpeningStory);
    });
    reset(true);
}

void BattleMovie::StartBattle()
{
    AudioManager::Instance()->UnloadAllEffect();
    // The view has to be open before Play, since setStage looks for it.
    CGame::Instance()->ClosePopupsAndChangeView(kBattleScene, kBattleView);
    Play();
}

void BattleMovie::Replay()
{
    // A partial reset keeps the record and its pictures, so the same sections can be played again.
    // It also clears `m_replaying`, which is why the flag is set afterwards.
    reset(false);
    CGame::Instance()->ChangeView(kBattleScene, kBattleView);
    m_replaying = true;
    Play();
}

void BattleMovie::setStage()
{
    m_scene = as<BattleScene>(openView(kBattleView));
    if (!m_scene)
        return flaw("battle render scene is null");
    m_scene->stop();
    m_scene->battleClear();
    m_scene->initBG(m_record.stage);
    m_scene->play();
    m_scene->getCardRootFront()->setVisible(true);
}

void BattleMovie::Play()
{
    constexpr float kUsualSpeed = 1.2f;
    setStage();
    TextureCache::dropUnused();
    SetRound(1);
    SetTurn(1);
    auto* hud = BattleUIManager::Instance();
    hud->setTotalTurnNum(m_record.totalTurns);
    hud->setTotalFightNum(m_record.totalWaves);
    hud->clearEnemyDie();
    hud->setEnemyCnt(m_record.enemies);
    Section::Init();

    auto& sections = m_record.sections;
    m_state = kPlaying;
    m_current = 0;
    // Every section is prepared before its first update. If there are none, UpdateSections reports
    // the end on the next update.
    if (!sections.empty())
        sections.front()->Prepare();

    hud->ShowScore(GetFlag(kShowsScore));
    auto* ui = getUI();
    if (ui)
        ui->SetSkipButtonVisable(true);
    if (auto* stage = PveManager::Instance()->getStageById(m_record.stage))
        AudioManager::Instance()->PlayMusic(stage->music(), true);
    Scheduler::get().setTimeScale(ui ? ui->getPlaySpeed() : kUsualSpeed);
    if (!m_scene)
        return;
    showPets();
    // Without an opening section, the scene and its interface have to be shown right away.
    if (std::ranges::none_of(sections, [](auto& section) { return as<OpenAnimationSection>(section.get()); })) {
        m_scene->setVisible(true);
        m_scene->addBattleUI();
    }
}

void BattleMovie::playStarter()
{
    if (auto* ui = getUI()) {
        ui->SetSkipButton(CanSkipBattle());
        ui->SetSkipButtonVisable(m_record.type != eBattleType::firstFight && !m_skipping);
    }
}

void BattleMovie::SetTurn(int turn)
{
    BattleUIManager::Instance()->changeCurTurnNum(turn);
}

void BattleMovie::Update()
{
    // A battle that was played to its end and one that was skipped both finish through SkipBattle.
    if (m_state == kPlaying && UpdateSections())
        SkipBattle(0);
}

// Returns true when all sections have been played, or when a skip has finished.
bool BattleMovie::UpdateSections()
{
    auto& sections = m_record.sections;
    // While skipping, the sections no longer advance. The final state is updated instead, until it
    // reports that it is finished.
    if (m_skipping || m_current >= sections.size()) {
        if (m_scene)
            m_scene->getCardRootFront()->setVisible(false);
        stopSections();
        return !m_skipping || m_record.finalState->IsFinished() || m_record.finalState->Update();
    }
    // Several sections can finish in one update. If two in a row are done at once, both are ended
    // and the third is prepared in the same frame. Each one ends before the next is prepared.
    while (sections[m_current]->Update()) {
        sections[m_current]->DoEnd();
        if (++m_current == sections.size()) {
            stopSections();
            return true;
        }
        sections[m_current]->Prepare();
    }
    return false;
}

// Ends the current section and then skips all of them, whether played or not. During a skip this
// runs on every update with the same current section, so DoEnd and DoSkip must tolerate repeated
// calls.
void BattleMovie::stopSections()
{
    if (m_current < m_record.sections.size())
        m_record.sections[m_current]->DoEnd();
    for (auto& section : m_record.sections)
        section->DoSkip();
}

// Jumps to the battle's final state, which has actors of its own. The current sections are stopped first. Otherwise
// they could affect the new actors.
void BattleMovie::DoSkipBattle()
{
    if (auto* ui = getUI())
        ui->SetSkipButtonVisable(false);
    // The flag is set only if the first two checks pass, so a call outside a running battle leaves
    // it unchanged. A second call during a skip returns here.
    if (m_state != kPlaying || !m_record.finalState || std::exchange(m_skipping, true))
        return;
    if (m_scene)
        m_scene->skip();
    stopSections();
    if (m_petActor) {
        m_petActor->stopAllActions(); // cancels the pet's animation if it hasn't started yet
        m_petActor->getRoot()->setVisible(false);
    }
    m_record.finalState->Prepare();
}

void BattleMovie::DoClearParticles()
{
    for (auto& section : m_record.sections)
        section->DoClearParticles();
}

// Stops the sections before the actors are released. A full reset also drops the record, while a
// partial one keeps it for a replay.
void BattleMovie::reset(bool full)
{
    // `m_keepFinished` protects the finished state from one reset only, since it is cleared as it
    // is read.
    if (!std::exchange(m_keepFinished, false))
        m_state = kIdle;
    m_scene = nullptr;
    for (auto& section : m_record.sections)
        section->DoSkip();
    DoClearParticles();
    m_actors = {};
    m_petActor = nullptr;
    BattleUIManager::Instance()->RemoveAllHeads();
    if (full) {
        m_record = {};
        m_inBattle = false;
    }
    // An index past the last section means that none is current, so stopSections has nothing to
    // end. Play sets it back to 0.
    m_current = m_record.sections.size();
    m_round = 1;
    m_replaying = m_skipping = false;
    // Without this, a cue from the old battle could fire during the next one.
    m_dropCue.cancel();
    m_resultCue.cancel();
    ResultManager::Instance()->clearDrop();
}

void BattleMovie::ReleaseData()
{
    m_localFightCue.cancel();
    m_gainedGenerals.clear();
    // This must be cleared before the reset, or the state would stay as it was instead of becoming
    // idle.
    m_keepFinished = false;
    m_levelBefore = -1;
    reset(true);
}
