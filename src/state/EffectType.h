// Attributes that medals, horses and items improve, with the numbers that the tables use for them.
#pragma once

namespace EffectType {

enum {
    Soldiers = 7,
    FirstExtra = 8,  // the three extra attributes of equipment
    LastExtra = 10,
    RateWithoutForce = 18,  // a rate that doesn't raise the fight force, unlike the others
    DuelStrength = 25,
    Leadership = 27,
    Strength = 28,
    Intellect = 29,
    FirstTriple = 43,  // the two effects of sworn generals that count three times in the fight force
    LastTriple = 44,
};

// The `isRate` functions return true for effects that the tables give as fractions and the screens show in percent.
constexpr bool isRateOfMedal(int type) { return type >= 11 && type <= 23 && type != 17; }
constexpr bool isRateOfHorse(int type) { return type >= 11 && type <= 16; }
constexpr bool isTalent(int type) { return type >= Leadership && type <= Intellect; }

}  // namespace EffectType
