// What the screens of the medals share.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace Protocol {
struct MedalInfo;
}

// The pictures of the medals, loaded as long as anybody shows them.
class MedalSheets {
public:
    MedalSheets();
    ~MedalSheets();
    MedalSheets(const MedalSheets&) = delete;

private:
    static inline int s_users = 0;
};

namespace Medals {
const Protocol::MedalInfo* find(int medalId);  // null where the server tells nothing of it
bool isOwned(int medalId);
int slotOf(int medalId);   // 1 to 7, 0 while it is not worn
int levelOf(int medalId);  // -1 for one without a record
std::string frameOf(const CCXMLData& medal);
// In gold. For some it falls the more of their condition is fulfilled.
int priceOf(const CCXMLData& medal);

struct Effect {
    std::string name, value;
};
Effect effectText(int type, double value);
// What a medal gives now: one effect, or two for one that has a level.
std::vector<Effect> getMedalEffect(int medalId);
// An entry of "10|20|30", counted from 1. Where there are fewer, the last one.
double valueAt(const std::string& list, int level);
double sumOfFirst(const std::string& list, int count);
}  // namespace Medals
