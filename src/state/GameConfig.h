// Settings for the automatic talks in the tavern, the automatic search in the harem, and the automatic patrols. The
// server stores them as a JSON text.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Json {
class Value;
}

struct ConfidantNode {
    bool hasConfig = false;
    int32_t isConfidant = 0, isNpc = 0, count = 0;
    std::vector<int32_t> cList, nList;
    Json::Value getConfigJsonValue() const;
};

namespace Protocol {
struct AutoTavernConfig {
    int32_t isDrink = 0, isGeneral = 0, isNpc = 0, count = 0;
    std::vector<int32_t> gList, nNpc;
    Json::Value classToJsonValue() const;
};
}  // namespace Protocol

namespace GlobelValue {
std::string getGameConfigStr();
void sendGameConfig();
}  // namespace GlobelValue
