// Something that the player gets or pays, like silver, an item or a general. Tables and messages describe it by a type
// and a value. For a thing like an item, the value is its id. For an amount like silver, the value is the amount. Texts
// with three numbers, like "3x1x100", are different: see `read`.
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
#define REWARD(number, name, content, category, screens, stock) name = number,
#include "state/RewardTypes.inc"
#undef REWARD
    };
    // Screens that know only some of the types. Letters don't show rewards of other types. The other screens multiply
    // amounts by the level of the main building, but only if they know the type.
    enum Screen { Nowhere = 0, Letters = 1, PointsShop = 2, DailyRecharge = 4, SpendingEvents = 8, Everywhere = 15 };
    enum Content { Amount, Thing };
    struct Kind {  // a row of RewardTypes.inc, which explains the columns
        int type;
        const char* name;
        Content content;
        int category, screens;
    };
    static constexpr Kind kinds[] = {
#define REWARD(number, name, content, category, screens, stock) {number, #name, content, category, screens},
#include "state/RewardTypes.inc"
#undef REWARD
    };
    static constexpr Kind kindOf(int type) {
        for (const Kind& kind : kinds)
            if (kind.type == type) return kind;
        return {};
    }
    static constexpr bool isThing(int type) { return kindOf(type).content == Thing; }
    static constexpr bool isKnown(int type, Screen screen) { return kindOf(type).screens & screen; }
    static constexpr bool isAmount(int type, Screen screen) { return !isThing(type) && isKnown(type, screen); }
    static constexpr bool isMaterial(int type) {
        return type == Material || type == OtherMaterial || type == RareMaterial || type == ShipMaterial;
    }
    static constexpr bool isEtching(int type) { return type >= FirstEtching && type <= LastEtching; }
    static constexpr bool isSoulMaterial(int type) { return type >= FirstSoulMaterial && type <= LastSoulMaterial; }
    static constexpr bool isTavernPoint(int type) { return type >= FirstTavernPoint && type <= LastTavernPoint; }
    // Some messages and tables contain the amounts of these types per level of the main building. Multiply such amounts
    // by `G::mainLevel()`.
    static constexpr bool grows(int type) { return type == Silver || type == Merit || type == Prestige; }

    int type = 0, value = 0;
    std::string icon, name;  // the name is empty if the tables don't contain the thing
    int64_t count = 0;
    // How much love the player wins if he gives this gift to a beauty. Only `getRewardIconPathAndNameAndCount2` sets
    // it, and only for the type `FamousPerson`.
    std::string effect{};

    std::string caption() const { return name + "*" + std::to_string(count); }

    // Returns a reward that names only the type, not a certain thing: (24, 5) is "Materials*5".
    // `getRewardIconPathAndNameAndCount` would take the 5 for the id of a material.
    static Reward ofType(int type, int64_t amount);
    // Reads a table row with "costType" and "value". The count is "num" for a thing, and "value" for an amount. It is
    // multiplied by "multiplyLv", or by the level of the main building if "multiplyLv" is 1.
    static Reward of(const CCXMLData& row);
    // Reads a reward from the server, like "6x1001x2": type, value and count. Returns nothing if the text doesn't have
    // three parts. For an amount like silver, the value 1 means that the count is multiplied by the main building's
    // level. `Never` switches this off. Types without a picture are never multiplied.
    enum Growth { Never, OfAmounts };
    static std::optional<Reward> read(const std::string& text, Growth growth = OfAmounts);
    // Reads rewards that are separated by commas. Skips texts that aren't rewards.
    static std::vector<Reward> readAll(const std::string& text);
};
