// What a deployment decides: addresses, keys, fixed accounts. The values stand in content/settings.ini, or in the file
// that the environment variable GAME_SETTINGS names.
#pragma once
#include <string>

namespace Settings {
// An empty text and a line in the log where the name is missing. Any thread may ask.
const std::string& get(const std::string& name);
// Reads another file in place of all that was known, before other threads ask. Without a name it is the usual one
// again.
void load(const std::string& file = "");
}  // namespace Settings
