// Events that run for a limited time, and other states that the icons on top of the maps show.
#pragma once
#include "net/messages/activities.h"
#include "net/ReportHost.h"

namespace Protocol {

struct Packet_C2S_ActivityInfo {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_INFO;
    uint32_t type{};
};
struct Packet_C2S_ActivityDailyRechargeInfo {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_DAILY_RECHARGE_INFO;
};

// Lucky draws. The special battle uses the same messages.
struct Packet_C2S_ActivityRotaryDrawLoad {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_ROTARY_DRAW_LOAD;
    uint32_t type{};
};
// `unopened` is the number of draws that the player has left, and `bought` how many he has bought. `spent` and `paid`
// are the gold that he has spent and recharged during the event. In the special battle, `unopened` is the number of his
// battle orders, and `spent` the number of his battles.
struct Packet_S2C_ActivityRotaryDrawLoad {
    uint32_t unknown1{};
    int32_t unopened{};
    uint32_t spent{}, paid{}, bought{};
    uint8_t spentChests{}, paidChests{};  // one bit for each chest that the player can open
};
static_assert(wireSize<Packet_S2C_ActivityRotaryDrawLoad> == 22);
struct Packet_S2C_ActivityRotaryDrawThirdLoad : Packet_S2C_ActivityRotaryDrawLoad {
    uint32_t points{};
    std::array<uint32_t, 10> rows{};
    constexpr void walk(auto& io) { io(static_cast<Packet_S2C_ActivityRotaryDrawLoad&>(*this), points, rows); }
};
static_assert(wireSize<Packet_S2C_ActivityRotaryDrawThirdLoad> == 66);

// More rewards for time online, independent of those in activities.h
struct Packet_S2C_OnlineRewardStatus {
    uint32_t minutes{}, secondsPassed{};
    Arrived arrived;
    int64_t left() const { return SecondsLeft<int64_t>{int64_t{60} * minutes - secondsPassed, arrived}.left(); }
};
struct Packet_S2C_DrawOnlineReward {
    uint32_t index{};
};

struct VitalityItem {
    uint8_t id{}, timesDone{};
};
struct Packet_S2C_VitalityInfo {
    uint8_t canCheckIn{};  // 1 if the player can check in now
    uint32_t daysCheckedIn{}, dayRewardsTaken{};
    uint32_t score{}, scoreRewardsTaken{};
    List<VitalityItem, uint8_t> items;
};

struct Packet_S2C_LoadNewTask {  // target tasks, which are goals for new players
    struct Task {
        uint16_t taskId{};
        uint8_t status{};  // 1 if the task is finished
    };
    List<Task, uint8_t> tasks;
};

// The event for players who return after a long time
struct Packet_S2C_BackActivityEventInfo {
    struct Event {
        uint32_t ident{}, progress{};
        uint8_t drawn{};
    };
    uint32_t endTime{};  // server time in seconds
    uint32_t secondValue{};
    List<Event> events;
};

struct Packet_S2C_ActivityInsPass {  // the player's progress in the campaign of an event
    uint32_t campaignId{};
    List<uint32_t, uint8_t, 64> passed;
};

// The cup tournament. `kind` is 1 for the one on the player's own server, and 0 for the one across servers.
struct Packet_S2C_CompetitionStatus {
    uint8_t kind{};
    uint8_t state{};  // 0 or 1 shows the tournament, 2 hides it
    uint32_t startTime{}, endTime{};
    uint8_t signedUp{};
    ReportHost reportHost;
};
struct Packet_S2C_CompetitionServerTime {
    uint32_t serverTime{};
};

struct Packet_S2C_PlunderWarStart {
    uint8_t sponsor{}, target{};  // the attacking country, and the country that it attacks
    CoolDown preparation, duration, dare;
};

struct CropsBattle {
    uint32_t battleId{};
    uint32_t year{};
    uint8_t season{}, hour{}, minute{};
    uint32_t unknown6{}, defenderId{};
    Text<30> attacker, defender;
};
static_assert(wireSize<CropsBattle> == 83);
struct Packet_S2C_MutiBattleMsg {
    uint32_t worldId{};
    List<CropsBattle> battles;
};
struct Packet_S2C_MutiNpcAttackInfo {
    uint32_t allowed{}, used{};
    uint8_t unknown3{};
};

struct Packet_S2C_CrossServerPlunderWarState {
    uint8_t isOpen{};
    Text<60> unknown2;
};
struct Packet_C2S_CrossServerPlunderWarLoadStatus {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_LOAD_STATUS;
};
struct Packet_C2S_CrossServerPlunderWarGetServerTimer {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_GET_SERVER_TIMER;
};
struct Packet_C2S_CityDefenseBattleLoadWeekCreditRank {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_LOAD_WEEK_CREDIT_RANK;
};

}  // namespace Protocol
