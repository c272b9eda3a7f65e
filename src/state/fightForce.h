// Calculates the fight force, which tells how strong the player's generals are.
#pragma once
#include <array>
#include <cstdint>

namespace Protocol {
struct SGeneralInfo;
struct SwornCondition;
}  // namespace Protocol

namespace CCDataTools {
// Returns the player's fight force, the sum over the generals in his active formation. Until the formation and the
// generals have arrived, this is the last known total.
int32_t resetFormationPower();
void adjustToServersForce();  // call it when the server has sent new values for G::rankPowerAtriInfo

int32_t getGeneralForce(const Protocol::SGeneralInfo& general);
int32_t getGeneralForceById(uint32_t generalId);  // 0 if `G::generalMap` has no such general

// The bonuses that a general gets from his links with other generals: [3] for soldiers, [4] to [6] for leadership,
// strength and intellect, and [0] for the sum of these three. [1] and [2] are for other attributes.
std::array<int32_t, 7> getGeneralLinkAddPower(uint32_t generalId);
// Returns how many conditions of a row in GeneralLinkData.xml the general has fulfilled, or null if the server hasn't
// sent this number. `linkIdent` is the row's id.
const Protocol::SwornCondition* getSwornConditionByIdAndIdent(uint32_t generalId, int linkIdent);

// Call these functions after the player's medals, confidants or horses have changed. They update the bonuses in
// G::rankPowerAtriInfo, which all generals share.
void medalAboutFightForce();
void bosomFriendAboutForce();
void horseAboutForce();

double resetForceMedalRate();
int32_t resetForceMadalVal();
double resetForceTechRate();
int resetForceBosomFriendVal();      // what all confidants add to the attributes of generals
double resetForceBosomFriendRate();  // the wife's bonus to the fight force, like 0.05 for 5%
}  // namespace CCDataTools
