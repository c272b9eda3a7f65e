#pragma once
#include "net/messages/hunting.h"

namespace GlobelValue {

// Number of hunts that are left today, and the general who hunts.
inline Protocol::Packet_S2C_HuntingCountInfo huntingCountInfo;
inline Protocol::Packet_S2C_HuntingExp huntingExp;          // experience that a general has gained by hunting
inline Protocol::Packet_S2C_HuntingFinish huntingFinished;  // spoils of the last hunt
inline int32_t huntingJL = 0;            // military orders that the player has won by hunting since the login
inline int32_t huntingMoney = 0;         // silver that the player has won by hunting since the login
inline int32_t huntingZG = 0;            // merit that the player has won by hunting since the login
inline std::vector<uint32_t> animalIds;  // animals of the current hunt that haven't appeared yet
inline uint32_t huntinghunterid = 0;     // the general whom the player has chosen for hunting

}  // namespace GlobelValue
