/*
 * Shows a card for one achievement, and can save it as a picture and hand it to the host
 * application. The type, read once in `init`, decides which scene file is loaded, which method
 * fills it and where the back button leads. Stories, card draws and mini games have their own
 * cards, and the other types share the ranking card. For a formation, the ranking part of that
 * card is hidden and `onEnter` adds the screenshot.
 */
#include "GameUI/photo/SharePhotoScene.h"

#include "Base/FileManager.h"
#include "Base/TextIds.h"
#include "Base/ZQPlatform.h"
#include "engine/draw/sprite.h"
#include "Framework/CGame.h"
#include "Framework/ViewIds.h"
#include "Framework/ViewRegistry.h"
#include "GameUI/common/GeneralCard.h"
#include "GameUI/common/Placeholders.h"
#include "ModelManager/affection/EmotionManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/Character.h"
#include "ModelManager/generals/GeneralManager.h"
#include "ModelManager/Lookup.h"
#include "ModelManager/Pictures.h"

using namespace engine;

namespace {

struct RankCard {
    SHARE_TYPE type;
    int background;
    unsigned wayBack = 0; // the popup from which the player came, and to which this screen returns; 0: none
};

// A type without an entry, such as kShareFormation, has no ranking to show. An entry without a
// third value, such as kShareRanking, makes the back button just close the screen.
constexpr RankCard kRankCards[] = {
    { kShareArenaRank, 1, kArenaRankingView },
    { kShareRanking, 1 },
    { kShareTowerRank, 3, kTowerRankingView },
    { kShareOtherRanking, 2 },
    { kShareStageRank, 2, kStageRankingView },
};

constexpr const char* kMiniGameCards[] = { "fly", "cpp", "hunt" }; // indexed by GAME_TYPE
constexpr int kMedals = 3;

std::string ownFigure(bool isHero)
{
    return Pictures::card(isHero ? "nanzhujue" : "nvzhujue");
}

}

void addPhoto()
{
    ViewRegistry::add<SharePhotoScene>(kSharePhotoView);
}

bool SharePhotoScene::init()
{
    // Must be set before `cardFile` is called, because that method chooses the file by `m_type`.
    m_type = ShopManager::Instance()->getShareSceneType();
    if (!loadScene(cardFile()))
        return false;
    bind({ { "backbtn", &SharePhotoScene::goBack }, { "rightbtn", &SharePhotoScene::onVutraBtn } });
    switch (m_type) {
    // The story's scene file is already complete, so there is nothing to fill in.
    case kShareStory: break;
    case kShareCardDraw: showDrawnGeneral(); break;
    case kShareMiniGame: showScore(); break;
    default: showRank();
    }
    return true;
}

std::string SharePhotoScene::cardFile() const
{
    switch (m_type) {
    case kShareStory: return format("publish/Common/UI/story_%d.ccbi", ShopManager::Instance()->getStoryId());
    case kShareCardDraw: return "publish/Common/UI/fengxiang_chouka.ccbi";
    case kShareMiniGame: {
        // The type is used as an index: 1 gives "story_cpp.ccbi". For a type outside the table,
        // `game` is null and the name becomes "story_none.ccbi".
        auto* game = atIndex(kMiniGameCards, EmotionManager::Instance()->getCurGameType());
        return format("publish/story/play/story_%s.ccbi", game ? *game : "none");
    }
    default: return "publish/Common/UI/fengxiang_xuanyao.ccbi";
    }
}

// Shows the screenshot here because it's taken after `init`.
void SharePhotoScene::onEnter()
{
    Screen::onEnter();
    if (m_type == kShareFormation)
        showScreenshot();
}

void SharePhotoScene::showScreenshot()
{
    // Without a screenshot the card stays as it is, and the screen remains usable.
    auto* screenshot = FileManager::Instance()->getScreenShotImage();
    if (!screenshot)
        return;
    auto* picture = fillPlaceholder(*scene(), "addnode", Sprite::create(screenshot, { 0, 0, 640, 775 }));
    // Shrinks the part of 640 by 775 to about 545 by 660.
    picture->setScale(0.8516f);
    // A scene that is drawn into a texture has its top and bottom swapped. ScreenShotImage turns it by 180 degrees,
    // which makes it upright but swaps left and right.
    picture->setFlipX(true);
}

void SharePhotoScene::showRank()
{
    auto& card = *scene();
    auto* look = firstWith(kRankCards, &RankCard::type, m_type);
    // The node is visible only if the type has an entry in kRankCards. For a formation it is
    // hidden, and the method ends here.
    card.setChildVisible("itemnode", look);
    if (!look)
        return;
    card.setSprite("scenebg", format("publish/Common/UI/fengxiang_bg%d.png", look->background));
    card.setLableTTF("fightlabel", ShopManager::Instance()->getShareContent());
    card.fitChildWidth("fightlabel", 370);
    card.setChildVisible("pjlabel", m_type == kShareArenaRank);
    card.setChildVisible("otherlabel", m_type != kShareArenaRank);
    showPlayer();

    const int rank = ShopManager::Instance()->getShareRank();
    // Ranks 1 to 3 get a medal, whose picture carries the rank in its name, as in "ph_num2.png".
    // From rank 4 on, "45node" is shown instead. A rank of 0 or less means that the player isn't
    // ranked.
    const bool hasMedal = rank > 0 && rank <= kMedals;
    card.setChildVisible("nonlabel", rank <= 0);
    card.setChildVisible("123node", hasMedal);
    card.setChildVisible("45node", rank > kMedals);
    card.setLableTTF("rank", rank);
    card.fitChildWidth("rank", 150);
    if (hasMedal)
        card.setSpriteFrame("rank_number", format("publish/Common/UI/liebiao/liebiao_02.plist#ph_num%d.png", rank));
}

void SharePhotoScene::showPlayer()
{
    constexpr int kHeroine = -1;
    auto* generals = GeneralManager::Instance();
    const int avatar = Character::Instance()->getAvatarId();
    // An avatar id of 0 or more belongs to a general, whose model is shown. Negative ids stand for
    // the player's own figure: -1 is the heroine, and any other negative id, such as -2, is the
    // hero.
    const auto model = avatar >= 0 ? generals->getModelFullPath(avatar) : ownFigure(avatar != kHeroine);
    scene()->setSprite("icon", generals->getFaceFullPath(avatar));
    scene()->setLableTTF("level", Character::Instance()->getLevelString());
    if (!model.empty())
        scene()->setSprite("image", model);
}

void SharePhotoScene::showDrawnGeneral()
{
    auto* draws = DrawCardManager::Instance();
    // `isDraw01Card` decides where the general comes from, because the result list is read only
    // for the other kind of draw.
    const int general =
        draws->isDraw01Card() ? draws->getGeneralID() : draws->getResult(draws->getResultIndex()).general_id;
    if (auto* won = fillPlaceholder(*scene(), "node_general", GeneralCard::createWon(general)))
        won->runAnimationByName("Default Timeline");
}

void SharePhotoScene::showScore()
{
    auto* affection = EmotionManager::Instance();
    scene()->setLableTTF("score", affection->getCurGameScore());
    // Only the card of this game gets the player's own figure.
    if (affection->getCurGameType() == kFlyGame)
        scene()->setSprite("self", ownFigure(Character::Instance()->getSex() != 0));
}

// Saves the picture, and asks the host application to share it. The request doesn't contain a file name, because the
// host application takes the only file in the folder "shareshot".
void SharePhotoScene::onVutraBtn()
{
    const bool isWide = m_type == kShareStory || m_type == kShareMiniGame;
    // If the picture can't be saved, no request is sent, since there would be nothing new to
    // share. The screen stays open, so the player can try again.
    if (!FileManager::Instance()->ScreenShotImageWithNode(scene()->member("shotnode"), isWide))
        return;
    auto text = StringManager::GetString;
    ZQPlatform::Instance()->ZQInvokeGameSharePhoto({ text(kTextSharedGreeting), text(kTextSharedTitle),
        text(kTextSharedStory), text(kTextSharedInvitation), text(kTextSharedButton) });
    close();
}

void SharePhotoScene::goBack()
{
    // Looked up before `close`, so that `m_type` isn't read from a screen that has been closed.
    // The entry itself is in a constant table and stays valid.
    auto* look = firstWith(kRankCards, &RankCard::type, m_type);
    close();
    if (look && look->wayBack)
        CGame::Instance()->ShowPopup(look->wayBack);
}
