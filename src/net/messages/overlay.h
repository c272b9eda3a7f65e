// What the overlay of the maps asks for and is told: gifts, events that it leads to, and the player's own level.
#pragma once
#include "net/CoolDown.h"

constexpr uint32_t C_2_S_VIEW_PROMPT = 91;
constexpr uint32_t C_2_S_GLOBAL_COMPENSATION_DRAW = 93;
constexpr uint32_t C_2_S_DRAW_VIP_REWARD = 545;
constexpr uint32_t C_2_S_INVESTMENT_INFO = 838;
constexpr uint32_t C_2_S_LOAD_SMELT_INFO = 1320;
constexpr uint32_t C_2_S_MASTER_LOAD_ALL_INFO = 1429;
constexpr uint32_t C_2_S_MASTER_LOAD_EXP = 1432;
constexpr uint32_t C_2_S_CROSS_SERVER_CORPS_BATTLE_REWARD = 1463;
constexpr uint32_t C_2_S_CROSS_SERVER_PLUNDER_WAR_TAKE_REWARD = 1509;
constexpr uint32_t C_2_S_CROSS_INSTANCE_ENTER = 1549;
constexpr uint32_t S_2_C_CROSS_SERVER_WORLD_BOSS_STATUS = 3887;

namespace Protocol {

// The player has seen that he reached a new VIP level.
struct Packet_C2S_ViewPrompt {
    static constexpr uint32_t cmdId = C_2_S_VIEW_PROMPT;
};
struct Packet_C2S_EnterInstance {
    static constexpr uint32_t cmdId = C_2_S_ENTER_INSTANCE;
    uint8_t mode{};  // 1 for the campaigns of the harbour
    uint32_t campaignId{};
};
static_assert(4 + wireSize<Packet_C2S_EnterInstance> == 9);

// What everybody gets for a failure of the servers.
struct Packet_S2C_GlobalCompensationInfo {
    uint32_t until{};  // in the server's time; 0 once it is taken
};
struct Packet_C2S_GlobalCompensationDraw {
    static constexpr uint32_t cmdId = C_2_S_GLOBAL_COMPENSATION_DRAW;
};
struct Packet_S2C_GlobalCompensationDraw {
    std::array<int32_t, 24> amounts{};  // of the kinds 1 to 19 and 21 to 25
};
static_assert(wireSize<Packet_S2C_GlobalCompensationDraw> == 96);

struct Packet_C2S_DrawVipReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_VIP_REWARD;
};
struct Packet_S2C_GetMedal {
    uint32_t medalId{};
};
struct Packet_S2C_ActivityBroadCast {
    struct Reward {
        int32_t type{}, value{}, count{};
    };
    List<Reward> rewards;
};
struct Packet_S2C_AddCruitedGenaral {
    uint32_t generalId{};
};

// The king's gifts to his country, and its offices.
struct Packet_C2S_DrawLargessReward {
    static constexpr uint32_t cmdId = C_2_S_DRAW_LARGESS_REWARD;
};
struct Packet_S2C_LargessBenifit {
    std::array<int32_t, 4> amounts{};
};
struct Packet_C2S_LoadMainInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_MAIN_INFO;
};
struct Packet_S2C_LoadMainInfo {
    enum Standing : uint8_t { May, LacksLevel, LacksKing, HoldsNoOffice };
    struct Officer {
        Text<36> name;
        uint32_t officer{};
        uint8_t hasRights{};
    };
    uint8_t standing{};
    uint32_t officer{};
    List<Officer, uint8_t> officers;
};

// The master
struct Packet_C2S_MasterLoadAllInfo {
    static constexpr uint32_t cmdId = C_2_S_MASTER_LOAD_ALL_INFO;
};
struct Packet_S2C_LoadMasterInfo {
    enum Branch { Attack, Defence, Economy, Universal, Strategy };
    struct Skill {
        uint8_t branch{};
        uint16_t skillId{}, points{};
    };
    uint16_t unknown1{}, unknown2{};
    uint32_t unknown3{};
    uint16_t openBranches{};
    std::array<uint16_t, 5> pointsLeft{};  // by branch
    List<Skill> skills;
};
struct Packet_C2S_MasterLoadExp {
    static constexpr uint32_t cmdId = C_2_S_MASTER_LOAD_EXP;
};
struct Packet_C2S_LoadSmeltInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_SMELT_INFO;
};
struct Packet_S2C_LoadMasterExp {
    uint16_t level{};
    uint32_t experience{};
};
struct Packet_S2C_SendMasterImg {  // the portrait he wears now
    uint16_t kind{}, id{};
};

// Pirates attack the harbour. The player may let his defence run by itself.
struct Packet_C2S_SeaAggressionHangUp {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_HANG_UP;
    uint32_t option{};  // 1 to 3, 0 to defend it himself
};
struct Packet_C2S_SeaAggressionHangUpInfo {
    static constexpr uint32_t cmdId = C_2_S_SEA_AGGRESSION_HANG_UP_INFO;
};
struct Packet_S2C_SeaAggressionHangUpInfo {
    static constexpr uint8_t IsOver = 1, RunsByItself = 2;
    uint8_t pirate_aggression_state{};  // these marks and, in its upper half, the mark of the option: 2, 4 or 8
    uint32_t hours{}, minutes{};
};

// The rider
struct Packet_C2S_LOAD_ACTIVITY_SHAKE_INFO {
    static constexpr uint32_t cmdId = C_2_S_LOAD_ACTIVITY_SHAKE_INFO;
};
struct Packet_S2C_ActivityShake {
    uint16_t type1{};
    int32_t value1{};
    uint16_t type2{};
    int32_t value2{};
    uint16_t multiple{};
};
static_assert(wireSize<Packet_S2C_ActivityShake> == 14);
struct Packet_S2C_LoadActivityShakeInfo {
    uint16_t freeShakes{};  // a day
    uint16_t price{}, priceStep{}, highestPrice{};
    uint32_t shakesToday{};
    CoolDown end;
    Packet_S2C_ActivityShake lastReward;
};
static_assert(wireSize<Packet_S2C_LoadActivityShakeInfo> == 30);
struct Packet_C2S_ACTIVITY_SHAKE {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_SHAKE;
};

struct Packet_C2S_Investment_Info {
    static constexpr uint32_t cmdId = C_2_S_INVESTMENT_INFO;
    enum Kind : uint8_t { Gold = 27, Silver = 34 };
    uint8_t kind{};
};
struct Packet_S2C_InvestmentInfo {
    uint8_t kind{};
    uint32_t state{};
};

// Wheels of fortune
struct Packet_S2C_ActivityRotaryInfo {
    int64_t startTime{}, endTime{};
    std::string text;  // JSON
};
struct Packet_C2S_ActivityRotaryDraw {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_ROTARY_DRAW;
    uint32_t activityType{};
};
struct Packet_C2S_activity_rotary_draw_info {
    static constexpr uint32_t cmdId = C_2_S_ACTIVITY_ROTARY_DRAW_INFO;
};
struct Packet_S2C_ActivityRotaryDraw {
    uint32_t unknown1{}, slot{};
};
struct Packet_S2C_ActivityRotaryDrawThird {
    uint32_t slot{}, row{}, points{};
};

// The travel board
struct Packet_C2S_EnterTravelWorld {
    static constexpr uint32_t cmdId = C_2_S_ENTER_TRAVEL_WORLD;
};

// Wars
struct Packet_C2S_CityDefenseBattleTakeReward {
    static constexpr uint32_t cmdId = C_2_S_CITY_DEFENSE_BATTLE_TAKE_REWARD;
};
struct Packet_S2C_CityDefenseBattleTakeRewardRes {
    uint8_t result{};  // 0 where it is his
    uint32_t value1{}, value2{};
};
struct Packet_C2S_WorldCityRewardGain {
    static constexpr uint32_t cmdId = C_2_S_WORLD_CITY_REWARD_GAIN;
    uint32_t kind{};
};
struct Packet_C2S_CrossServerBattleAttend {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_ATTEND;
};
struct Packet_C2S_CrossServerBattleLeave {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_BATTLE_LEAVE;
};
struct Packet_S2C_CrossServerBattleAttendResponse {
    enum Result : uint8_t { Accepted, Refused = 2 };
    uint8_t result{};
    uint8_t mapId{}, x{}, y{};
    uint32_t credit{}, countryCredit{}, coolTime{};
    uint8_t attackLevel{}, defenceLevel{}, buffLevel{};
    List<uint8_t, uint8_t> skills;  // 1 to 5
};
struct Packet_C2S_CrossServerCorpsBattleReward {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_CORPS_BATTLE_REWARD;
    enum Action : uint32_t { Ask, Take };
    uint32_t action{};
};
struct Packet_S2C_CrossServerCorpsBattleReward {
    int32_t state = -1;  // -1 where there is none
    uint32_t rank{}, score{}, isLeader{};
};
struct Packet_C2S_CrossServerPlunderWarTakeReward {
    static constexpr uint32_t cmdId = C_2_S_CROSS_SERVER_PLUNDER_WAR_TAKE_REWARD;
};
struct Packet_S2C_CrossServerPlunderWarSendWeekReward {
    uint32_t reward{};  // 0 for none
};
struct Packet_S2C_CrossServerPlunderWarStatus {
    enum : uint8_t { Fighting, SignUp, SignedUp, Closed, Unknown = 255 };
    uint8_t status{Unknown};
    CoolDown signupLeft, nextSignupLeft;
};
struct Packet_S2C_CrossServerPlunderWarGetServerTimer {
    uint32_t serverTime{}, endTime{};  // in the server's time
};
struct Packet_S2C_CrossServerWorldBossStatus {
    uint32_t state{}, unknown2{};  // 1 or 2 while it can be fought
};
struct Packet_C2S_CrossInstanceEnter {
    static constexpr uint32_t cmdId = C_2_S_CROSS_INSTANCE_ENTER;
};
struct Packet_S2C_CrossInstanceInfo {
    int32_t isReady{};
    int32_t endTime = -1;  // -1 while there is none
};

// The maps
struct Packet_C2S_AreaGetMaxSeqNo {
    static constexpr uint32_t cmdId = C_2_S_AREA_GETMAXSEQNO;
    uint32_t worldId{};
};
struct Packet_C2S_WorldData {
    static constexpr uint32_t cmdId = C_2_S_WORLD_DATA;
};
struct Packet_C2S_BosomFriendSysInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_SYS_INFO;
};
struct Packet_C2S_BosomFriendPersonalInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_PERSONAL_INFO;
    uint32_t womanId{};
};

}  // namespace Protocol
