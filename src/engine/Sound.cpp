/*
 * Plays effects and one piece of music through SDL_mixer. Until `open` succeeds, and again after
 * `close`, `openFile` returns null, so nothing is loaded or played, but the volumes are still
 * stored. Effects stay loaded under their names until `unloadEffect` or `close`, while each
 * `playMusic` opens its file anew.
 */
#include "engine/Sound.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <algorithm>
#include <array>
#include <unordered_map>
#include <utility>

#include "engine/Files.h"
#include "engine/Log.h"

static bool isOpen = false;
static float effectVolume = 0.5f, musicVolume = 0.5f;
static std::unordered_map<std::string, Mix_Chunk*> effects;
// Ids start at 1, so 0 marks a channel that was never used. When a channel is used again, its old
// id is overwritten and can no longer stop the new effect.
static std::array<int, 32> channels;  // for each channel, the id that `playEffect` returned last
static int lastId = 0;
static Mix_Music* piece = nullptr;
static std::string playing;

bool Sound::open() {
    if (isOpen) return true;
    isOpen = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0;
    if (!isOpen) logLine("no sound: %s", SDL_GetError());
    // The channel numbers must fit the array, because `playEffect` uses them as an index.
    if (isOpen) Mix_AllocateChannels(int(channels.size()));
    return isOpen;
}

void Sound::close() {
    if (!isOpen) return;
    // Must run while `isOpen` is still true, or the piece would not be freed. Playback ends before
    // the chunks are freed, and the device is closed last.
    stopMusic(true);
    Mix_HaltChannel(-1);
    for (auto& [name, chunk] : effects) Mix_FreeChunk(chunk);
    effects.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    isOpen = false;
}

// Opens a file, or returns null. Refuses a WAV file with 0 channels, because the library would crash when it plays one
// as music.
static SDL_RWops* openFile(const std::string& name) {
    const std::string path = Files::fullPath(name);
    SDL_RWops* file = isOpen && !path.empty() ? SDL_RWFromFile(path.c_str(), "rb") : nullptr;
    char head[24] = {};
    // Bytes 22 and 23 of a WAV file hold the number of channels. Files with fewer than 24 bytes
    // are refused too.
    if (!file || SDL_RWread(file, head, 1, sizeof head) < sizeof head ||
        (std::string_view(head, 4) == "RIFF" && !head[22] && !head[23])) {
        if (file) SDL_RWclose(file);
        return nullptr;
    }
    // The loader needs the header that was just read.
    SDL_RWseek(file, 0, RW_SEEK_SET);
    return file;
}

static Mix_Chunk* effect(const std::string& name) {
    const auto known = effects.find(name);
    if (known != effects.end()) return known->second;
    SDL_RWops* file = openFile(name);
    // The 1 makes the library close the file, even if loading fails. Failures aren't stored, so
    // the next call tries again.
    Mix_Chunk* chunk = file ? Mix_LoadWAV_RW(file, 1) : nullptr;
    if (!chunk) {
        if (isOpen) logLine("sound %s is missing or damaged", name.c_str());
        return nullptr;
    }
    return effects[name] = chunk;
}

void Sound::preloadEffect(const std::string& file) { effect(file); }
void Sound::unloadEffect(const std::string& file) {
    const auto known = effects.find(file);
    if (known == effects.end()) return;
    Mix_FreeChunk(known->second);  // also stops the effect
    effects.erase(known);
}
int Sound::playEffect(const std::string& file) {
    Mix_Chunk* chunk = effect(file);
    if (!chunk) return -1;
    // A changed volume reaches an effect when its file is played again: 0.5 gives 64 of 128.
    Mix_VolumeChunk(chunk, int(effectVolume * MIX_MAX_VOLUME));
    const int channel = Mix_PlayChannel(-1, chunk, 0);
    return channel < 0 ? -1 : channels[size_t(channel)] = ++lastId;
}
void Sound::stopEffect(int id) {
    const auto channel = std::ranges::find(channels, id);
    // Excludes the -1 of a failed `playEffect`, and 0, which unused channels hold.
    if (isOpen && id > 0 && channel != channels.end()) Mix_HaltChannel(int(channel - channels.begin()));
}
void Sound::setEffectVolume(float volume) { effectVolume = volume; }

void Sound::playMusic(const std::string& name) {
    stopMusic(true);
    SDL_RWops* file = openFile(name);
    piece = file ? Mix_LoadMUS_RW(file, 1) : nullptr;
    // Without a sound device the name is still stored below, so `music` reports the piece as if it
    // were playing. With one, a damaged file leaves the name empty.
    if (isOpen && !piece) return logLine("music %s is missing or damaged", name.c_str());
    playing = name;
    if (piece) Mix_PlayMusic(piece, -1);
    setMusicVolume(musicVolume);
}
void Sound::stopMusic(bool release) {
    playing.clear();
    if (!isOpen) return;
    Mix_HaltMusic();
    // Without `release` the piece stays loaded until the next `playMusic` or `close` frees it. The
    // pointer becomes null, so it can't be freed twice.
    if (release && piece) Mix_FreeMusic(std::exchange(piece, nullptr));
}
void Sound::pauseMusic() {
    if (isOpen) Mix_PauseMusic();
}
void Sound::resumeMusic() {
    if (isOpen) Mix_ResumeMusic();
}
void Sound::setMusicVolume(float volume) {
    musicVolume = volume;
    if (isOpen) Mix_VolumeMusic(int(volume * MIX_MAX_VOLUME));
}
const std::string& Sound::music() { return playing; }
