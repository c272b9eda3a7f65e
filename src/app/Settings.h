// Addresses, keys and other settings, from the file that the environment variable GAME_SETTINGS names. Without this
// variable, the game reads assets/settings.ini in its package, so that an app can bring its settings along. If the
// package has none, the game reads content/settings.ini on the machine that has built it.
//
// The first call of `get` reads the file. So call `Files::setPackage` before.
#pragma once
#include <string>

namespace Settings {
// If there is no such setting, returns an empty text and logs an error. Any thread may call this function.
const std::string& get(const std::string& name);
// Replaces all settings by those of another file, or of the default file if the name is empty. Call it before other
// threads read settings.
void load(const std::string& file = "");
}  // namespace Settings
