#pragma once
#include "net/messages/ancient_city.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_AncientCityBattleRes s_ancientCityBattleRes;
inline Protocol::Packet_S2C_AncientCityBuyTimes s_ancientCityBuyTimes;
inline Protocol::Packet_S2C_AncientCityGetReward s_ancientCityGetReward;
inline Protocol::Packet_S2C_AncientCityInspire s_ancientCityInspire;
inline Protocol::Packet_S2C_AncientCityMeetNpc s_ancientCityMeetNpc;
inline Protocol::Packet_S2C_AncientCityMeetPlayer s_ancientCityMeetPlayer;
inline Protocol::Packet_S2C_AncientCityMeetSecretRoom s_ancientCityMeetSecretRoom;
inline Protocol::Packet_S2C_AncientCityMeetTreasure s_ancientCityMeetTreasure;
inline Protocol::Packet_S2C_EnterAncientCityScene s_enterAncientCityScene;
inline Protocol::Packet_S2C_GetLoseJade s_getLoseJade;
inline Protocol::Packet_S2C_AncientCityChangeReward s_ancientCityChangeReward;
inline Protocol::Packet_S2C_AncientCityExchange s_ancientCityExchange;
inline Protocol::Packet_S2C_GetFirstPassReward s_getFirstPassReward;
inline bool s_isHasSecretRoom = false;
inline Protocol::Packet_S2C_EnterAncientCity s_enterAncientCity;

}  // namespace GlobelValue
