// Items of the sample world, with their ids in the table of items.
#pragma once
#include <string>

enum SampleItem : int {
    BronzeSword = 1,
    SteelGlaive,
    DragonHalberd,
    LeatherCoat,
    ScaleArmour,
    TigerPlate,
    FeltBoots,
    CloudBoots,
    WarCloak = 11,
    TigerSeal,
    TrainingOrder = 16,
    JadeStone = 18,
    SoulShard = 20,
    LongSpear = 23,
    HeavensBlade,
    WarDrum,
    SignalHorn,
    GoldenBanner,
    Level20Gift = 29
};
// Returns a script in which the server gives the player an item.
inline std::string gives(SampleItem item) { return "giveItem(" + std::to_string(item) + ") "; }
// Returns a script in which the server takes away all items of this kind.
inline std::string takesAll(SampleItem item) {
    return "for _, one in ipairs { unpack(player.items) } do if one.itemId == " + std::to_string(item) +
           " then takeItem(one.uniqueId) end end ";
}
