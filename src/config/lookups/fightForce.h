// How strong the player's generals are.
#pragma once
#include <array>
#include <cstdint>

namespace Protocol {
struct SGeneralInfo;
struct SwornCondition;
}  // namespace Protocol

namespace CCDataTools {
// The player's fight force: the sum of those in his formation, with links that only the server knows.
int32_t resetFormationPower();
void forceIsTold();  // by the server, into G::rankPowerAtriInfo

int32_t getGeneralForce(const Protocol::SGeneralInfo& general);
int32_t getGeneralForceById(uint32_t generalId);  // 0 where the player does not have him

// What the generals that he is linked with give one, by attribute.
std::array<int32_t, 7> getGeneralLinkAddPower(uint32_t generalId);
// How far a link of a general has come; null where the server has told nothing of it.
const Protocol::SwornCondition* getSwornConditionByIdAndIdent(uint32_t generalId, int linkIdent);

// What all generals share stands in G::rankPowerAtriInfo. The server tells it once; whoever then changes the player's
// medals, confidants or horses works their part out anew.
void medalAboutFightForce();
void bosomFriendAboutForce();
void horseAboutForce();

double resetForceMedalRate();
int32_t resetForceMadalVal();
double resetForceTechRate();
}  // namespace CCDataTools
