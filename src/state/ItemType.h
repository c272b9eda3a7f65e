// The kinds of items, with the numbers of "type" in Items.xml.
#pragma once

namespace ItemType {

enum {
    Weapon = 1,
    Armour = 2,
    Boots = 3,
    Horse = 4,
    Cloak = 5,
    Seal = 6,
    Book = 7,
    Drum = 8,  // the first of the three utensils, which the player wears himself
    Horn = 9,
    Banner = 10,
    Chest = 101,
    Material = 102,
    Voucher = 103,  // a gift box, or an order that demotes a general
};

constexpr bool isEquipment(int type) { return type <= Book; }  // worn by generals
constexpr bool isWarItem(int type) { return type >= Drum && type <= Banner; }

}  // namespace ItemType
