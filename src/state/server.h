#pragma once
#include <string>

namespace GlobelValue {

// Host from which the game downloads the reports of the team battle between servers.
inline std::string gameServerCorpsBattleAddress;

}  // namespace GlobelValue
