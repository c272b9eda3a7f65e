#pragma once
#include <string>

namespace GlobelValue {

inline std::string gameServerCorpsBattleAddress;

}  // namespace GlobelValue
