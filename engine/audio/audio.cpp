#include "engine/audio/audio.h"

#include "engine/action/scheduler.h"
#include "engine/app/main_queue.h"
#include "engine/base/log.h"
#include "engine/file/files.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <future>
#include <map>
#include <memory>
#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>
#include <span>
#include <utility>

namespace engine {

namespace {

constexpr int kEffectsAtOnce = 32;
constexpr int kFadeMilliseconds = 150; // music that stops without a fade makes a click
// In seconds. Longer effects aren't loaded: effects are decoded completely, and a small file can hold hours of silence.
constexpr double kLongestEffect = 100;

struct FreeMusic {
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};
struct FreeEffect {
    void operator()(Mix_Chunk* effect) const { Mix_FreeChunk(effect); }
};

// How many bytes of decoded effects are kept although they weren't preloaded. Without this, the sound of a tap would be
// decoded again for each tap.
constexpr size_t kPlayedEffects = 8 << 20;

// Returns the longest time that an Ogg file can last, in seconds. Each packet is counted with the most samples that it
// can hold, since the length that the file states could be wrong.
double longestOgg(std::string_view file)
{
    // Byte offsets in each page of the file. A page contains a header, the sizes of all packets, and then the packets.
    constexpr size_t kFlags = 5, kCount = 26, kSizes = 27;
    constexpr size_t kKind = 28, kRate = 40, kBlocks = 56; // offsets that apply only to the first page
    constexpr int kBeginning = 2;
    auto byte = [file](size_t at) { return at < file.size() ? uint8_t(file[at]) : 0; };
    const double rate = byte(kRate) | byte(kRate + 1) << 8 | byte(kRate + 2) << 16;
    const int samples = (1 << (byte(kBlocks) >> 4)) / 2;
    double packets = 0;
    if (!file.substr(std::min(kKind, file.size())).starts_with("\1vorbis"))
        return HUGE_VAL;
    for (size_t page = 0, next; page < file.size(); page = next) {
        const bool isAnother = page > 0 && byte(page + kFlags) & kBeginning;
        if (!file.substr(page).starts_with("OggS") || isAnother)
            return HUGE_VAL;
        next = page + kSizes + byte(page + kCount);
        for (size_t size = page + kSizes, end = next; size < end; ++size) {
            next += byte(size);
            packets += byte(size) < 255; // a size of 255 means that the packet continues
        }
    }
    return packets * samples / std::max(rate, 1.);
}

double longestPlay(const std::string& path)
{
    const auto file = Files::readFile(path).value_or("");
    if (file.starts_with("OggS"))
        return longestOgg(file);
    // Detects the format from the file's content, as Mix_LoadWAV does. Mix_LoadMUS would go by the name first.
    const std::unique_ptr<Mix_Music, FreeMusic> stream(Mix_LoadMUS_RW(SDL_RWFromFile(path.c_str(), "rb"), true));
    return stream ? Mix_MusicDuration(stream.get()) : 0;
}

Mix_Chunk* loadEffect(const char* file)
{
    if (longestPlay(file) <= kLongestEffect)
        return Mix_LoadWAV(file);
    Mix_SetError("it's too long");
    return nullptr;
}

// Many sounds at once can be louder than the device can play. So sounds are mixed at half volume, and the result is
// doubled again. Peaks that are still too loud are rounded off, because cutting them off would distort the sound.
constexpr float kRoom = 2;

int toMixer(float volume)
{
    return int(volume * MIX_MAX_VOLUME / kRoom + 0.5f);
}

void roundPeaks(int, void* mixed, int bytes, void*)
{
    constexpr float kStraight = 0.7f, kBend = 1 - kStraight;
    for (auto& sample : std::span(static_cast<Sint16*>(mixed), size_t(bytes) / sizeof(Sint16))) {
        float loud = std::abs(float(sample)) * kRoom / 32768;
        if (loud > kStraight)
            loud = kStraight + kBend * std::tanh((loud - kStraight) / kBend);
        sample = Sint16(std::copysign(loud * 32767, float(sample)));
    }
}

// The effect that was last started on a channel. It may have ended already.
struct Play {
    int id = 0;
    int frame = -1;
};

struct Effect {
    std::unique_ptr<Mix_Chunk, FreeEffect> sound;
    bool isPreloaded = false; // stays loaded until `unload`
    int lastPlay = 0; // the id that `play` last returned for this effect
};

struct Track {
    std::string path;
    bool loop = false, paused = false;
    double position = 0; // seconds
};

// The mixer with everything that it has loaded.
struct Mixer {
    bool open = false, away = false;
    // Another thread closes the device, because closing waits until the remaining sound has been played.
    std::future<void> closing;
    // The requested music. It may still have to wait until the old piece has faded out, or until the game returns to
    // the foreground. An empty path means silence.
    Track track;
    bool fading = false;
    std::string musicPath;
    std::unique_ptr<Mix_Music, FreeMusic> music, oldMusic; // the old one only while it fades out
    std::map<std::string, Effect> effects;
    std::array<Play, kEffectsAtOnce> plays; // indexed by channel
    int lastId = 0;
    float musicVolume = 1, effectVolume = 1;

    Mixer() { openDevice(); }

    void openDevice()
    {
        if (closing.valid())
            closing.get();
        open = Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0;
        if (!open)
            return log("Can't open the sound device: %s", SDL_GetError());
        Mix_AllocateChannels(kEffectsAtOnce);
        Mix_RegisterEffect(MIX_CHANNEL_POST, roundPeaks, nullptr, nullptr);
        Mix_VolumeMusic(toMixer(musicVolume));
    }

    // Also frees all loaded sounds, since the next device may have another sample rate.
    void closeDevice()
    {
        endMusic();
        music.reset();
        effects.clear();
        open = false;
        closing = std::async(std::launch::async, Mix_CloseAudio);
    }

    bool hasMusic() const { return open && (fading ? !track.path.empty() : Mix_PlayingMusic()); }

    // Fades out the current piece, then starts the one that was loaded into `music`. If `next` has no path, silence
    // follows.
    void change(const Track& next)
    {
        track = next;
        if (fading)
            return;
        fading = Mix_PlayingMusic() && !Mix_PausedMusic() && Mix_FadeOutMusic(kFadeMilliseconds);
        fading ? awaitSilence() : beginMusic();
    }
    void awaitSilence()
    {
        runOnMain([this] {
            if (fading)
                Mix_PlayingMusic() ? awaitSilence() : beginMusic();
        });
    }
    void beginMusic()
    {
        endMusic();
        if (track.path.empty())
            return;
        Mix_FadeInMusicPos(music.get(), track.loop ? -1 : 1, 0, track.position);
        if (track.paused)
            Mix_PauseMusic();
    }
    void endMusic()
    {
        // Also ends a fade at once. Without this, Mix_FreeMusic would wait until the fade has ended.
        Mix_HaltMusic();
        fading = false;
        oldMusic.reset();
    }
    // Frees the loaded piece. If it's still playing, it's freed when it has faded out.
    void dropMusic()
    {
        if (Mix_PlayingMusic() && !oldMusic)
            oldMusic = std::move(music);
        music.reset();
    }

    // Returns whether there's a device and a path. Reports a missing file as a flaw, even without a device.
    bool canPlay(const std::string& path) const
    {
        if (!open && !path.empty() && !Files::exists(path))
            flaw("Can't play %s: it's missing", path);
        return open && !path.empty();
    }

    template <class Loaded>
    static Loaded* load(const std::string& path, Loaded* (*read)(const char* file))
    {
        Loaded* loaded = nullptr;
        if (!Files::load(path, [&](auto& file) { return (loaded = read(file.c_str())); }))
            flaw("Can't play %s: %s", path, Files::exists(path) ? Mix_GetError() : "it's missing");
        return loaded;
    }

    // Returns false for a missing or broken file, and lets the old music continue.
    bool loadMusic(const std::string& path)
    {
        if (!canPlay(path))
            return false;
        if (music && musicPath == path)
            return true;
        auto* loaded = load<Mix_Music>(path, [](auto* file) { return Mix_LoadMUS(file); });
        if (!loaded)
            return false;
        dropMusic();
        music.reset(loaded);
        musicPath = path;
        return true;
    }

    // Returns null for a missing or broken file.
    Effect* findEffect(const std::string& path)
    {
        if (!canPlay(path))
            return nullptr;
        if (auto known = effects.find(path); known != effects.end())
            return &known->second;
        auto* loaded = load<Mix_Chunk>(path, loadEffect);
        if (!loaded)
            return nullptr;
        auto& effect = effects[path];
        effect.sound.reset(loaded);
        return &effect;
    }

    bool isSounding(const Effect& effect) const
    {
        for (int i = 0; i < kEffectsAtOnce; ++i)
            if (Mix_GetChunk(i) == effect.sound.get() && Mix_Playing(i))
                return true;
        return false;
    }

    // Frees effects that weren't preloaded, except for the most recently played ones.
    void dropOldEffects()
    {
        std::vector<decltype(effects)::iterator> played;
        for (auto effect = effects.begin(); effect != effects.end(); ++effect)
            if (!effect->second.isPreloaded)
                played.push_back(effect);
        std::ranges::sort(played, std::greater(), [](auto effect) { return effect->second.lastPlay; });
        size_t bytes = 0;
        for (auto effect : played)
            if ((bytes += effect->second.sound->alen) > kPlayedEffects && !isSounding(effect->second))
                effects.erase(effect);
    }
};

Mixer& mixer()
{
    static auto* sound = new Mixer; // never destroyed: the device closes when the process ends
    return *sound;
}

}

void Sound::enterBackground()
{
    auto& sound = mixer();
    if (sound.open) {
        if (!sound.hasMusic())
            sound.track = {};
        else if (!sound.fading)
            sound.track.position = Mix_GetMusicPosition(sound.music.get());
        sound.closeDevice();
    }
    sound.away = true;
}

void Sound::enterForeground()
{
    auto& sound = mixer();
    if (!std::exchange(sound.away, false))
        return;
    sound.openDevice();
    if (sound.open && sound.loadMusic(sound.track.path))
        sound.beginMusic();
}

void Music::preload(const std::string& path)
{
    if (mixer().open && !mixer().hasMusic()) // not while music plays, since loading a piece would end it
        mixer().loadMusic(path);
}

void Music::play(const std::string& path, bool loop)
{
    if (mixer().away)
        mixer().track = { path, loop };
    else if (mixer().loadMusic(path))
        mixer().change({ path, loop });
}

void Music::stop(bool release)
{
    if (!mixer().open) {
        mixer().track = {};
        return;
    }
    mixer().change({});
    if (release)
        mixer().dropMusic();
}

void Music::pause()
{
    mixer().track.paused = true;
    if (mixer().open && !mixer().fading)
        Mix_PauseMusic();
}

void Music::resume()
{
    mixer().track.paused = false;
    if (mixer().open)
        Mix_ResumeMusic();
}

bool Music::isPlaying()
{
    return mixer().hasMusic() && !mixer().track.paused;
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
    if (auto* effect = mixer().findEffect(path))
        effect->isPreloaded = true;
}

void Effects::unload(const std::string& path)
{
    mixer().effects.erase(path);
}

void Effects::unloadAll()
{
    mixer().effects.clear();
}

int Effects::play(const std::string& path)
{
    auto* effect = mixer().findEffect(path);
    if (!effect)
        return 0;
    auto* sound = effect->sound.get();
    auto& plays = mixer().plays;
    const int frame = Scheduler::get().frame();
    for (int i = 0; i < kEffectsAtOnce; ++i)
        if (plays[i].frame == frame && Mix_GetChunk(i) == sound && Mix_Playing(i))
            return plays[i].id;
    int channel = Mix_PlayChannel(-1, sound, 0);
    if (channel < 0)
        return 0;
    Mix_Volume(channel, toMixer(mixer().effectVolume));
    plays[channel] = { ++mixer().lastId, frame };
    effect->lastPlay = mixer().lastId;
    mixer().dropOldEffects();
    return mixer().lastId;
}

void Effects::stop(int id)
{
    auto& plays = mixer().plays;
    auto play = id > 0 ? std::ranges::find(plays, id, &Play::id) : plays.end();
    if (play != plays.end())
        Mix_HaltChannel(int(play - plays.begin()));
}

void Effects::stopAll()
{
    if (mixer().open)
        Mix_HaltChannel(-1);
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
