#include "engine/audio/audio.h"

#include "engine/base/log.h"
#include "engine/file/files.h"

#include <algorithm>
#include <array>
#include <map>
#include <memory>
#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

namespace engine {

namespace {

constexpr int kEffectsAtOnce = 32;

struct FreeMusic {
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};
struct FreeEffect {
    void operator()(Mix_Chunk* effect) const { Mix_FreeChunk(effect); }
};

// The mixer with everything that it has loaded.
struct Mixer {
    bool open = false;
    std::string musicPath;
    std::unique_ptr<Mix_Music, FreeMusic> music;
    std::map<std::string, std::unique_ptr<Mix_Chunk, FreeEffect>> effects;
    std::array<int, kEffectsAtOnce> channelIds {}; // which play holds or held the channel
    int lastId = 0;
    float musicVolume = 1, effectVolume = 1;

    Mixer()
    {
        open = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0;
        if (open)
            Mix_AllocateChannels(kEffectsAtOnce);
        else
            log("No sound: %s", SDL_GetError());
    }

    // A missing file is a flaw also where nobody would hear it.
    bool canPlay(const std::string& path) const
    {
        if (!open && !path.empty() && !Files::exists(path))
            flaw("Can't play %s: it's missing", path);
        return open && !path.empty();
    }

    // False for a missing or broken file; the old music goes on then.
    bool loadMusic(const std::string& path)
    {
        if (!canPlay(path))
            return false;
        if (music && musicPath == path)
            return true;
        auto* loaded = Mix_LoadMUS(Files::fullPath(path).c_str());
        if (!loaded) {
            flaw("Can't play %s: %s", path, Mix_GetError());
            return false;
        }
        music.reset(loaded);
        musicPath = path;
        return true;
    }

    // Null for a missing or broken file.
    Mix_Chunk* findEffect(const std::string& path)
    {
        if (!canPlay(path))
            return nullptr;
        if (auto known = effects.find(path); known != effects.end())
            return known->second.get();
        auto* loaded = Mix_LoadWAV(Files::fullPath(path).c_str());
        if (loaded)
            effects[path].reset(loaded);
        else
            flaw("Can't play %s: %s", path, Mix_GetError());
        return loaded;
    }
};

Mixer& mixer()
{
    static auto* sound = new Mixer; // the device closes with the process
    return *sound;
}

int toMixer(float volume)
{
    return int(volume * MIX_MAX_VOLUME + 0.5f);
}

}

void Music::preload(const std::string& path)
{
    if (mixer().open && !Mix_PlayingMusic()) // what plays streams from its file and keeps the one place
        mixer().loadMusic(path);
}

void Music::play(const std::string& path, bool loop)
{
    if (!mixer().loadMusic(path))
        return;
    Mix_PlayMusic(mixer().music.get(), loop ? -1 : 1);
    Mix_VolumeMusic(toMixer(mixer().musicVolume));
}

void Music::stop(bool release)
{
    if (!mixer().open)
        return;
    Mix_HaltMusic();
    if (release)
        mixer().music.reset();
}

void Music::pause()
{
    if (mixer().open)
        Mix_PauseMusic();
}

void Music::resume()
{
    if (mixer().open)
        Mix_ResumeMusic();
}

bool Music::isPlaying()
{
    return mixer().open && Mix_PlayingMusic() && !Mix_PausedMusic();
}

void Music::setVolume(float volume)
{
    mixer().musicVolume = std::clamp(volume, 0.0f, 1.0f);
    if (mixer().open)
        Mix_VolumeMusic(toMixer(mixer().musicVolume));
}

float Music::getVolume()
{
    return mixer().musicVolume;
}

void Effects::preload(const std::string& path)
{
    mixer().findEffect(path);
}

void Effects::unload(const std::string& path)
{
    mixer().effects.erase(path);
}

void Effects::unloadAll()
{
    mixer().effects.clear();
}

int Effects::play(const std::string& path, bool loop)
{
    auto* effect = mixer().findEffect(path);
    int channel = effect ? Mix_PlayChannel(-1, effect, loop ? -1 : 0) : -1;
    if (channel < 0)
        return 0;
    Mix_Volume(channel, toMixer(mixer().effectVolume));
    return mixer().channelIds[channel] = ++mixer().lastId;
}

void Effects::stop(int id)
{
    auto& ids = mixer().channelIds;
    auto channel = id > 0 ? std::ranges::find(ids, id) : ids.end();
    if (channel != ids.end())
        Mix_HaltChannel(int(channel - ids.begin()));
}

void Effects::stopAll()
{
    if (mixer().open)
        Mix_HaltChannel(-1);
}

void Effects::pauseAll()
{
    if (mixer().open)
        Mix_Pause(-1);
}

void Effects::resumeAll()
{
    if (mixer().open)
        Mix_Resume(-1);
}

void Effects::setVolume(float volume)
{
    mixer().effectVolume = std::clamp(volume, 0.0f, 1.0f);
    if (mixer().open)
        Mix_Volume(-1, toMixer(mixer().effectVolume));
}

float Effects::getVolume()
{
    return mixer().effectVolume;
}

}
