#include "engine/audio/audio.h"
#include "engine/file/files.h"
#include "tests/support/flaws.h"
#include "tests/support/test_folder.h"
#include "tests/support/void_audio.h"

#include <gtest/gtest.h>
#include <set>

using namespace engine;

namespace {

// A second of silence.
std::string wav()
{
    constexpr uint32_t kRate = 8000;
    std::string file("RIFF....WAVEfmt \x10\0\0\0\1\0\1\0....\x40\x1f\0\0\1\0\x08\0data....", 44);
    for (auto [at, number] : { std::pair { 4, 36 + kRate }, { 24, kRate }, { 40, kRate } })
        file.replace(size_t(at), 4, reinterpret_cast<const char*>(&number), 4);
    return file + std::string(kRate, '\x80');
}

}

TEST(Audio, ManyEffectsSoundAtOnce)
{
    expectFlaw("missing.wav");
    expectFlaw("noise.wav");
    expectFlaw("../hit.wav");
    TestFolder folder;
    folder.put("hit.wav", wav());
    folder.put("noise.wav", "no sound at all");
    std::set<int> ids;
    for (int i = 0; i < 16; ++i)
        ids.insert(Effects::play("hit.wav"));
    EXPECT_EQ(ids.size(), 16);
    EXPECT_GT(*ids.begin(), 0);
    for (auto* name : { "", "missing.wav", "noise.wav", "../hit.wav" })
        EXPECT_EQ(Effects::play(name), 0) << name;
    Effects::stop(*ids.begin());
    Effects::stop(0);
    Effects::unload("hit.wav"); // while it sounds
    EXPECT_GT(Effects::play("hit.wav"), *ids.rbegin()) << "an id is never used again";
    Effects::unloadAll();
}

TEST(Audio, OneMusicAtATime)
{
    expectFlaw("missing.wav");
    TestFolder folder;
    folder.put("calm.wav", wav());
    folder.put("fight.wav", wav());
    Music::setVolume(0);
    Music::play("calm.wav", true);
    EXPECT_TRUE(Music::isPlaying());
    Music::play("missing.wav", true);
    Music::preload("fight.wav");
    EXPECT_TRUE(Music::isPlaying()) << "goes on";
    Music::pause();
    EXPECT_FALSE(Music::isPlaying());
    Music::resume();
    EXPECT_TRUE(Music::isPlaying());
    Music::play("fight.wav", false);
    Music::stop(true);
    Music::resume();
    EXPECT_FALSE(Music::isPlaying());
    Music::setVolume(2);
    EXPECT_EQ(Music::getVolume(), 1);
}
