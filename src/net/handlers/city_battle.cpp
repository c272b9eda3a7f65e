#include "net/messages/city_battle.h"

#include "net/CCCmdManager.h"
#include "net/Handlers.h"

using namespace Protocol;
using G = GlobelValue;

Packet_S2C_CityDefenseBattleField G::s_cityBattleField;
Packet_S2C_CityDefenseBattleCreditCoinUpdated G::s_cityCoinUpdated;
Packet_S2C_CityDefenseBattleChallengeNum G::s_cityBattleChallengeNum;
Packet_S2C_CityDefenseBattleTotalCreditRank G::s_cityBattleTotalRank;
Packet_S2C_CityDefenseBattleWeekCreditRank G::s_cityBattleWeekRank;
Packet_S2C_CityDefenseBattleStatus G::s_cityDefenseBattleStatus;

namespace {

void alliance_credit_updated(const Packet_S2C_CityDefenseBattleAllianceCreditUpdated& message) {
    G::s_cityBattleField.allianceCredit[message.side == 1 ? 0 : 1] = message.credit;
}
void credit_coin_updated(const Packet_S2C_CityDefenseBattleCreditCoinUpdated& message) {
    G::s_cityBattleField.credit = message.credit;
    G::s_cityBattleField.coins = message.coins;
    G::s_cityCoinUpdated = message;
    G::s_cityBattleMoveCDTimes[2] = int32_t(Arrived::now());
}
void challenge_num(const Packet_S2C_CityDefenseBattleChallengeNum& message) {
    G::s_cityBattleChallengeNum = message;
    G::s_findInfoState[8] = 1;
}

void city_defense_battle_status(const Packet_S2C_CityDefenseBattleStatus& status) {
    G::s_cityDefenseBattleStatus = status;
    if (status.state == status.InBattle) send(Packet_C2S_CityDefenseBattleReEnter());
}

const Handlers cityBattle{
    take<city_defense_battle_status>(3151),         unmarked(keep<&G::s_cityBattleTotalRank>(3152)),
    unmarked(take<credit_coin_updated>(3154)),      unmarked(take<alliance_credit_updated>(3155)),
    unmarked(keep<&G::s_cityBattleWeekRank>(3162)), unmarked(take<challenge_num>(3165)),
};

}  // namespace
