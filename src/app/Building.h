// The buildings by their numbers, which the tables, the messages and `G::buildings` share.
#pragma once

namespace Building {
enum {
    Main,
    Treasury,  // has the main building's level, and so has the granary
    Granary,
    Smeltery = 4,  // has the workshop's level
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
    Vault,  // lets both treasury and granary hold more
    TradingHouse,
    Shipyard = 25,
    SeaAcademy,
    Port,
    Forge = 29
};
}  // namespace Building
