#pragma once

#include <set>
#include <string>

// Plays music and sound effects by name: "anniu" stands for the file sound/effect_android/anniu.ogg. Calls with an
// empty name do nothing. Music that is switched off plays on silently, so that the right track is heard when it's
// switched on again.
class AudioManager {
public:
    static AudioManager* Instance();

    void LoadMusic(const std::string& name);
    void PlayMusic(const std::string& name, bool loop); // doesn't restart a track that is already playing
    void StopMusic(bool releaseData);
    void ResumeMusic();

    void LoadEffect(const std::string& name);
    void UnloadEffect(const std::string& name);
    void UnloadAllEffect(); // unloads the effects that `LoadEffect` has loaded
    int PlayEffect(const std::string& name); // returns the sound's id, or 0 if it can't play
    void StopAllEffect();

    void SetMusicVolume(float volume); // 0 to 1
    void SetEffectvolume(float volume);
    void MusicOn() { SetMusicVolume(1); }
    void MusicOff() { SetMusicVolume(0); }
    void EffectOn() { SetEffectvolume(1); }
    void EffectOff() { SetEffectvolume(0); }
    // The player's switches for music and effects, which are on at first. They're stored as "isBgMusicOn" and
    // "isEffectMusicOn".
    void readMusicEffectConfig();
    static bool isCanPlayBgMusic();
    static bool isCanPlayEffects();
    void switchMusic(bool on);
    void switchEffects(bool on);

    void enterBackground(); // pauses the music
    void enterForeground();

private:
    AudioManager() = default;

    std::string m_music; // the path of the current piece
    std::set<std::string> m_effects; // paths of the loaded effects
};
