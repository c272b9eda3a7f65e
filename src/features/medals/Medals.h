// Functions that the screens for medals share.
#pragma once
#include <string>
#include <vector>

#include "config/CCXMLData.h"

namespace Protocol {
struct MedalInfo;
}

// Keeps the pictures of the medals loaded while an object of this class exists.
class MedalSheets {
public:
    MedalSheets();
    ~MedalSheets();
    MedalSheets(const MedalSheets&) = delete;

private:
    static inline int s_users = 0;
};

namespace Medals {
const Protocol::MedalInfo* find(int medalId);  // null if `G::medalList` doesn't contain the medal
bool isOwned(int medalId);
int slotOf(int medalId);   // 1 to 7, 0 if the medal is not worn
int levelOf(int medalId);  // -1 if `find` returns null
std::string frameOf(const CCXMLData& medal);
// The price in gold. For some medals it falls as the player fulfils their condition.
int priceOf(const CCXMLData& medal);

struct Effect {
    std::string name, value;
};
Effect effectText(int type, double value);
// The current effects of a medal: one, or two if it has a level.
std::vector<Effect> getMedalEffect(int medalId);
// Returns an entry of a list like "10|20|30". Level 1 is the first entry. The last entry also applies to all higher
// levels.
double valueAt(const std::string& list, int level);
double sumOfFirst(const std::string& list, int count);
}  // namespace Medals
