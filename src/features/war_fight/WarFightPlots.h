// The rules of plots, the special actions of the war: how often the player can use them, and which plot replaces which.
#pragma once
#include "config/CCXMLData.h"
#include "state/WorldWar.h"

namespace WarFight::Plots {

using enum WorldWar::Plot::Id;
enum Type { Aimed = 1, AtOnce, Lasting };
constexpr int64_t FreeUses = 3;

CCXMLData record(int plotId);
int64_t uses();
int64_t vipUses();
inline int64_t usesLeft() { return FreeUses + vipUses() - uses(); }
// Returns how many uses of the plot the player can pay for now, but not more than he has left today.
int64_t mostUses(int plotId, bool withGold);
// Some plots exist in several grades, each with its own id. The first two functions return a running grade that is
// stronger or weaker than this plot, or 0. The third one is true if both ids belong to grades of the same plot.
int strongerRunning(int plotId);
int weakerRunning(int plotId);
bool areOfOneFamily(int plotId, int otherId);
// True if the plot "harvest" now doubles the yield of the player's base in this city.
bool isHarvested(uint32_t cityId);

}  // namespace WarFight::Plots
