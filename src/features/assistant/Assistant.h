// The settings of the assistant's chores, and their limits.
#pragma once
#include <array>
#include <cstdint>

#include "config/CCXMLData.h"

namespace Protocol {
struct CropsTechnology;
}

namespace Assistant {

// The saved settings use these numbers.
enum Chore {
    Levy,
    Harvest,
    Draft,
    Patrol = 4,
    Workshop,
    SeaTrade,
    Salary,
    Donation = 16,
    ShipRepair,
    Smelting,
    Development,
    Caravans,
    Draws
};
enum Option {
    EventAnswer = 0,
    AlsoForFood = 0,
    WithWind = 0,
    Holds = 1,
    OfRank = 0,
    OfOffice = 1,
    DevelopmentType = 0,
    DevelopmentStrength = 1,
    ForSilver = 0,
    ForGold = 1,
    Selling = 2
};
inline constexpr int FreePatrols = 16, FreeProductions = 10, FreeVoyages = 8, SmeltingFrom = 90, SeaFrom = 130;

struct Hold {
    int goods = 0, amount = 0;  // `goods` is a number as returned by `goodsNumber`
};
using Cargo = std::array<Hold, 4>;

// The chores use the saved settings. The dialog edits a working copy.
class Settings {
public:
    constexpr explicit Settings(bool isWorkingCopy) : m_isWorkingCopy(isWorkingCopy) {}

    bool isOn(Chore chore) const;
    void setOn(Chore chore, bool on) const;
    bool has(Chore chore, Option option) const;
    int option(Chore chore, Option option) const;  // 0 if the option is missing
    void set(Chore chore, Option option, int value) const;
    // Like `option`, but first adds a missing option with the value 0.
    int stated(Chore chore, Option option) const;
    bool hasCargo() const;
    Cargo cargo() const;
    void setCargo(const Cargo& cargo) const;

private:
    bool m_isWorkingCopy;
};
inline constexpr Settings saved{false}, working{true};

// Convert the id of goods in the table into their number in the assistant's settings, and back.
int goodsNumber(const CCXMLData& goods);
int goodsId(int number);
CCXMLData goodsOnOffer(int number);  // empty if the trading house doesn't offer these goods

bool hasRoomForHarvest();
bool hasRoomForSalary();
bool mayTakeOfficeSalary();
bool isVoyageUnderWay();
int caravansLeft();

int64_t donationLimit();
int64_t donationLeft();
// The legion's technology that gets the donations, null if unknown.
const Protocol::CropsTechnology* currentTechnology();
bool isTechnologyFull();

}  // namespace Assistant
