/*
 * Turns short names into file paths and passes them to the engine's music and effect players. It
 * keeps only the current track's path and the set of loaded effects, while the player's switches
 * are stored in the settings. Changing a switch saves it and then sets the volume to 1 or 0, so
 * the methods that start sounds needn't check the switches. A return to the foreground applies
 * them again, and resumes the music only if it's switched on.
 */
#include "Base/AudioManager.h"

#include "engine/audio/audio.h"
#include "engine/file/files.h"

using namespace engine;

namespace {
constexpr const char* kMusicSwitch = "isBgMusicOn";
constexpr const char* kEffectSwitch = "isEffectMusicOn";

std::string musicPath(const std::string& name)
{
    return "sound/music_android/" + name + ".ogg";
}

std::string effectPath(const std::string& name)
{
    return "sound/effect_android/" + name + ".ogg";
}
}

AudioManager* AudioManager::Instance()
{
    static AudioManager manager;
    return &manager;
}

void AudioManager::LoadMusic(const std::string& name)
{
    if (!name.empty())
        Music::preload(musicPath(name));
}

void AudioManager::PlayMusic(const std::string& name, bool loop)
{
    // A track that is already current is left alone even if `loop` differs. To change that, call
    // `StopMusic` first.
    if (name.empty() || musicPath(name) == m_music)
        return;
    m_music = musicPath(name);
    Music::play(m_music, loop);
}

void AudioManager::StopMusic(bool releaseData)
{
    Music::stop(releaseData);
    // Without this, `PlayMusic` would take the stopped track for the current one and refuse to
    // start it again.
    m_music.clear();
}

void AudioManager::ResumeMusic()
{
    Music::resume();
}

void AudioManager::LoadEffect(const std::string& name)
{
    if (name.empty())
        return;
    Effects::preload(effectPath(name));
    m_effects.insert(effectPath(name));
}

void AudioManager::UnloadEffect(const std::string& name)
{
    if (name.empty())
        return;
    Effects::unload(effectPath(name));
    m_effects.erase(effectPath(name));
}

void AudioManager::UnloadAllEffect()
{
    for (auto& path : m_effects)
        Effects::unload(path);
    m_effects.clear();
}

int AudioManager::PlayEffect(const std::string& name)
{
    return name.empty() ? 0 : Effects::play(effectPath(name));
}

void AudioManager::StopAllEffect()
{
    Effects::stopAll();
}

void AudioManager::SetMusicVolume(float volume)
{
    Music::setVolume(volume);
}

void AudioManager::SetEffectvolume(float volume)
{
    Effects::setVolume(volume);
}

// Replaces any volume set before: music at 0.4 goes to 1 if its switch is on, or to 0 if it's off.
// This also happens on each return to the foreground.
void AudioManager::readMusicEffectConfig()
{
    isCanPlayBgMusic() ? MusicOn() : MusicOff();
    isCanPlayEffects() ? EffectOn() : EffectOff();
}

bool AudioManager::isCanPlayBgMusic()
{
    return Settings::getBool(kMusicSwitch, true);
}

bool AudioManager::isCanPlayEffects()
{
    return Settings::getBool(kEffectSwitch, true);
}

void AudioManager::switchMusic(bool on)
{
    Settings::setBool(kMusicSwitch, on);
    Settings::flush();
    readMusicEffectConfig();
    if (on)
        ResumeMusic(); // needed if the app was in the background while the music was off
}

void AudioManager::switchEffects(bool on)
{
    Settings::setBool(kEffectSwitch, on);
    Settings::flush();
    readMusicEffectConfig();
}

void AudioManager::enterBackground()
{
    Music::pause();
}

void AudioManager::enterForeground()
{
    readMusicEffectConfig();
    if (isCanPlayBgMusic())
        ResumeMusic();
}
