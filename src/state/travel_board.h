#pragma once
#include "net/messages/travel_board.h"

namespace GlobelValue {

// Travel board game: extra throws of the dice that the player has won on his square.
inline Protocol::Packet_S2C_ArriveStage s_arriveStage;
// Travel board game: the player's rewards for completing a lap.
inline Protocol::Packet_S2C_ArriveTerminal s_arriveTerminal;
// Travel board game: the player's position, the throws that he has left, and the owners of the inns.
inline Protocol::Packet_S2C_EnterTravelWorld s_enterTravelWorld;
// Travel board game: the last throw of the dice in the casino, by the player or by the banker.
inline Protocol::Packet_S2C_Gamble s_gamble;
// Travel board game: the player's rewards for the animal that he has beaten last.
inline Protocol::Packet_S2C_GetAnimalReward s_getAnimalReward;
// Travel board game: the person whom the player has met on his square.
inline Protocol::Packet_S2C_MeetAdventrue s_meetAdventrue;
// Travel board game: the good or bad luck that the player has met on his square, which lasts for some steps.
inline Protocol::Packet_S2C_MeetBuff s_meetBuff;
// Travel board game: number of reward orders, a material, that the player has found on his square.
inline Protocol::Packet_S2C_MeetRewardOrder s_meetRewardOrder;
// Travel board game: the treasure that the player has found on his square.
inline Protocol::Packet_S2C_MeetTreasure s_meetTreasure;
// Travel board game: the inn that the player has reached, its owner, and the toll that he must pay.
inline Protocol::Packet_S2C_PayTaxes s_payTaxes;
// Travel board game: silver that the player has won or lost in the casino.
inline Protocol::Packet_S2C_WinGamble s_winGamble;
// Travel board game: the player's last battle: 1 won, 0 not won, -1 while its report is downloaded.
inline int32_t s_BattleResult = 0;
inline Protocol::Packet_S2C_BuyHotel s_buyHotel;  // travel board game: reply when the player buys an inn: 1 if accepted
// Travel board game: the player can pay to choose the number that he throws. This is the last number that he chose.
inline Protocol::Packet_S2C_ForceFoward s_forceFoward;
// Travel board game: black inns aren't for sale, players fight for them. These are the player's last fights, as
// attacker or defender.
inline Protocol::Packet_S2C_TravelBlackShopMsg s_travelBlackShopMsg;
// Travel board game: reply when the player buys another throw of the dice: 1 if accepted.
inline Protocol::Packet_S2C_TravelBuyTimes s_travelBuyTimes;
inline Protocol::Packet_S2C_PlayDice s_travelPlayDice;  // travel board game: the number that the player has thrown last

}  // namespace GlobelValue
