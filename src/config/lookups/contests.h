// What ranks and points bring in the arena.
#pragma once
#include <vector>

#include "config/CCXMLData.h"

namespace CCDataTools {
std::vector<CCXMLData> getAllArenaShopItem();
int getArenaRewardRank(int rank);
}  // namespace CCDataTools
