// States that the icons of the overlay show.
#include "app/CCDataUitls.h"
#include "app/Relogin.h"
#include "config/game_str.h"
#include "config/lookups/worldMap.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/events.h"

using namespace Protocol;
using G = GlobelValue;

Packet_S2C_ActivityRotaryDrawLoad G::spinRotaryDrawLoad;
Packet_S2C_ActivityRotaryDrawThirdLoad G::g_activityRotaryDrawThirdLoad;
Packet_S2C_OnlineRewardStatus G::onlineRewardStatus;
Packet_S2C_DrawOnlineReward G::s_drawOnlineReward;
Packet_S2C_VitalityInfo G::vitalityInfo;
Packet_S2C_LoadNewTask G::targetTask;
Packet_S2C_BackActivityEventInfo G::s_backActivityEventInfo;
Packet_S2C_ActivityInsPass G::activity_cam_info;
// Slot 0 is for kind 1, slot 1 for any other, so that the two do not overwrite each other.
Packet_S2C_CompetitionStatus G::s_competitionStatus[2];
Packet_S2C_CompetitionServerTime G::s_competitionServerTime;
Packet_S2C_PlunderWarStart G::pluderwarStart;
std::vector<Packet_S2C_PlunderWarStart> G::plunderWars;
std::vector<Packet_S2C_MutiBattleMsg> G::mutiBattleMsgs;
Packet_S2C_MutiNpcAttackInfo G::m_mutiNpcAttackInfo;
Packet_S2C_CrossServerPlunderWarState G::s_crossServerPlunderWarState;

namespace {

void draw_online_reward(const Packet_S2C_DrawOnlineReward& drawn) {
    G::s_drawOnlineReward = drawn;
    // The status is rebuilt here from the index drawn and the time of arrival, without waiting for
    // message 2669.
    G::onlineRewardStatus = {drawn.index, 0, {Arrived::now()}};
}

void vitality_info(const Packet_S2C_VitalityInfo& info) {
    G::vitalityInfo = info;
    // The map points into the stored items, which the assignment above has just replaced, so its
    // old pointers must go. The loop runs over the stored copy and not over the message, whose
    // items need not outlive this call.
    G::vitalityOnDo.clear();
    for (VitalityItem& item : G::vitalityInfo.items) G::vitalityOnDo[item.id] = &item;
}

// The content of the message is not read: its arrival alone empties the task, until 2405 brings
// another.
void draw_new_task_reward(const uint16_t&) { G::targetTask = {}; }

void competition_status(const Packet_S2C_CompetitionStatus& status) {
    G::s_competitionStatus[status.kind == 1 ? 0 : 1] = status;
}
void competition_server_time(const Packet_S2C_CompetitionServerTime& time) {
    G::s_competitionServerTime = time;
    // Server time minus the time of arrival, positive when the server is ahead: 1000 against 990
    // gives 10.
    G::s_competitionFixServerTimeDelta = int32_t(time.serverTime - Arrived::now());
}

void plunder_war_start(const Packet_S2C_PlunderWarStart& war) {
    // With preparation time left the war is announced by text5, after that by text6. If
    // preparation and duration are both over, no chat message is added, but the war is still
    // stored below.
    const char* news = war.preparation.left() ? "dialog.plunder.text5" : "dialog.plunder.text6";
    if (war.preparation.left() || war.duration.left())
        CCDataUitls::addSystemChatMsg("[" + CCDataTools::getCountryType(war.sponsor) + "]" +
                                      game_str("dialog.plunder.text4") + "[" + CCDataTools::getCountryType(war.target) +
                                      "]" + game_str(news));
    // One entry for each sponsor: a second message from the same country replaces its first.
    const auto known = std::ranges::find(G::plunderWars, war.sponsor, &Packet_S2C_PlunderWarStart::sponsor);
    if (known == G::plunderWars.end())
        G::plunderWars.push_back(war);
    else
        *known = war;
    // The list above holds the wars of all countries, but pluderwarStart only one that the
    // player's own country sponsors. The message is registered as unmarked, so the flag is set by
    // hand for that case alone.
    if (war.sponsor != G::charInfo.country) return;
    G::pluderwarStart = war;
    G::s2c_msg[2845] = true;
}

// One entry for each city of the world, as long as there are battles.
void mutil_battle_msg(const Packet_S2C_MutiBattleMsg& message) {
    auto& all = G::mutiBattleMsgs;
    const auto known = std::ranges::find(all, message.worldId, &Packet_S2C_MutiBattleMsg::worldId);
    if (known == all.end()) return all.push_back(message);
    // Replaced in place, so the entry keeps its position and multiBattleIndex still points to it.
    if (!message.battles.empty()) {
        *known = message;
        return;
    }
    // If the entry to be removed is the selected one, the selection is cleared. This has to come
    // before the erase, after which known is no longer valid.
    if (known - all.begin() == G::multiBattleIndex) G::multiBattleIndex = -1;
    all.erase(known);
}

void festival_Activity_DrawReward(const uint8_t& result) {
    // Registered as unmarked, so any result other than 0 leaves the flag as it was.
    if (result == 0) G::s2c_msg[3069] = true;
}

const Handlers NAMELESS{
    take<mutil_battle_msg>(2254),
    keep<&G::targetTask>(2405),
    take<draw_new_task_reward>(2406),
    keep<&G::s_backActivityEventInfo>(2421),
    keep<&G::onlineRewardStatus>(2669),
    take<draw_online_reward>(2670),
    keep<&G::m_mutiNpcAttackInfo>(2693),
    unmarked(take<plunder_war_start>(2845)),
    take<vitality_info>(2887),
    keep<&G::activity_cam_info>(2911),
    keep<&G::spinRotaryDrawLoad>(2916),
    keep<&G::g_activityRotaryDrawThirdLoad>(2925),
    unmarked(take<festival_Activity_DrawReward>(3069)),
    mark(3336),
    take<competition_status>(3509),
    take<competition_server_time>(3514),
    keep<&G::s_crossServerPlunderWarState>(3766),
};
// The vitality map must go with the info it points into. The lists of wars and battles are emptied
// because their handlers update entry by entry, so one that ended during the lost connection would
// otherwise remain.
const Relogin forgetEvents{[] {
    forget(G::vitalityInfo, G::vitalityOnDo, G::plunderWars, G::mutiBattleMsgs, G::targetTask, G::onlineRewardStatus);
}};

}  // namespace
