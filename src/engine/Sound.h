// Music and effects. Names are relative, as for `Files`; every call is harmless without a sound device.
#pragma once
#include <string>

namespace Sound {
bool open();
void close();

void preloadEffect(const std::string& file);
void unloadEffect(const std::string& file);
int playEffect(const std::string& file);  // once; what was not preloaded is loaded. -1 where it cannot be played
void stopEffect(int id);
void setEffectVolume(float volume);  // 0 to 1

void playMusic(const std::string& file);  // in a loop, in place of what is playing
void stopMusic(bool release = false);
void pauseMusic();
void resumeMusic();
void setMusicVolume(float volume);
// The piece that is playing, or an empty text.
const std::string& music();
}  // namespace Sound
