#pragma once

#include <set>
#include <string>

// Music and sound effects by their bare names: "anniu" is the file sound/effect_android/anniu.ogg. An empty name
// does nothing. Switched off means silent, not stopped: the right track plays when music is switched on again.
class AudioManager {
public: // nothing in the game uses UnloadEffect
    static AudioManager* Instance();

    void LoadMusic(const std::string& name);
    void PlayMusic(const std::string& name, bool loop); // a track that is already playing goes on
    void StopMusic(bool releaseData);
    void ResumeMusic();

    void LoadEffect(const std::string& name);
    void UnloadEffect(const std::string& name);
    void UnloadAllEffect(); // all that LoadEffect loaded
    int PlayEffect(const std::string& name); // the sound's id, 0 when it doesn't play
    void StopAllEffect();

    void SetMusicVolume(float volume); // 0 to 1
    void SetEffectvolume(float volume);
    void MusicOn() { SetMusicVolume(1); }
    void MusicOff() { SetMusicVolume(0); }
    void EffectOn() { SetEffectvolume(1); }
    void EffectOff() { SetEffectvolume(0); }
    // The player's switches, stored as "isBgMusicOn" and "isEffectMusicOn", both on at first.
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
    std::set<std::string> m_effects; // loaded ones, by path
};
