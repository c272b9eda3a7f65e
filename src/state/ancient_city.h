#pragma once
#include "net/messages/ancient_city.h"

namespace GlobelValue {

// The player's last battle in the ancient city: the kind of opponent, and who has won.
inline Protocol::Packet_S2C_AncientCityBattleRes s_ancientCityBattleRes;
// Number of extra entries that the player has bought today.
inline Protocol::Packet_S2C_AncientCityBuyTimes s_ancientCityBuyTimes;
inline Protocol::Packet_S2C_AncientCityGetReward s_ancientCityGetReward;  // rewards from the last battle or chest
inline Protocol::Packet_S2C_AncientCityInspire s_ancientCityInspire;      // reply to the purchase of a battle bonus
inline Protocol::Packet_S2C_AncientCityMeetNpc s_ancientCityMeetNpc;      // the enemy army that blocks the player's way
// The other player who blocks the player's way.
inline Protocol::Packet_S2C_AncientCityMeetPlayer s_ancientCityMeetPlayer;
// `state` is 1 if the player has found a secret room.
inline Protocol::Packet_S2C_AncientCityMeetSecretRoom s_ancientCityMeetSecretRoom;
// All rewards that the player has won since he entered the ancient city.
inline Protocol::Packet_S2C_AncientCityMeetTreasure s_ancientCityMeetTreasure;
// The stage of the city that the player has reached, and how many detours he has taken.
inline Protocol::Packet_S2C_EnterAncientCityScene s_enterAncientCityScene;
// The reward that the player has lost because another player has beaten him.
inline Protocol::Packet_S2C_GetLoseJade s_getLoseJade;
// The player can pay gold to multiply his rewards. This is the factor.
inline Protocol::Packet_S2C_AncientCityChangeReward s_ancientCityChangeReward;
// The goods that the player has just bought from the city's merchant.
inline Protocol::Packet_S2C_AncientCityExchange s_ancientCityExchange;
// The city for which the player has just claimed the reward for his first victory.
inline Protocol::Packet_S2C_GetFirstPassReward s_getFirstPassReward;
// Always false. The game sends it to the server with each move.
inline bool s_isHasSecretRoom = false;
// Number of times that the player has entered an ancient city today, and the cities that he has passed.
inline Protocol::Packet_S2C_EnterAncientCity s_enterAncientCity;

}  // namespace GlobelValue
