// Downloads the files in `names` that are missing on the device. Meanwhile, the wait indicator shows how many have
// arrived. The texture of a sprite sheet is downloaded with it. If no file is missing, `done` runs immediately.
#pragma once
#include <string>
#include <vector>

#include "engine/Callback.h"

class CCNode;

void fetchCounted(CCNode* screen, std::vector<std::string> names, const std::string& captionKey, Callback<> done,
                  Callback<> failed);
