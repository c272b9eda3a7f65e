// The rules of plots, the special actions of the war: how often the player can use them, and which plot replaces which.
#pragma once
#include "app/WorldWar.h"
#include "config/CCXMLData.h"

namespace WarFight::Plots {

using enum WorldWar::Plot::Id;
enum Type { Aimed = 1, AtOnce, Lasting };
constexpr int64_t FreeUses = 3;

CCXMLData record(int plotId);
int64_t uses();
int64_t vipUses();
inline int64_t usesLeft() { return FreeUses + vipUses() - uses(); }
// Returns how often the player can use the plot now. His gold, his food and the uses that are left limit the number.
int64_t mostUses(int plotId, bool withGold);
// Some plots exist in several grades. The first function returns a running stronger grade, which makes this plot
// useless. The second returns a running weaker grade, which this plot would replace. 0 for none.
int strongerRunning(int plotId);
int weakerRunning(int plotId);
bool areOfOneFamily(int plotId, int otherId);
// True if the plot "harvest", a special action of the war, now doubles the yield of the player's base in this city.
bool isHarvested(uint32_t cityId);

}  // namespace WarFight::Plots
