/*
 * Keeps the state of the war for the world's cities. Small updates are written into the stored
 * city map and city info, provided they concern the same lord or city. Events that can change the
 * player's rewards send a request for them, and changes of ownership and the war's end are
 * announced in the chat.
 */
#include "net/messages/world_war.h"

#include "app/CCDataUitls.h"
#include "app/Relogin.h"
#include "config/game_str.h"
#include "config/lookups/worldMap.h"
#include "net/CCCmdManager.h"
#include "net/Handlers.h"

using namespace Protocol;
using G = GlobelValue;

Packet_S2C_WorldCityPlotList G::s_worldCityPlotlist;
Packet_S2C_WorldCityList G::s_worldCityList;
WorldCityInfo G::s_cityInfo;
Packet_S2C_WorldCityEnter G::s_worldCityEnter;
Packet_S2C_WorldCityInfo G::s_worldCityInfo;
Packet_S2C_WorldCityPrepare G::s_worldCityPrepare;
Packet_S2C_WorldCityIsStart G::s_worldCityIsStart;
Packet_S2C_WorldCityRewardGain G::s_worldCityRewardGain;
Packet_S2C_WorldCityMasterLost G::s_worldCityMasterLost;
Packet_S2C_WorldCityBetrayalMaster G::s_worldCityBetrayalMaster;
Packet_S2C_WorldCityOver G::s_worldCityOver;
Packet_S2C_WorldCityRewardIndex G::s_worldCityLHReward, G::s_worldCityTYReward, G::s_worldCitySLReward;

namespace {

void common_base_num_notify(const Packet_S2C_WorldCityCommonBaseNumNotify& message) {
    // Both lord and city must match, as the map and the info can show different cities. The
    // message may thus update both, one or neither.
    const auto isIt = [&](uint32_t lordId, uint32_t cityId) {
        return lordId == message.lordId && cityId == message.cityId;
    };
    if (isIt(G::s_worldCityEnter.lordId, G::s_worldCityEnter.cityId)) G::s_worldCityEnter.baseCount = message.baseCount;
    if (isIt(G::s_worldCityInfo.ownerLord, G::s_worldCityInfo.cityId)) G::s_worldCityInfo.baseCount = message.baseCount;
}

void world_city_reward_index(const Packet_S2C_WorldCityRewardIndex& reward) {
    // The order must follow the values of the message's kind: 0 is LH, 1 is TY and 2 is SL.
    Packet_S2C_WorldCityRewardIndex* const members[] = {&G::s_worldCityLHReward, &G::s_worldCityTYReward,
                                                        &G::s_worldCitySLReward};
    // The cast turns a negative kind into a huge number, so one comparison rejects both ends of
    // the range.
    if (uint32_t(reward.kind) < std::size(members)) *members[reward.kind] = reward;
}

void world_city_update_res(const Packet_S2C_WorldCityUpdateRes& message) {
    // This message is matched by lord only, unlike the guard time below. A point that isn't on the
    // map is ignored.
    if (message.lordId != G::s_worldCityEnter.lordId) return;
    for (WorldCityResInfo& point : G::s_worldCityEnter.points)
        if (point.pointId == message.point.pointId) point = message.point;
}
void world_city_res_guard_time(const Packet_S2C_WorldCityResGuardTime& message) {
    auto& map = G::s_worldCityEnter;
    // The same point number could belong to another city, so the city is compared as well.
    if (message.lordId != map.lordId || message.cityId != map.cityId) return;
    for (WorldCityResInfo& point : map.points)
        if (point.pointId == message.pointId) point.guard.start(message.guardSeconds);
}

void world_city_is_start(const Packet_S2C_WorldCityIsStart& message) {
    G::s_worldCityIsStart = message;
    // Being registered as unmarked, the start of the war reaches the rewards only through this
    // request.
    send(Packet_C2S_WorldCityRewardRquest());
}

void world_city_reward_gain(const Packet_S2C_WorldCityRewardGain& message) {
    G::s_worldCityRewardGain = message;
    send(Packet_C2S_WorldCityRewardRquest());
}

// Nothing for a lord whom nobody knows.
std::string nameOf(uint32_t lord) {
    // An unknown lord has an empty name. It must stay empty without the font tags, since
    // world_city_over tests for that.
    const std::string name = CCDataTools::getWorldFightType(int(lord)).text("name");
    return name.empty() ? "" : "<font color='#FFFF00'>" + name + "</font>";
}
void announce(const std::string& text) {
    constexpr uint8_t warChannel = 10;
    CCDataUitls::addSystemChatMsg(text, warChannel);
}
void world_city_master_lost(const Packet_S2C_WorldCityMasterLost& message) {
    G::s_worldCityMasterLost = message;
    const uint32_t own = G::s_worldCityPlayerInfo.lordId;
    // When the player's own lord has lost, the betrayal entry is cleared and no line goes to the
    // chat.
    if (message.lostLord == own)
        G::s_worldCityBetrayalMaster.leftLord = 0;
    else
        announce(game_str("worldfight.label.text337", nameOf(message.lostLord), nameOf(message.winnerLord)));
    // Only a win of the player's own lord asks for rewards here.
    if (message.winnerLord == own) send(Packet_C2S_WorldCityRewardRquest());
    G::s_isMasterLost = true;
}
void world_city_over(const Packet_S2C_WorldCityOver& message) {
    G::s_worldCityOver = message;
    const std::string winner = nameOf(message.winnerLord);
    // Without a known winner the chat stays silent, but the rewards are requested all the same.
    if (!winner.empty()) announce(game_str("worldfight.label.text284", winner));
    send(Packet_C2S_WorldCityRewardRquest());
}

// The unmarked entries change stored state without raising a flag; loss, end and reward messages
// do raise one.
const Handlers worldWar{
    unmarked(take<common_base_num_notify>(S_2_C_WORLD_CITY_COMMON_BASE_NUM_NOTIFY)),
    unmarked(keep<&G::s_worldCityPrepare>(S_2_C_WORLD_CITY_PREPARE)),
    unmarked(take<world_city_res_guard_time>(S_2_C_WORLD_CITY_RES_GUARD_TIME)),
    unmarked(take<world_city_reward_index>(S_2_C_WORLD_CITY_REWARD_INDEX)),
    take<world_city_master_lost>(S_2_C_WORLD_CITY_MASTER_LOST),
    take<world_city_over>(S_2_C_WORLD_CITY_OVER),
    take<world_city_reward_gain>(S_2_C_WORLD_CITY_REWARD_GAIN),
    unmarked(take<world_city_is_start>(S_2_C_WORLD_CITY_IS_START)),
    keep<&G::s_worldCityPlotlist>(S_2_C_WORLD_CITY_PLOT_LIST),
    unmarked(take<world_city_update_res>(S_2_C_WORLD_CITY_UPDATE_RES)),
};
// The preparation and the three reward entries are dropped at a new login; the stored city map
// isn't.
const Relogin forgetWar{
    [] { forget(G::s_worldCityPrepare, G::s_worldCityLHReward, G::s_worldCityTYReward, G::s_worldCitySLReward); }};

}  // namespace
