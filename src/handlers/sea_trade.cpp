#include "state/sea_trade.h"

#include "config/CCDataTools.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/send.h"
#include "state/chat.h"
#include "state/economy.h"
#include "state/isPlayer.h"

using namespace Protocol;

static void sea_trade_start(uint8_t result) {
    // The ship may carry goods from the workshop, so the workshop's data is outdated.
    if (result == 0) G::isLoadWorkShop = false;
}
static void sea_trade_load_ships_begin(uint32_t, Rorize::Buffer&) { forget(G::tradeLoadShips, G::m_gShipVector); }
static void sea_trade_load_ships(const Packet_S2C_SeaTradeLoadShips& message) {
    G::m_gShipVector.insert(G::m_gShipVector.end(), message.ships.begin(), message.ships.end());
}
static void sea_trade_load_ships_end(uint32_t, Rorize::Buffer&) {
    G::tradeLoadShips.ships.assign(G::m_gShipVector.begin(), G::m_gShipVector.end());
}
// Adds news to `all`, with the value true until the screen has shown it. Removes older news that was already shown.
template <class News>
static void addSeaNews(std::map<News, bool>& all, const News& one) {
    std::erase_if(all, [](const auto& entry) { return !entry.second; });
    all[one] = true;
}
static void sea_trade_ship_info(const SeaShip& ship) { addSeaNews(G::m_gAddShipMap, ship); }
// A robbed player is protected for ten minutes, or until he robs somebody himself.
static void sea_trade_rob_battle(const Packet_S2C_SeaTradeRobBattle& battle) {
    addSeaNews(G::m_gRobBattleMap, battle);
    const bool isVictim = isPlayer(battle.defenderName);
    if (battle.result == 0 && (isVictim || isPlayer(battle.attackerName)))
        G::charTimeInfo[Packet_S2C_CharTimeInfo::SeaProtection].start(isVictim ? 600 : 0);
}
static void sea_trade_accelerate(const Packet_S2C_SeaTradeAccelerate& message) {
    if (message.result == 0) G::charTimeInfo[Packet_S2C_CharTimeInfo::SeaAcceleration].start(message.cooldownSeconds);
    G::addShipSpeedInfo = message;
}
static void sea_trade_rob(const Packet_S2C_SeaTradeRob& message) {
    if (message.result == 0) G::charTimeInfo[Packet_S2C_CharTimeInfo::SeaRob].start(message.cooldownSeconds);
    G::robShipInfo = message;
}

static void ship_load_info(const Packet_S2C_ShipLoadInfo& message) { G::shipInfos = message.ships; }
static void ship_manufacture(const Packet_S2C_ShipManufacture& message) {
    G::buildShipRet = message.result;
    G::buildShipId = message.shipId;
}
static void ship_repair(const Packet_S2C_ShipRepair& message) {
    G::repairRet = message.result;
    G::repairShipId = int32_t(message.shipId);
}
static void ship_formation_load_info(const Packet_S2C_ShipFormationLoadInfo& message) {
    G::shipFormationItemInfos = message.positions;
}
static void ship_tech_load_info(const Packet_S2C_ShipTechLoadInfo& message) {
    G::shipTechIdList.clear();
    G::shipTechMap.clear();
    for (const ShipTech& tech : message.techs) {
        G::shipTechIdList.push_back(tech.techId);
        G::shipTechMap[ShipTech::keyOf(tech.techId)] = tech;
    }
    G::bLoadShipTech = true;
}
static void ship_tech_levelup(const ShipTech& tech) {
    const auto known = G::shipTechMap.find(ShipTech::keyOf(tech.techId));
    if (known != G::shipTechMap.end()) known->second.level = tech.level;
}

static void sea_Aggression_Grade_Rank(const Packet_S2C_SeaAggressionLoadPlayerGradeRank& message) {
    const auto own = std::ranges::find(message.grades, G::accinfo.roleName, &PlayerGrade::name);
    if (own == message.grades.end()) return;
    G::seaMainInfo.ownRank = uint32_t(own - message.grades.begin()) + 1;
    G::seaMainInfo.ownScore = own->score;
    G::s2c_msg[S_2_C_SEA_AGGRESSION_UPDATE_GRADE] = true;
}
static void sea_Aggression_Def_Rank(const Packet_S2C_SeaAggressionLoadCountryDefRank& message) {
    const size_t country = G::charInfo.country;
    if (country >= 1 && country <= 3) G::seaAggressionDefRank = message.ofCountry[country - 1];
}
static void sea_Aggression_Battle_Result(const Packet_S2C_SeaAggressionAttackBattleResult& battle) {
    if (battle.status != 0) return;
    if (G::seaBattles.size() > 5) G::seaBattles.pop_front();
    G::seaBattles.push_back(battle);
    if (isPlayer(battle.attacker)) {
        G::seaMainInfo.cooldown = battle.cooldown;
        G::seaMainInfo.lock = battle.lock;
    }
    G::s2c_msg[S_2_C_SEA_AGGRESSION_ATTACK_BATTLE_RESULT] = true;
}
static void sea_Aggression_Inspire(const Packet_S2C_SeaAggressionInspire& message) {
    G::seaInspireRes = message.status == 0;
    if (!G::seaInspireRes) return;
    G::seaMainInfo.inspire1 = message.inspire1;
    G::seaMainInfo.inspire2 = message.inspire2;
}
static void sea_Aggression_Ware_Info(const Packet_S2C_SeaAggressionWareInfo& message) {
    for (const WareInfo& wave : message.waves)
        G::seaShipIds[int32_t(wave.row)].assign(wave.kinds.begin(), wave.kinds.end());
    G::seaWareInfo = message;
}
static void sea_Aggression_Update_Grade(const Packet_S2C_SeaAggressionUpdateGrade& message) {
    G::seaMainInfo.ownScore = message.ownScore;
    G::seaMainInfo.ownRank = message.ownRank;
}

static void sea_Aggression_State(const Protocol::Packet_S2C_SeaAggressionState& message) {
    if (message.state <= 2) G::s_isPirate = message.state == 1;
    if (message.state == 1) CCDataUitls::addSystemChatMsg(CCDataTools::getGameString("dialog.pirate.start.tip"));
}

static const Handlers NAMELESS{
    keep<&G::s_tradeEnter>(S_2_C_SEA_TRADE_ENTER),
    keep<&G::getTradeStartRet, sea_trade_start>(S_2_C_SEA_TRADE_START),
    takeBytes<sea_trade_load_ships_begin>(S_2_C_SEA_TRADE_LOAD_SHIPS_BEGIN),
    keep<&G::tradeLoadShips, sea_trade_load_ships>(S_2_C_SEA_TRADE_LOAD_SHIPS),
    takeBytes<sea_trade_load_ships_end>(S_2_C_SEA_TRADE_LOAD_SHIPS_END),
    take<sea_trade_ship_info>(S_2_C_SEA_TRADE_SHIP_INFO),
    keep<&G::otherShipInfo>(S_2_C_SEA_TRADE_OTHER_INFO),
    take<sea_trade_accelerate>(S_2_C_SEA_TRADE_ACCELERATE),
    take<sea_trade_rob>(S_2_C_SEA_TRADE_ROB),
    take<sea_trade_rob_battle>(S_2_C_SEA_TRADE_ROB_BATTLE),
    keep<&G::shipLoadInfo, ship_load_info>(S_2_C_SHIP_LOAD_INFO),
    take<ship_manufacture>(S_2_C_SHIP_MANUFACTURE),
    take<ship_repair>(S_2_C_SHIP_REPAIR),
    keep<&G::shipFormationLoadinfo, ship_formation_load_info>(S_2_C_SHIP_FORMATION_LOAD_INFO),
    keep<&G::shipFormationChooseShip>(S_2_C_SHIP_FORMATION_CHOOSE_SHIP),
    keep<&G::shipExchangeGeneral>(S_2_C_SHIP_FORMATION_EXCHANGE_GENERAL),
    take<ship_tech_load_info>(S_2_C_SHIP_TECH_LOAD_INFO),
    take<ship_tech_levelup>(S_2_C_SHIP_TECH_LEVELUP),
    unmarked(keep<&G::seaAggressionState, sea_Aggression_State>(S_2_C_SEA_AGGRESSION_STATE)),
    keep<&G::seaMainInfo>(S_2_C_SEA_AGGRESSION_LOAD_MAIN_INFO),
    keep<&G::seaPlayerRank, sea_Aggression_Grade_Rank>(S_2_C_SEA_AGGRESSION_LOAD_PLAYER_GRADE_RANK),
    take<sea_Aggression_Def_Rank>(S_2_C_SEA_AGGRESSION_LOAD_COUNTRY_DEF_RANK),
    inTurn<&G::seaIsInAggression>(
        unmarked(take<sea_Aggression_Battle_Result>(S_2_C_SEA_AGGRESSION_ATTACK_BATTLE_RESULT))),
    take<sea_Aggression_Inspire>(S_2_C_SEA_AGGRESSION_INSPIRE),
    inTurn<&G::seaIsInAggression>(take<sea_Aggression_Ware_Info>(S_2_C_SEA_AGGRESSION_WARE_INFO)),
    keep<&G::seaResult>(S_2_C_SEA_AGGRESSION_RESULT),
    take<sea_Aggression_Update_Grade>(S_2_C_SEA_AGGRESSION_UPDATE_GRADE),
    keep<&G::tradeLoadSelfInfo>(S_2_C_SEA_TRADE_LOAD_SELF_INFO),
    keep<&G::hangUpInfo>(S_2_C_SEA_AGGRESSION_HANG_UP_INFO),
};

static const Until NAMELESS(EachLogin, G::bLoadShipTech, G::shipTechIdList, G::shipTechMap);
static const Until NAMELESS(AnotherRole, G::shipInfos, G::shipFormationItemInfos, G::m_gAddShipMap, G::m_gRobBattleMap,
                            G::s_isPirate, G::seaBattles, G::seaShipIds);
static const Until NAMELESS(NewDay, [] { send(Packet_C2S_SeaTradeLoadSelfInfo{uint16_t(G::portId)}); });
