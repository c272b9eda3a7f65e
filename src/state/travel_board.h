#pragma once
#include "net/messages/travel_board.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ArriveStage s_arriveStage;
inline Protocol::Packet_S2C_ArriveTerminal s_arriveTerminal;
inline Protocol::Packet_S2C_EnterTravelWorld s_enterTravelWorld;
inline Protocol::Packet_S2C_Gamble s_gamble;
inline Protocol::Packet_S2C_GetAnimalReward s_getAnimalReward;
inline Protocol::Packet_S2C_MeetAdventrue s_meetAdventrue;
inline Protocol::Packet_S2C_MeetBuff s_meetBuff;
inline Protocol::Packet_S2C_MeetRewardOrder s_meetRewardOrder;
inline Protocol::Packet_S2C_MeetTreasure s_meetTreasure;
inline Protocol::Packet_S2C_PayTaxes s_payTaxes;
inline Protocol::Packet_S2C_WinGamble s_winGamble;
inline int32_t s_BattleResult = 0;
inline Protocol::Packet_S2C_BuyHotel s_buyHotel;
inline Protocol::Packet_S2C_ForceFoward s_forceFoward;
inline Protocol::Packet_S2C_TravelBlackShopMsg s_travelBlackShopMsg;
inline Protocol::Packet_S2C_TravelBuyTimes s_travelBuyTimes;
inline Protocol::Packet_S2C_PlayDice s_travelPlayDice;

}  // namespace GlobelValue
