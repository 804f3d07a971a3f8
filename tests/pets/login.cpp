/*
 * Plays a whole login against the test servers, first with an account that owns pets, skills and
 * cards and then with a newcomer. Between the two it logs out in the same running game, so
 * whatever a manager fails to release shows up in the second account.
 */
#include "Model/skill.dynamic.pb.h"
#include "ModelManager/cards/CardCollectManager.h"
#include "ModelManager/cards/DrawCardManager.h"
#include "ModelManager/NoticeManager.h"
#include "ModelManager/pets/PetManager.h"
#include "ModelManager/skills/SkillManager.h"
#include "standin/servers.h"
#include "tests/support/play.h"

using PetsAtLoginTest = TitleTest;

TEST_F(PetsAtLoginTest, PetsSkillsAndAlbumBelongToTheAccount)
{
    constexpr int kFox = 2, kOtter = 4, kSalamander = 8, kNeighbours = 101;
    auto* pets = PetManager::Instance();
    auto* skills = SkillManager::Instance();
    auto* album = CardCollectManager::Instance();
    auto* draws = DrawCardManager::Instance();
    PLAY("login");
    ASSERT_EQ(pets->getPetGridCnt(), 4);
    EXPECT_EQ(pets->getPetGridByGridID(pets->getFightPetGridID())->pet_id, kFox);
    EXPECT_EQ(int(pets->getPetSoulByIdx(0)->pet_id), kSalamander);
    EXPECT_TRUE(pets->canPetEvolution(kOtter));
    // The loop ends when the row after the last pet gives null.
    for (int row = 0; auto* pet = pets->getPetGridByIdx(row); ++row) {
        int percent = pets->getPetProgress(pet->pet_id).value().percent;
        // isPetUserMaxLv() is true while the pet may still grow, despite its name.
        EXPECT_TRUE(percent > 0 && percent < 100 && pets->isPetUserMaxLv(pet->pet_id))
            << pet->pet_id << ": " << percent;
    }
    skills->sortSkillItems();
    // The equipped skill is expected at the end of the sorted list, at index 19 of 20.
    ASSERT_EQ(skills->getSortSkillItemCount(), 20);
    EXPECT_TRUE(skills->isSkillEquipOn(skills->getSortedSkillByIndex(19)->index()));
    skills->setSkillUpgradeData({ kSkillOfBag, -1, 0 });
    EXPECT_TRUE(skills->checkCurSkillUpgrade());
    EXPECT_TRUE(album->isSeriesAwardAvailable(kNeighbours));
    EXPECT_TRUE(NoticeManager::Instance()->getNoticeByType(kGalleryAward));
    EXPECT_GT(draws->getEpicTime(), 0);
    int oldHandsAward = album->getRewardProgressID(kNeighbours);

    PLAY("logout");
    // The account must be switched while logged out; an empty answer means that the servers
    // accepted the order.
    ASSERT_EQ(servers().order("newcomer"), "");
    PLAY("login");
    // Counts can't be negative, so a sum of 0 means that each of them is 0.
    EXPECT_EQ(pets->getPetGridCnt() + pets->getPetSoulCnt() + skills->getDynamicDataSize(), 0);
    EXPECT_EQ(pets->getFightPetGridID(), -1);
    // Award ids rise along the chain, so the newcomer stands one award before the old account.
    EXPECT_EQ(album->getRewardProgressID(kNeighbours), oldHandsAward - 1);
    EXPECT_FALSE(NoticeManager::Instance()->getNoticeByType(kGalleryAward));
    EXPECT_EQ(draws->getRareTime() + draws->getEpicTime(), 0) << "the guide has the newcomer draw a card";
}
