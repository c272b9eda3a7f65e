// Addresses, keys and other settings, from content/settings.ini or the file that the environment variable GAME_SETTINGS
// names.
#pragma once
#include <string>

namespace Settings {
// If there is no such setting, returns an empty text and logs an error. Any thread may call this function.
const std::string& get(const std::string& name);
// Replaces all settings by those of another file, or of the default file if the name is empty. Call it before other
// threads read settings.
void load(const std::string& file = "");
}  // namespace Settings
