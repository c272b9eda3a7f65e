// The rules of plots: how many may be used, what that costs, and which replaces which.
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
// As many uses as can be paid for, within those that are left.
int64_t mostUses(int plotId, bool withGold);
// The grade that runs and makes this one useless, and the one that this one would replace; 0 for none.
int strongerRunning(int plotId);
int weakerRunning(int plotId);
bool areOfOneFamily(int plotId, int otherId);
// Whether the player's base in that city yields twice as much.
bool isHarvested(uint32_t cityId);

}  // namespace WarFight::Plots
