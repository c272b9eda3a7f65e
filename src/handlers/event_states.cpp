// Stores the states of events, tasks and battles, for example for the icons on top of the maps.
#include "state/event_states.h"

#include "config/game_str.h"
#include "config/lookups/worldMap.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/daily_tasks.h"
#include "net/messages/events.h"
#include "net/send.h"
#include "state/CCDataUitls.h"
#include "state/chat.h"
#include "state/GlobelValue.h"

using namespace Protocol;

namespace {

// Removes the finished task even if the player has closed its dialog meanwhile.
void draw_new_task_reward(const uint16_t& taskId) {
    std::erase_if(G::targetTask.tasks, [&](const auto& task) { return task.taskId == taskId; });
}
void draw_online_reward(const Packet_S2C_DrawOnlineReward& drawn) {
    G::onlineRewardStatus = {drawn.index, 0, {Arrived::now()}};
}

void vitality_info(const Packet_S2C_VitalityInfo& info) {
    G::vitalityInfo = info;
    G::vitalityOnDo.clear();
    for (VitalityItem& item : G::vitalityInfo.items) G::vitalityOnDo[item.id] = &item;
}

void competition_status(const Packet_S2C_CompetitionStatus& status) {
    G::s_competitionStatus[status.kind == 1 ? 0 : 1] = status;
}
void competition_server_time(const Packet_S2C_CompetitionServerTime& time) {
    G::s_competitionFixServerTimeDelta = int32_t(time.serverTime - Arrived::now());
}

void plunder_war_start(const Packet_S2C_PlunderWarStart& war) {
    const auto known = std::ranges::find(G::plunderWars, war.sponsor, &Packet_S2C_PlunderWarStart::sponsor);
    const char* news = war.preparation.left() ? "dialog.plunder.text5" : "dialog.plunder.text6";
    if (war.preparation.left() || war.duration.left())
        CCDataUitls::addSystemChatMsg("[" + CCDataTools::getCountryType(war.sponsor) + "]" +
                                      game_str("dialog.plunder.text4") + "[" + CCDataTools::getCountryType(war.target) +
                                      "]" + game_str(news));
    if (known == G::plunderWars.end())
        G::plunderWars.push_back(war);
    else
        *known = war;
    if (war.sponsor != G::charInfo.country) return;
    G::pluderwarStart = war;
    G::s2c_msg[S_2_C_PLUNDER_WAR_START] = true;
}

// Keeps one entry for each city with group battles. A message without battles removes the city's entry.
void mutil_battle_msg(const Packet_S2C_MutiBattleMsg& message) {
    auto& all = G::mutiBattleMsgs;
    const auto known = std::ranges::find(all, message.worldId, &Packet_S2C_MutiBattleMsg::worldId);
    if (!message.battles.empty()) {
        known == all.end() ? all.push_back(message) : void(*known = message);
        return;
    }
    if (known == all.end()) return;
    if (known - all.begin() == G::multiBattleIndex) G::multiBattleIndex = -1;
    all.erase(known);
}

void festival_Activity_DrawReward(const uint8_t& result) {
    if (result == 0) G::s2c_msg[S_2_C_FESTIVAL_ACTIVITY_DRAW_REWARD] = true;
}

const Handlers NAMELESS{
    take<mutil_battle_msg>(S_2_C_MUTIL_BATTLE_MSG),
    keep<&G::targetTask>(S_2_C_LOAD_NEW_TASK),
    take<draw_new_task_reward>(S_2_C_DRAW_NEW_TASK_REWARD),
    keep<&G::s_backActivityEventInfo>(S_2_C_BACK_ACTIVITY_EVENT_INFO),
    keep<&G::onlineRewardStatus>(S_2_C_ONLINE_REWARD_STATUS),
    keep<&G::s_drawOnlineReward, draw_online_reward>(S_2_C_DRAW_ONLINE_REWARD),
    keep<&G::m_mutiNpcAttackInfo>(S_2_C_MUTI_NPC_ATTACK_INFO),
    unmarked(take<plunder_war_start>(S_2_C_PLUNDER_WAR_START)),
    take<vitality_info>(S_2_C_VITALITY_INFO),
    keep<&G::activity_cam_info>(S_2_C_ACTIVITY_INSTANCE_INFO),
    keep<&G::spinRotaryDrawLoad>(S_2_C_ACTIVITY_ROTARY_DRAW_LOAD),
    keep<&G::g_activityRotaryDrawThirdLoad>(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD_LOAD),
    unmarked(take<festival_Activity_DrawReward>(S_2_C_FESTIVAL_ACTIVITY_DRAW_REWARD)),
    mark(S_2_C_WORLD_CITY_START),
    take<competition_status>(S_2_C_COMPETITION_STATUS),
    keep<&G::s_competitionServerTime, competition_server_time>(S_2_C_COMPETITION_SERVER_TIME),
    keep<&G::s_crossServerPlunderWarState>(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATE),
};
const Until NAMELESS(EachLogin, G::plunderWars, G::mutiBattleMsgs, G::vitalityInfo, G::vitalityOnDo,
                     G::s_crossServerPlunderWarState);
const Until NAMELESS(AnotherRole, G::pluderwarStart, G::s_competitionStatus);
const Until NAMELESS(NewDay, [] { send(Packet_C2S_LoadVitality()); });

}  // namespace
