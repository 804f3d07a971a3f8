/*
 * Checks when music and effects start, stop and fall silent. AudioManager decides what should be
 * heard and remembers it, the engine's Music, Effects and Sound do the playing, and SDL_mixer is
 * asked directly for what really plays. The frames made by step() matter, because equal effects
 * are merged within one frame.
 */
#include "engine/audio/audio.h"
#include "Base/AudioManager.h"
#include "engine/file/files.h"
#include "tests/support/stage.h"
#include "tests/support/void_audio.h"

#include <SDL2/SDL_mixer.h>
#include <thread>

using namespace engine;

class AudioTest : public StageTest { };

TEST_F(AudioTest, MusicThatPlaysIsNotStartedAgain)
{
    auto* audio = AudioManager::Instance();
    audio->PlayMusic("zhujiemian", true);
    ASSERT_TRUE(Music::isPlaying());
    Music::stop(); // the manager doesn't know of this, so the test sees which calls start the music again
    audio->PlayMusic("zhujiemian", true);
    audio->PlayMusic("", true);
    EXPECT_FALSE(Music::isPlaying());
    // Makes the manager forget the track, so the same name counts as new in the next call.
    audio->StopMusic(false);
    audio->PlayMusic("zhujiemian", true);
    EXPECT_TRUE(Music::isPlaying());

    audio->MusicOff();
    audio->PlayMusic("dlbeijing", true);
    EXPECT_TRUE(Music::isPlaying()) << "silent, but the right track when it's switched on";
    audio->StopMusic(true);

    // Ids of playing effects are above 0, and 0 means that nothing was started.
    EXPECT_GT(audio->PlayEffect("anniu"), 0);
    EXPECT_EQ(audio->PlayEffect(""), 0);
    audio->StopAllEffect();
}

TEST_F(AudioTest, AnEffectStartedTwiceInAFramePlaysOnce)
{
    auto* audio = AudioManager::Instance();
    auto leap = [=] { return audio->PlayEffect("vermoskayudi"); }; // a long sound
    // Together with the step, this keeps sounds and merges of earlier tests out of the counts
    // below.
    audio->StopAllEffect();
    step();
    int first = leap();
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(leap(), first);
    EXPECT_EQ(Mix_Playing(-1), 1);
    step();
    int second = leap();
    EXPECT_NE(second, first);
    EXPECT_EQ(Mix_Playing(-1), 2);
    // Still the same frame, so a merge by name alone would return the id of a sound that is
    // already silent.
    Effects::stop(second);
    EXPECT_NE(leap(), second) << "it was stopped, so it's to be heard again";
    EXPECT_EQ(Mix_Playing(-1), 2);
    audio->StopAllEffect();
}

TEST_F(AudioTest, ComesBackAsThePlayerSwitchedIt)
{
    auto* audio = AudioManager::Instance();
    for (bool on : { false, true }) {
        // Written past the manager, so enterForeground has to read the setting anew. It concerns
        // the music only, and the effects keep their volume.
        Settings::setBool("isBgMusicOn", on);
        audio->enterForeground();
        EXPECT_EQ(Music::getVolume(), on ? 1 : 0);
        EXPECT_EQ(Effects::getVolume(), 1);
    }
}

TEST_F(AudioTest, SleepsInTheBackgroundAndGoesOnWhereItWas)
{
    auto* audio = AudioManager::Instance();
    auto position = [] { return Mix_GetMusicPosition(nullptr); }; // the position of the current music
    // The manager goes to sleep before the device does. The device closes a little later and not
    // within the call, hence the loop.
    auto leave = [&] {
        audio->enterBackground();
        Sound::enterBackground();
        EXPECT_EQ(audio->PlayEffect("anniu"), 0);
        while (Mix_QuerySpec(nullptr, nullptr, nullptr) != 0) // waits until the device is closed
            std::this_thread::yield();
    };
    // The reverse order: the device has to be open before the manager can continue the music.
    auto comeBack = [&] {
        Sound::enterForeground();
        audio->enterForeground();
    };
    Settings::setBool("isBgMusicOn", true);
    audio->StopMusic(true);
    while (Mix_PlayingMusic()) // waits until the music has faded out
        step();
    audio->PlayMusic("zhujiemian", true);
    // Some time has to pass first, as otherwise music that starts again from 0 would look like
    // music that goes on.
    while (position() < 0.1)
        step();
    const auto heard = position();
    leave();
    comeBack();
    EXPECT_TRUE(Music::isPlaying());
    EXPECT_GE(position(), heard);
    EXPECT_GT(audio->PlayEffect("anniu"), 0);

    // What is asked for in the background must count after the return: a stop keeps the music off,
    // and a new track starts.
    leave();
    audio->StopMusic(true);
    comeBack();
    EXPECT_FALSE(Music::isPlaying());
    leave();
    audio->PlayMusic("dlbeijing", true);
    comeBack();
    EXPECT_TRUE(Music::isPlaying()) << "as the screen that has opened meanwhile wants it";
}
