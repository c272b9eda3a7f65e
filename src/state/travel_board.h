#pragma once
#include "net/messages/travel_board.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_ArriveStage s_arriveStage;
extern Protocol::Packet_S2C_ArriveTerminal s_arriveTerminal;
extern Protocol::Packet_S2C_EnterTravelWorld s_enterTravelWorld;
extern Protocol::Packet_S2C_Gamble s_gamble;
extern Protocol::Packet_S2C_GetAnimalReward s_getAnimalReward;
extern Protocol::Packet_S2C_MeetAdventrue s_meetAdventrue;
extern Protocol::Packet_S2C_MeetBuff s_meetBuff;
extern Protocol::Packet_S2C_MeetRewardOrder s_meetRewardOrder;
extern Protocol::Packet_S2C_MeetTreasure s_meetTreasure;
extern Protocol::Packet_S2C_PayTaxes s_payTaxes;
extern Protocol::Packet_S2C_WinGamble s_winGamble;
inline int32_t s_BattleResult = 0;
extern Protocol::Packet_S2C_BuyHotel s_buyHotel;
extern Protocol::Packet_S2C_ForceFoward s_forceFoward;
extern Protocol::Packet_S2C_TravelBlackShopMsg s_travelBlackShopMsg;
extern Protocol::Packet_S2C_TravelBuyTimes s_travelBuyTimes;
extern Protocol::Packet_S2C_PlayDice s_travelPlayDice;

}  // namespace GlobelValue
