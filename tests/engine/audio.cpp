#include "engine/audio/audio.h"
#include "engine/app/main_queue.h"
#include "engine/file/files.h"
#include "tests/support/flaws.h"
#include "tests/support/test_folder.h"
#include "tests/support/void_audio.h"

#include <atomic>
#include <chrono>
#include <gtest/gtest.h>
#include <SDL2/SDL_mixer.h>
#include <set>
#include <span>
#include <thread>

using namespace engine;

namespace {

// Returns a WAV file with a constant signal. By default, it's silence.
std::string wav(char level = '\x80', uint32_t seconds = 1)
{
    constexpr uint32_t kRate = 8000;
    const uint32_t bytes = kRate * seconds;
    std::string file("RIFF....WAVEfmt \x10\0\0\0\1\0\1\0....\x40\x1f\0\0\1\0\x08\0data....", 44);
    for (auto [at, number] : { std::pair { 4, 36 + bytes }, { 24, kRate }, { 40, bytes } })
        file.replace(size_t(at), 4, reinterpret_cast<const char*>(&number), 4);
    return file + std::string(bytes, level);
}

// Returns an Ogg file of about one kilobyte that lasts two minutes. It has 1000 packets of 1024 samples each, at 8000
// samples a second. The length that the file itself states is 0.
std::string silentOgg()
{
    auto page = [](char kind, const std::string& sizes, const std::string& packets) {
        return std::string("OggS\0", 5) + kind + std::string(20, '\0') + char(sizes.size()) + sizes + packets;
    };
    auto head = std::string("\1vorbis\0\0\0\0\1\x40\x1f\0\0", 16) + std::string(12, '\0') + "\xB8\1";
    auto file = page(2, { char(head.size()) }, head);
    for (int i = 0; i < 4; ++i)
        file += page(0, std::string(250, '\0'), "");
    return file;
}

}

TEST(Audio, ManyEffectsSoundAtOnce)
{
    expectFlaw("missing.wav");
    expectFlaw("noise.wav");
    expectFlaw("../hit.wav");
    // Effects are decoded completely before they are played, so files that are too long are rejected.
    for (auto* endless : { "hour.ogg: it's too long", "silence.ogg: it's too long" })
        expectFlaw(endless);
    TestFolder folder;
    folder.put("noise.wav", "no sound at all");
    folder.put("hour.ogg", wav('\x80', 3600));
    folder.put("silence.ogg", silentOgg());
    std::set<int> ids;
    for (char name = 'a'; name < 'a' + 16; ++name) {
        folder.put({ name }, wav());
        ids.insert(Effects::play({ name }));
    }
    EXPECT_EQ(ids.size(), 16);
    EXPECT_GT(*ids.begin(), 0);
    for (auto* name : { "", "missing.wav", "noise.wav", "../hit.wav", "hour.ogg", "silence.ogg" })
        EXPECT_EQ(Effects::play(name), 0) << name;
    Effects::stop(*ids.begin());
    Effects::stop(0);
    Effects::unload("b"); // the effect is still playing
    EXPECT_GT(Effects::play("b"), *ids.rbegin()) << "an id is never used again";
    Effects::unloadAll();
}

// Each effect here is larger than the whole cache of played effects. So playing an effect frees all others, except for
// those that still sound or were preloaded.
TEST(Audio, OfPlayedEffectsTheLastOnesStay)
{
    for (auto* gone : { "Can't play first", "Can't play second" })
        expectFlaw(gone);
    TestFolder folder;
    auto play = [&](const std::string& name) {
        folder.put(name, wav('\x80', 60));
        int id = Effects::play(name);
        std::filesystem::remove(folder.path() / name);
        return id;
    };
    folder.put("preloaded", wav('\x80', 60));
    Effects::preload("preloaded");
    Effects::stop(play("first"));
    int second = play("second");
    EXPECT_EQ(Effects::play("first"), 0);
    play("third");
    EXPECT_EQ(Effects::play("second"), second) << "it sounds on";
    Effects::stopAll();
    play("fourth");
    EXPECT_EQ(Effects::play("second"), 0);
    for (auto* kept : { "fourth", "preloaded" })
        EXPECT_GT(Effects::play(kept), 0) << kept;
    Effects::unloadAll();
}

// A sound that is played twice within a frame is heard once, even if real time passes between the two calls.
TEST(Audio, TwiceWithinAFrameIsOnePlay)
{
    TestFolder folder;
    folder.put("leap", wav());
    int first = Effects::play("leap");
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    EXPECT_EQ(Effects::play("leap"), first);
    Effects::stopAll();
}

TEST(Audio, LoudSoundsTogetherAreNotCutOff)
{
    static std::atomic<int> blocks, level; // the number of mixed blocks, and the last sample of the latest one
    TestFolder folder;
    std::vector<int> heard;
    Effects::stopAll();
    Mix_SetPostMix(
        [](void*, Uint8* mixed, int bytes) {
            level = reinterpret_cast<Sint16*>(mixed)[bytes / 2 - 1];
            ++blocks;
        },
        nullptr);
    for (std::string name : { "one", "two", "three" }) {
        folder.put(name, wav('\xC0')); // half of the greatest possible loudness
        Effects::play(name);
        for (int settled = blocks + 4; blocks < settled;)
            std::this_thread::yield();
        heard.push_back(level);
    }
    Mix_SetPostMix(nullptr, nullptr);
    Effects::unloadAll();
    EXPECT_NEAR(heard[0], 16384, 100);
    EXPECT_GT(heard[1], 29000);
    EXPECT_GT(heard[2], heard[1]);
    EXPECT_LT(heard[2], 32767);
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

TEST(Audio, MusicFadesOutBeforeTheNext)
{
    // The latest sample of the mixed output, and the greatest drop between two samples.
    static std::atomic<int> level, steepest;
    level = steepest = 0;
    TestFolder folder;
    folder.put("loud.wav", wav('\xC0'));
    folder.put("calm.wav", wav());
    Mix_SetPostMix(
        [](void*, Uint8* mixed, int bytes) {
            for (int sample : std::span(reinterpret_cast<Sint16*>(mixed), size_t(bytes) / 2)) {
                steepest = std::max(steepest.load(), level - sample);
                level = sample;
            }
        },
        nullptr);
    auto playUntil = [](bool loud) {
        const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (loud ? level < 16000 : level != 0) {
            ASSERT_LT(std::chrono::steady_clock::now(), patience);
            runPosted();
        }
    };
    Music::play("loud.wav", true);
    playUntil(true);
    Music::play("calm.wav", true);
    EXPECT_TRUE(Music::isPlaying());
    playUntil(false);
    EXPECT_LT(steepest, 16384 / 4);

    Music::play("loud.wav", true);
    playUntil(true);
    Music::stop(true);
    EXPECT_FALSE(Music::isPlaying());
    Music::play("loud.wav", true); // the previous music is still fading out
    Music::pause();
    EXPECT_FALSE(Music::isPlaying());
    playUntil(false);
    Music::resume();
    EXPECT_TRUE(Music::isPlaying());
    playUntil(true);
    Music::stop(true);
    Mix_SetPostMix(nullptr, nullptr);
}
