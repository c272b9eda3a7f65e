// How strong the player's generals are. The server sends the fight force of those in the formation with the bonuses
// that all of them share (G::rankPowerAtriInfo); between two such messages the game works it out itself.
#pragma once
#include <array>
#include <cstdint>

namespace Protocol {
struct SGeneralInfo;
struct SwornCondition;
}  // namespace Protocol

namespace CCDataTools {
int32_t getGeneralForce(const Protocol::SGeneralInfo& general);
int32_t getGeneralForceById(uint32_t generalId);  // 0 where the player does not have him

// What the generals that he is linked with give one, by attribute.
std::array<int32_t, 7> getGeneralLinkAddPower(uint32_t generalId);
// How far a link of a general has come; null where the server has told nothing of it.
const Protocol::SwornCondition* getSwornConditionByIdAndIdent(uint32_t generalId, int linkIdent);

double resetForceMedalRate();
int32_t resetForceMadalVal();
double resetForceTechRate();

// The fight force of all generals in the formation, worked out anew.
int32_t resetFormationPower();

// Whoever changes what the fight force depends on calls the matching one of these. All answer by how much it changed;
// the caller shows that and adds it to the total.
int32_t equipAboutFightForce(uint32_t generalId);
int32_t resetGeneralEpiphqnyPower(uint32_t oldGeneralId, uint32_t newGeneralId);
int32_t formationAboutFightForce(uint32_t generalId, int mode);  // 1 he joins, 2 he leaves
int32_t changeFormationAboutForce();                             // another formation is in use
int32_t resetGeneralSoulValue(int32_t soulValue);
int32_t bosomFriendAboutForce();
int32_t wifeAboutForce();
int32_t marryAboutForce();
int32_t medalAboutFightForce();
int32_t techAboutFightForce();
int32_t horseAboutForce();

// A handler that has changed a general calls this one, which adds to the total: his record may come before the answer
// or after it, and the screen that has asked may have gone. Whoever tells of the change asks how much of it the player
// has not seen yet.
void countForceOf(uint32_t generalId);
int32_t untoldForceOf(uint32_t generalId);
void forceIsTold();
}  // namespace CCDataTools
