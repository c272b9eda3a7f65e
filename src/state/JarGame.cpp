/*
 * Calculates what hits on the jars cost, and keeps the counts and records of the player's hits.
 * `countHit` uses up the free hits first, and each paid hit can raise the next list price, so ask
 * for a price before counting the hit.
 */
#include "state/JarGame.h"

#include <algorithm>

#include "config/lookups/city.h"
#include "net/messages/character.h"
#include "net/messages/login.h"
#include "state/GlobelValue.h"
#include "state/mini_games.h"
#include "state/presentation.h"

namespace JarGame {

std::vector<CCXMLData> prizes(uint32_t type) {
    return type == Usual ? CCDataTools::getPlayJarJugs() : CCDataTools::getPlayJarJugsByType(1);
}

static int64_t discounted(int64_t price) { return G::s_getDiscountedValue(Discount::Jar, price); }
// A percentage outside 1 to 99 leaves the price as it is.
static int64_t reduced(int64_t price) {
    const uint32_t percent = G::jarInfo.pricePercent;
    return percent >= 1 && percent <= 99 ? price * percent / 100 : price;
}
static int64_t listPrice(int64_t hitsBefore) {
    // The first paid hit costs 10, the ninth and all later ones 50.
    return std::min<int64_t>(10 + 5 * (G::jarInfo.paidHits + hitsBefore), 50);
}

int64_t hitPrice() { return reduced(discounted(listPrice(0))); }
int64_t bombPrice(int unbroken) {
    int64_t sum = 0;
    // Free hits shorten the sum. With 4 unbroken jars, 1 free hit and no paid hits yet, it is 10 +
    // 15 + 20 = 45, of which 85 percent, cut to 38, is then reduced further.
    for (int hit = 0; hit < unbroken - std::max(G::jarInfo.freeHits, 0); ++hit) sum += listPrice(hit);
    // Keep this order, although `hitPrice` applies the discount first. Both steps round down, so the order matters.
    return discounted(reduced(int64_t(float(std::min<int64_t>(sum, 800)) * 0.85f)));
}

void countHit() {
    auto& info = G::jarInfo;
    if (info.freeHits > 0)
        --info.freeHits;
    else
        ++info.paidHits;
}
void recordWin(uint32_t type, size_t prize) {
    const std::vector<CCXMLData> all = prizes(type);
    if (prize >= all.size()) return;
    append(G::myJarRecords, {G::accinfo.roleName.str(), uint32_t(all[prize].number("costType")),
                             uint32_t(Reward::of(all[prize]).count)});
}
void append(std::list<Protocol::PlayJarRecord>& records, const Protocol::PlayJarRecord& record) {
    // Drops the oldest record, so that the new one fits within the limit.
    if (records.size() >= MostRecords) records.pop_front();
    records.push_back(record);
}

}  // namespace JarGame
