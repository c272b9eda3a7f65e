#pragma once
#include "config/CCXMLData.h"
#include "net/messages/world.h"

namespace GlobelValue {

// Reply when the player claims his income from a city that his legion holds: 0 in `result` if accepted.
inline Protocol::Packet_S2C_GainWorldResBenefit gainWorldResBenefit;
// The player's rewards for his last investment in the city where he lives.
inline Protocol::Packet_S2C_InvestRes investRes;
// How often the player has claimed his income from a city that his legion holds.
inline Protocol::Packet_S2C_LoadResBenefitInfo loadResBenefitInfo;
// The owner of the farmland or silver mine that the player has touched on the map.
inline Protocol::Packet_S2C_ResOwnerInfo resOwnerInfo;
// Details of the city that the player has touched on the world map, or of his own city.
inline Protocol::Packet_S2C_WorldAreaInfo worldAreaInfo;
// Reply when the player pays gold to hold his farmland or silver mine longer: the added time.
inline Protocol::Packet_S2C_PLunderResTimeAdd s_plunderResTimeAdd;
// All cities of the world map, and the countries that hold them.
inline Protocol::Packet_S2C_WorldArea_Opend worldInfos;
// Reply when the player opens or closes the gate of a city that his legion holds: 0 if accepted.
inline Protocol::Packet_S2C_CityDoor cityDoor;
// Reply when the player makes another player his vassal: 1 if accepted.
inline Protocol::Packet_S2C_ConquerRes conquerRes;
inline Protocol::Packet_S2C_GiveupWorldRes giveUpWorldRes;  // never read

}  // namespace GlobelValue

namespace CCDataTools {
// The cities of the next higher tier. Leaves out cities that can be attacked, and those that belong to a foreign
// country at the beginning. A city may also require a campaign, which this function doesn't check. The tier of a city
// is its "maxLevel": 10, 20, 40, 60, 80 or 100.
std::vector<CCXMLData> getNextCityInfos(int tier);
// True for the cities that yield silver or food to the members of the legion that holds them.
inline bool hasYield(int cityId) { return cityId >= 27 && cityId <= 33; }
}  // namespace CCDataTools
