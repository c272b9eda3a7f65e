// Fetches what the device lacks of these files under the wait indicator, whose caption counts them. A sheet brings its
// texture. Where nothing is lacking, `done` is called at once.
#pragma once
#include <string>
#include <vector>

#include "engine/Callback.h"

class CCNode;

void fetchCounted(CCNode* screen, std::vector<std::string> names, const std::string& captionKey, Callback<> done,
                  Callback<> failed);
