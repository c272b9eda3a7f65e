// What the player gets, or pays: silver, an item, a general. The tables and the server tell it by a type and a value,
// which is how much of an amount, and of a thing its number in the table of its like.
//
//     const Reward reward = CCDataTools::getRewardIconPathAndNameAndCount(Reward::Silver, 500);  // Silver*500
//     for (const Reward& reward : Reward::readAll("6x1001x2,3x1x100")) toast(reward.caption());
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

class CCXMLData;

struct Reward {
    enum Type {
        Silver = 1,
        Gold = 2,
        Merit = 3,
        Prestige = 4,
        Item = 6,
        General = 7,  // a thing in the arena alone
        Food = 10,
        Souls = 12,
        TowerOrders = 13,
        Orders = 14,
        PurpleJade = 15,
        OrangeJade = 16,
        Material = 24,  // one table has the materials of all four types
        OtherMaterial = 25,
        RareMaterial = 34,
        ShipMaterial = 42,
        Bun = 26,
        Meat = 27,
        Wine = 28,
        FirstEtching = 29,
        LastEtching = 31,
        FamousPerson = 32,
        ArenaPoints = 33,
        RewardOrders = 36,
        Feats = 37,
        AttributeStone = 50,
        SkillCard = 53,
    };
    static constexpr bool isMaterial(int type) {
        return type == Material || type == OtherMaterial || type == RareMaterial || type == ShipMaterial;
    }
    static constexpr bool isEtching(int type) { return type >= FirstEtching && type <= LastEtching; }
    static constexpr bool isThing(int type) {
        return type == Item || isMaterial(type) || isEtching(type) || type == FamousPerson || type == AttributeStone ||
               type == SkillCard;
    }
    // Does the main building's level multiply it where the server leaves that to the game?
    static constexpr bool grows(int type) { return type == Silver || type == Merit || type == Prestige; }

    int type = 0, value = 0;
    std::string icon, name;  // empty where the tables do not know it
    int64_t count = 0;
    std::string effect{};  // of a famous person, in the arena

    std::string caption() const { return name + "*" + std::to_string(count); }

    // As a row of a table has it, by "costType" and "value". There are "num" of a thing; a "multiplyLv" multiplies,
    // where 1 stands for the main building's level.
    static Reward of(const CCXMLData& row);
    // As the server writes it: type, value and count joined by "x". Nothing unless there are three. A value of 1 makes
    // the count of an amount grow with the main building.
    enum Growth { Never, OfAmounts };  // the second: of the types that `getRewardCanXLvl` names
    static std::optional<Reward> read(const std::string& text, Growth growth = OfAmounts);
    static std::vector<Reward> readAll(const std::string& text);  // joined by commas; those that can be read
};
