#pragma once
#include "net/messages/hunting.h"

namespace GlobelValue {

// Number of hunts that the player has left today, and the general who hunts for him.
inline Protocol::Packet_S2C_HuntingCountInfo huntingCountInfo;
inline Protocol::Packet_S2C_HuntingExp huntingExp;  // experience that the player's hunting general has just gained
// Spoils of the player's last quick hunt, which ends without shooting.
inline Protocol::Packet_S2C_HuntingFinish huntingFinished;
inline int32_t huntingJL = 0;            // military orders that the player has won by hunting since the login
inline int32_t huntingMoney = 0;         // silver that the player has won by hunting since the login
inline int32_t huntingZG = 0;            // merit that the player has won by hunting since the login
inline std::vector<uint32_t> animalIds;  // animals of the current hunt that haven't appeared yet
inline uint32_t huntinghunterid = 0;     // the general whom the player has chosen for hunting

}  // namespace GlobelValue
