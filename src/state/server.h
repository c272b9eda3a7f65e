#pragma once
#include <string>

namespace GlobelValue {

inline std::string gameServerCorpsBattleAddress;  // host that stores the reports of the team battle across servers

}  // namespace GlobelValue
