/*
 * Plans a ship's cargo from goods for sale and the player's workshop products. Each hold takes one
 * kind of goods. Loading and unloading move workshop units between stock and holds, while
 * purchases are only calculated against the player's means and not paid here.
 */
#include "features/sea_trade/Cargo.h"

#include <algorithm>

#include "config/lookups/sea_trade.h"
#include "state/rewards.h"

Cargo::Cargo(int level) : forSale(CCDataTools::getSeaTradeInfo(level)), m_level(level) {}

// Goods already loaded count as spent if they use the same currency: with 1000 silver and 30 units
// at 10, a price of 20 allows 700 / 20 = 35.
int64_t Cargo::affordable(int goods) const {
    const int type = forSale[goods].number("costType"), price = forSale[goods].number("costValue");
    int64_t left = CCDataTools::getCostValueByCostType(type);
    for (const Hold& hold : holds)
        if (hold.goods < Workshop && forSale[hold.goods].number("costType") == type)
            left -= int64_t(hold.units) * forSale[hold.goods].number("costValue");
    return price > 0 ? std::max<int64_t>(0, left / price) : Holds * UnitsPerHold;
}
int Cargo::mostToLoad(int goods) const {
    int space = Holds * UnitsPerHold;
    // A hold with other goods counts as full, since kinds are not mixed.
    for (const Hold& hold : holds) space -= hold.goods == goods ? hold.units : UnitsPerHold;
    if (goods >= Workshop) return std::min(space, products[goods - Workshop].stock);
    const int type = forSale[goods].number("costType");
    return type == Reward::Silver || type == Reward::Food ? int(std::min<int64_t>(space, affordable(goods))) : space;
}
const char* Cargo::increase(int goods) {
    if (goods >= Workshop) return load(goods, 1);
    const int type = forSale[goods].number("costType");
    const char* lack = type == Reward::Silver ? "seatrade.nomoneyleft"
                       : type == Reward::Gold ? "seatrade.nogoldenleft"
                       : type == Reward::Food ? "seatrade.nofoodleft"
                                              : nullptr;
    return lack && affordable(goods) > 0 ? load(goods, 1) : lack;
}
// Units that fit stay loaded even if the rest is refused.
const char* Cargo::load(int goods, int units) {
    const auto fill = [&](Hold& hold, int most) {
        const int taken = std::min(units, most);
        hold.units += taken;
        units -= taken;
        if (goods >= Workshop) products[goods - Workshop].stock -= taken;
    };
    // Started holds are filled first. New ones take the remainder first: 25 units at 10 per hold
    // become 5, 10 and 10.
    for (Hold& hold : holds)
        if (hold.goods == goods) fill(hold, UnitsPerHold - hold.units);
    while (units > 0 && holds.size() < Holds) fill(holds.emplace_back(Hold{goods, 0}), (units - 1) % UnitsPerHold + 1);
    return units > 0 ? "seatrade.outofship" : nullptr;
}
void Cargo::unload(size_t index, int units) {
    if (index >= holds.size()) return;
    Hold& hold = holds[index];
    units = std::min(units, hold.units);
    if (hold.goods >= Workshop) products[hold.goods - Workshop].stock += units;
    // Removing an empty hold shifts the indices after it.
    if ((hold.units -= units) == 0) holds.erase(holds.begin() + index);
}
uint32_t Cargo::idOf(int goods) const {
    static constexpr std::pair<int, int> idsFromLevel[] = {{4, 0},  {5, 20},  {6, 40},   {7, 100},
                                                           {8, 60}, {11, 80}, {12, 120}, {13, 140}};
    if (goods >= Workshop) return goods - Workshop;
    if (goods >= 8) return goods + (m_level >= 140 ? 6 : 4);
    // Counts only unlocked ids: at level 60, goods 3 gives id 8, because 7 needs level 100.
    for (const auto& [id, level] : idsFromLevel)
        if (level <= m_level && goods-- == 0) return id;
    return 14;
}
