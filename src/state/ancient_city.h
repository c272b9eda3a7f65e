#pragma once
#include "net/messages/ancient_city.h"

namespace GlobelValue {

// The player's last battle in the ancient city: whether he fought an army or another player, and whether he won.
inline Protocol::Packet_S2C_AncientCityBattleRes s_ancientCityBattleRes;
// Number of extra entries to the ancient cities that the player has bought today.
inline Protocol::Packet_S2C_AncientCityBuyTimes s_ancientCityBuyTimes;
// The rewards that the player has just got in the ancient city, from a battle or from a chest.
inline Protocol::Packet_S2C_AncientCityGetReward s_ancientCityGetReward;
// Reply when the player buys a bonus for his battles in the ancient city: 1 in `result` if accepted.
inline Protocol::Packet_S2C_AncientCityInspire s_ancientCityInspire;
// The enemy army that blocks the player's way through the ancient city.
inline Protocol::Packet_S2C_AncientCityMeetNpc s_ancientCityMeetNpc;
// Another player who blocks the player's way through the ancient city.
inline Protocol::Packet_S2C_AncientCityMeetPlayer s_ancientCityMeetPlayer;
// `state` is 1 if the player has found a secret room in the ancient city.
inline Protocol::Packet_S2C_AncientCityMeetSecretRoom s_ancientCityMeetSecretRoom;
// All rewards that the player has won since he entered the ancient city.
inline Protocol::Packet_S2C_AncientCityMeetTreasure s_ancientCityMeetTreasure;
// The stage of the ancient city that the player has reached, and how many detours around enemies he has paid for.
inline Protocol::Packet_S2C_EnterAncientCityScene s_enterAncientCityScene;
// The reward that the player has lost in the ancient city because another player has beaten him.
inline Protocol::Packet_S2C_GetLoseJade s_getLoseJade;
// The player can pay gold to multiply his rewards from the ancient city. This is the factor.
inline Protocol::Packet_S2C_AncientCityChangeReward s_ancientCityChangeReward;
// The goods that the player has just bought from the merchant in the ancient city.
inline Protocol::Packet_S2C_AncientCityExchange s_ancientCityExchange;
// The ancient city for which the player has just claimed the reward for his first victory.
inline Protocol::Packet_S2C_GetFirstPassReward s_getFirstPassReward;
// Always false. The game sends it to the server with each move through the ancient city.
inline bool s_isHasSecretRoom = false;
// How often the player has entered ancient cities today, and how far he has got in each of them.
inline Protocol::Packet_S2C_EnterAncientCity s_enterAncientCity;

}  // namespace GlobelValue
