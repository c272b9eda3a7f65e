// What the assistant's list and the runner of her chores both know.
#pragma once
#include <array>
#include <cstdint>

#include "config/CCXMLData.h"

namespace Protocol {
struct CropsTechnology;
}

namespace Assistant {

// As they are numbered in the settings.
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
    int goods = 0, amount = 0;  // the goods by their number
};
using Cargo = std::array<Hold, 4>;

// The chores follow the saved settings; the list edits a working copy.
class Settings {
public:
    constexpr explicit Settings(bool isWorkingCopy) : m_isWorkingCopy(isWorkingCopy) {}

    bool isOn(Chore chore) const;
    void setOn(Chore chore, bool on) const;
    bool has(Chore chore, Option option) const;
    int option(Chore chore, Option option) const;  // 0 where there is none
    void set(Chore chore, Option option, int value) const;
    // An option that is missing is written as 0, so that the saved text names it.
    int stated(Chore chore, Option option) const;
    bool hasCargo() const;
    Cargo cargo() const;
    void setCargo(const Cargo& cargo) const;

private:
    bool m_isWorkingCopy;
};
inline constexpr Settings saved{false}, working{true};

// The settings number the goods without the gaps of their table.
int goodsNumber(const CCXMLData& goods);
int goodsId(int number);
CCXMLData goodsOnOffer(int number);  // none where the wharf has no such goods

bool hasRoomForHarvest();
bool hasRoomForSalary();
bool mayTakeOfficeSalary();
bool isVoyageUnderWay();
int caravansLeft();

bool isInLegion();
int64_t donationLimit();
int64_t donationLeft();
const Protocol::CropsTechnology* currentTechnology();  // of the legion; null where none is known
bool isTechnologyFull();

}  // namespace Assistant
