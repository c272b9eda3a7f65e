// Music and effects. File names are relative, as in Files.h. Without a sound device nothing is played.
#pragma once
#include <string>

namespace Sound {
bool open();
void close();

void preloadEffect(const std::string& file);
void unloadEffect(const std::string& file);
// Plays an effect once. Loads the file first if needed. Returns a new id for `stopEffect`, or -1 if the effect can't be
// played.
int playEffect(const std::string& file);
void stopEffect(int id);
void setEffectVolume(float volume);  // 0 to 1

void playMusic(const std::string& file);  // in a loop; ends the piece that was playing
void stopMusic(bool release = false);
void pauseMusic();
void resumeMusic();
void setMusicVolume(float volume);
// The file of the current piece, or an empty text.
const std::string& music();
}  // namespace Sound
