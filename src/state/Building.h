// The numbers of the buildings. Tables, messages and the index of `G::buildings` use them.
#pragma once

namespace Building {
enum {
    Main,
    Treasury,  // always has the main building's level, like the granary
    Granary,
    Smeltery = 4,  // gets the workshop's level at each login, and whenever the workshop rises
    DrillGround = 6,
    Barracks,
    Academy,
    Storehouse,
    Market,
    Inn,
    EastGate = 13,
    SouthGate,
    WestGate,
    NorthGate,
    Farm,
    Workshop,
    Tower,
    HuntingGround,
    NavalSchool,
    Vault,  // lets the treasury and the granary store more
    TradingHouse,
    Shipyard = 25,
    SeaAcademy,
    Port,
    Forge = 29
};
}  // namespace Building
