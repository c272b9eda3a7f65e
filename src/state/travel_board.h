#pragma once
#include "net/messages/travel_board.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_ArriveStage s_arriveStage;  // extra throws of the dice that the player has won on a square
inline Protocol::Packet_S2C_ArriveTerminal s_arriveTerminal;  // rewards for reaching the end of the board
// The player's position on the board, his throws, and the inns.
inline Protocol::Packet_S2C_EnterTravelWorld s_enterTravelWorld;
inline Protocol::Packet_S2C_Gamble s_gamble;  // the last throw in the casino, by the player or the banker
inline Protocol::Packet_S2C_GetAnimalReward s_getAnimalReward;  // rewards for the animal that the player has beaten
inline Protocol::Packet_S2C_MeetAdventrue s_meetAdventrue;      // the person whom the player has met on a square
inline Protocol::Packet_S2C_MeetBuff s_meetBuff;                // the bonus that the player has got on a square
// Reward orders, a material, that the player has found on a square.
inline Protocol::Packet_S2C_MeetRewardOrder s_meetRewardOrder;
inline Protocol::Packet_S2C_MeetTreasure s_meetTreasure;  // the treasure that the player has found on a square
inline Protocol::Packet_S2C_PayTaxes s_payTaxes;    // the inn that the player has reached, its owner, and the toll
inline Protocol::Packet_S2C_WinGamble s_winGamble;  // result of the game in the casino
inline int32_t s_BattleResult = 0;  // the last battle on the board: 1 won, 0 not won, -1 while the report is downloaded
inline Protocol::Packet_S2C_BuyHotel s_buyHotel;  // reply to the purchase of an inn: 1 if accepted
// The number that the player has chosen for his throw, which costs extra.
inline Protocol::Packet_S2C_ForceFoward s_forceFoward;
// Fights between the player and others for black inns, which belong to the winner.
inline Protocol::Packet_S2C_TravelBlackShopMsg s_travelBlackShopMsg;
inline Protocol::Packet_S2C_TravelBuyTimes s_travelBuyTimes;  // reply to the purchase of another throw: 1 if accepted
inline Protocol::Packet_S2C_PlayDice s_travelPlayDice;        // the number that the player has thrown

}  // namespace GlobelValue
