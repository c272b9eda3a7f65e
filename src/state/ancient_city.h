#pragma once
#include "net/messages/ancient_city.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_AncientCityBattleRes s_ancientCityBattleRes;
extern Protocol::Packet_S2C_AncientCityBuyTimes s_ancientCityBuyTimes;
extern Protocol::Packet_S2C_AncientCityGetReward s_ancientCityGetReward;
extern Protocol::Packet_S2C_AncientCityInspire s_ancientCityInspire;
extern Protocol::Packet_S2C_AncientCityMeetNpc s_ancientCityMeetNpc;
extern Protocol::Packet_S2C_AncientCityMeetPlayer s_ancientCityMeetPlayer;
extern Protocol::Packet_S2C_AncientCityMeetSecretRoom s_ancientCityMeetSecretRoom;
extern Protocol::Packet_S2C_AncientCityMeetTreasure s_ancientCityMeetTreasure;
extern Protocol::Packet_S2C_EnterAncientCityScene s_enterAncientCityScene;
extern Protocol::Packet_S2C_GetLoseJade s_getLoseJade;
extern Protocol::Packet_S2C_AncientCityChangeReward s_ancientCityChangeReward;
extern Protocol::Packet_S2C_AncientCityExchange s_ancientCityExchange;
extern Protocol::Packet_S2C_GetFirstPassReward s_getFirstPassReward;
inline bool s_isHasSecretRoom = false;

}  // namespace GlobelValue
