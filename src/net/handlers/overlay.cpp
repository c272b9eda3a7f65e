/*
 * Takes in messages from many parts of the game, among them medals, recruited generals, prize
 * wheels, investments and cross-server battles, and writes them to shared globals. The table near
 * the end ties each message to a global, to a function here or to both. The functions do what
 * plain storing can't: they merge with what is already held, pick one of several targets or raise
 * a tip. Some use the flags in s2c_msg, which show that a message still waits to be dealt with.
 * The last two lists name the values to reset at a login and on a change of role.
 */
#include "state/overlay.h"

#include <algorithm>
#include <utility>

#include "app/CCDataUitls.h"
#include "app/DebugLog.h"
#include "config/game_str.h"
#include "config/lookups/entries.h"
#include "net/Handlers.h"
#include "state/cross_server.h"
#include "state/formations.h"
#include "state/generals.h"
#include "state/medals.h"
#include "state/nation.h"
#include "state/recruiting.h"
#include "state/world_boss.h"

using namespace Protocol;

namespace {

void medal_get(const Packet_S2C_GetMedal& medal) {
    debugLog("medalId=%d", medal.medalId);
    G::s_getMedal = medal;
    // Nobody offers to sell it to him any more.
    constexpr uint8_t notOwned = 255;
    // The map's keys are 16 bits wide, hence the cast. A medal that isn't in the map is still
    // stored and listed as new.
    const auto listed = G::medalMap.find(int16_t(medal.medalId));
    if (listed != G::medalMap.end() && listed->second->slot == notOwned) listed->second->slot = 0;
    // A medal that is announced twice appears only once in the list.
    if (!std::ranges::count(G::newMedals, medal.medalId)) G::newMedals.push_back(medal.medalId);
}
// More may come before the player has been told of the first.
void activity_broadcast(const Packet_S2C_ActivityBroadCast& message) {
    auto& rewards = G::s_activityBroadCast.rewards;
    // A lowered flag means the earlier rewards were dealt with, so the list starts afresh. While
    // it is up, rewards add up: broadcasts of 2 and then 1 leave 3. This needs the flag to be
    // raised only after this function has run.
    if (!G::s2c_msg[S_2_C_ACTIVITY_BROADCAST]) rewards.clear();
    rewards.insert(rewards.end(), message.rewards.begin(), message.rewards.end());
}
void city_defense_battle_take_reward_res(const Packet_S2C_CityDefenseBattleTakeRewardRes& reward) {
    // A nonzero result leaves the reward as it was, so it can still be claimed.
    if (reward.result == 0) G::charInfo.battleReward = 0;
}

void add_general_cruited(const Packet_S2C_AddCruitedGenaral& message) {
    // A general without a configuration entry is dropped entirely: no list entry, no stored
    // message and no flag.
    if (!CCDataTools::getGeneralInfo(int(message.generalId))) return;
    // Before the list has been loaded nothing is added to it, and a general already in it isn't
    // added again.
    if (G::isloadRecruitGenerals && !std::ranges::count(G::recruitGeneralList, message.generalId))
        G::recruitGeneralList.push_back(message.generalId);
    G::addres = message;
    // The table registers this handler as unmarked, so the flag goes up only here, once the
    // general is known to exist.
    G::s2c_msg[S_2_C_ADD_GENARAL_CRUITED] = true;
}

void largess_benefit(const Packet_S2C_LargessBenifit&) {
    // Ends the largess that king_largess in nation.cpp stored. The message itself is stored
    // through the table.
    G::kingLargess.amount = 0;
    CCDataUitls::addSystemChatMsg(game_str("politics.common.text2"));
    CCDataUitls::addSystemChatMsg(CCDataUitls::getLargessStr());
}

void master_load_exp(const Packet_S2C_LoadMasterExp& master) {
    // The first message has no earlier level to be compared with, so it only clears this flag and
    // raises no tip.
    const bool isFirst = std::exchange(G::s_isFirstGetInfo, false);
    // This must come before the new message is stored below. With level 4 held, an arriving 5
    // raises the tip and another 4 doesn't.
    if (!isFirst && master.level > G::s_loadMasterExp.level) G::s_isNeedShowTip = true;
    G::s_isNeedUpdateExp = true;
    G::s_loadMasterExp = master;
}
void send_master_img(const Packet_S2C_SendMasterImg&) { G::s_changeMasterHead = true; }

void load_Investment_Info(const Packet_S2C_InvestmentInfo& info) {
    // Gold and silver have separate globals, so news of one doesn't overwrite the other. Other
    // kinds are ignored.
    if (info.kind == Packet_C2S_Investment_Info::Gold) G::s_investInfoStatus = info;
    if (info.kind == Packet_C2S_Investment_Info::Silver) G::s_silverInvestInfoStatus = info;
}

// The wheel stops at a slot.
void turnWheel(uint32_t slot, const std::vector<Reward>& rewards, size_t won) {
    // An index past the end adds no reward, but the wheel still turns.
    if (won < rewards.size()) G::spinRewardTextVector.push_back(rewards[won]);
    // Ten slots of 36 degrees make a full turn. Slot 3 gives 108, and so does slot 13.
    G::spinWinRotate = int32_t(slot % 10 * 36);
}
// Here the slot is also the index of the reward.
void activity_rotary_draw(const Packet_S2C_ActivityRotaryDraw& draw) { turnWheel(draw.slot, G::saveReword, draw.slot); }
void activity_rotary_draw_third(const Packet_S2C_ActivityRotaryDrawThird& draw) {
    const auto& slots = G::s_sevenSpinReward;
    // Each slot of this wheel has its own list of rewards, and the row picks one from it. A slot
    // out of range gets an empty list, so nothing is won.
    turnWheel(draw.slot, draw.slot < slots.size() ? slots[draw.slot] : std::vector<Reward>(), draw.row);
    // The extra rewards come after the one that was won.
    G::spinRewardTextVector.insert(G::spinRewardTextVector.end(), G::s_getRewardExt.begin(), G::s_getRewardExt.end());
}

void cross_server_battle_attend(const Packet_S2C_CrossServerBattleAttendResponse& response) {
    // It tells where he stands; what came before is of his last stay.
    if (!G::s_isInCSBattle) G::s2c_msg[S_2_C_CROSS_SERVER_BATTLE_UPDATE_PLAYER_RESPONSE] = false;
    G::s_csAttendResponse = response;
    G::s_csSelfCountryCredit = int32_t(response.countryCredit);
    // Skills are numbered 1 to 5 and stored from index 0, so skill 3 sets entry 2. Clearing first
    // drops skills that the response no longer names; 0 or 6 is skipped.
    G::cs_curSkills.assign(5, false);
    for (const uint8_t skill : response.skills)
        if (skill >= 1 && skill <= 5) G::cs_curSkills[skill - 1u] = true;
}

void cross_server_world_boss_status(const Packet_S2C_CrossServerWorldBossStatus& status) {
    // States 1 and 2 leave the tip as it is; they don't take it back.
    if (status.state != 1 && status.state != 2) G::s_crossServerWorldBossNeedShowTip = true;  // when he comes back
}

// Entries with both a global and a function leave the storing to the table, so those functions
// don't store the message themselves.
const Handlers overlay{
    keep<&G::s_globalCompensationInfo>(S_2_C_GlOBAL_COMPENSATION_INFO),
    keep<&G::s_globalCompensationDraw>(S_2_C_GlOBAL_COMPENSATION_DRAW),
    unmarked(take<add_general_cruited>(S_2_C_ADD_GENARAL_CRUITED)),
    take<medal_get>(S_2_C_MEDAL_GET),
    mark(S_2_C_DRAW_VIP_REWARD),
    take<cross_server_battle_attend>(S_2_C_CROSS_SERVER_BATTLE_ATTEND_RESPONSE),
    keep<&G::loadmainInfo>(S_2_C_LOAD_MAIN_INFO),
    keep<&G::largessBenifit, largess_benefit>(S_2_C_LARGESS_BENIFIT),
    take<activity_broadcast>(S_2_C_ACTIVITY_BROADCAST),
    keep<&G::spinRotaryDraw, activity_rotary_draw>(S_2_C_ACTIVITY_ROTARY_DRAW),
    keep<&G::g_activityRotaryDrawThird, activity_rotary_draw_third>(S_2_C_ACTIVITY_ROTARY_DRAW_THIRD),
    keep<&G::hangUpInfo>(S_2_C_SEA_AGGRESSION_HANG_UP_INFO),
    keep<&G::activityShakeInfo>(S_2_C_LOAD_ACTIVITY_SHAKE_INFO),
    keep<&G::activeShakeReward>(S_2_C_ACTIVITY_SHAKE),
    mark(S_2_C_SHAKE_FAILED),
    take<load_Investment_Info>(S_2_C_INVESTMENT_INFO),
    keep<&G::s_cityBattleTakeRewardRes, city_defense_battle_take_reward_res>(S_2_C_CITY_DEFENSE_BATTLE_TAKE_REWARD_RES),
    keep<&G::s_loadMasterInfo>(S_2_C_MASTER_LOAD_ALL_INFO),
    take<master_load_exp>(S_2_C_MASTER_LOAD_EXP),
    keep<&G::s_sendMasterImg, send_master_img>(S_2_C_MASTER_SEND_IMG),
    keep<&G::s_crossServerCorpsBattleReward>(S_2_C_CROSS_SERVER_CORPS_BATTLE_REWARD),
    keep<&G::s_crossServerPlunderWarStatus>(S_2_C_CROSS_SERVER_PLUNDER_WAR_STATUS),
    keep<&G::s_crossServerPlunderWarSendWeekReward>(S_2_C_CROSS_SERVER_PLUNDER_WAR_SEND_WEEK_REWARD),
    mark(S_2_C_CROSS_SERVER_PLUNDER_WAR_TAKE_REWARD),
    keep<&G::s_crossServerPlunderWarGetServerTimer>(S_2_C_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER),
    mark(S_2_C_CROSS_SERVER_PLUNDER_WAR_BATTLE_START),
    keep<&G::s_crossInstanceInfo>(S_2_C_CROSS_INSTANCE_INFO),
    keep<&G::s_crossServerWorldBossStatus, cross_server_world_boss_status>(S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS),
};
// The master's level isn't in this list but in the next, so a level gained between two logins of
// the same role can still raise the tip.
const Until NAMELESS(EachLogin, G::broadPoint, G::broadMsgNums, G::s_isShowVipUPLvl, G::s_isNeedShowTip,
                     G::s_isNeedUpdateExp, G::s_crossInstanceInfo, G::spinRewardTextVector, G::s_isGetDiscountInfo);
// These outlast a new login of the same role. The level and the first-message flag belong
// together: without the flag's reset, a new role's first level would be compared with one that
// isn't its own.
const Until NAMELESS(AnotherRole, G::s_isChallenge, G::s_isKingFight, G::s_loadMasterExp, G::newMedals,
                     G::s_changeMasterHead, G::s_investInfoStatus, G::s_silverInvestInfoStatus, G::s_csAttendResponse,
                     G::isHaveRewardSpinBox, G::s_isFirstGetInfo, G::broadMsgInterval, G::s_sevenSpinReward,
                     G::saveReword, G::s_getRewardExt, G::s_autoOpenBoxTimes, G::s_isFoodNotice, G::s_isGesteNotice,
                     G::s_isMoneyMaxNotice);

}  // namespace
