// Two tournaments with 64 places each. The code calls the arena ring (type 0) the challenge cup, and the battle for the
// throne (type 1) the king's cup.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

template <uint32_t Id>
struct CupRequest {
    static constexpr uint32_t cmdId = Id;
    uint8_t cupType{};
};
using Packet_C2S_EnterChallengeCup = CupRequest<C_2_S_ENTER_CHALLENGE_CUP>;
using Packet_C2S_JoinChallengeCup = CupRequest<C_2_S_JOIN_CHALLENGE_CUP>;
using Packet_C2S_GetChallengeCupReward = CupRequest<C_2_S_GET_CHALLENGECUP_REWARD>;
using Packet_C2S_CloseChallenge = CupRequest<C_2_S_CLOSE_CHALLENGE_CUP>;
using Packet_C2S_RequestTop64 = CupRequest<C_2_S_REQUEST_TOP64>;

// A player's name. The messages reserve 36 bytes for it, but the last one never belongs to the name.
struct CupName : Text<36> {
    using Text::Text;
    std::string str() const { return Text::str().substr(0, 35); }
};

struct ChipChallengeInfo {
    CupName name;
    std::array<uint32_t, 3> counts{};  // stakes on this player while eight, four and two players were left
};
struct Packet_S2C_EnterChallengeCup {
    enum Status { Registration, LastEight = 3, LastFour, LastTwo, Closed = 255 };

    uint8_t cupType{}, status{};  // `status` is `Closed`, or the number of finished rounds, up to 5
    CoolDown closedTime, roundTime;
    uint8_t joined{};
    CoolDown applyTime;
    uint8_t staked{};
    CoolDown spareTime;
    uint8_t stakeSettled{}, unknown21{};
    CupName stakedName, headlineName;
    int32_t headlineCount{};
    uint8_t myStage{};
    List<ChipChallengeInfo> stakes;
};
struct Packet_S2C_ChallengeCupResult {
    uint8_t cupType{}, status{};
    CoolDown closedTime, roundTime, applyTime, spareTime;
};

// Joining a cup, and challenging the holders of its 64 places. `NoCupPlace` means that the player has no place.
constexpr uint8_t NoCupPlace = 255;
struct Packet_S2C_JoinChallengeCup {
    uint8_t cupType{}, result{}, place{};
};
struct Packet_S2C_RequestTop64 {
    uint8_t cupType{}, myPos = NoCupPlace;
    // Seconds until each taken place can be challenged again. The handler moves them to `ChallengeCup::cdTime`.
    List<CoolDown, uint8_t> coolDowns;
};
struct Packet_S2C_ChallengeCount {
    uint8_t cupType{}, count{};
};
struct Packet_C2S_DareChallenger {
    static constexpr uint32_t cmdId = C_2_S_DARE_CHALLENGER;
    uint8_t cupType{}, place{};
};
struct Packet_S2C_DareChallenger {
    uint8_t cupType{};
    // `side`: 0 if the player was the challenger, 1 if he was challenged. `result`: 0 if he has won.
    uint8_t side{}, result{};
    uint64_t reportId{};
    CoolDown coolDown;
};
struct ChallengerInfo {
    uint8_t pos{};
    CupName name;
};
struct Packet_S2C_ChallengeName {
    uint8_t cupType{};
    Block<ChallengerInfo, 1800> holders;
};

// The fights
struct Packet_C2S_LoadCupBattle {
    static constexpr uint32_t cmdId = C_2_S_LOAD_CUP_BATTLE;
    uint8_t cupType{}, roundMask{};
};
struct ChallengeBattleInfo {
    uint8_t round{}, winnerCountry{};
    CupName winnerName;
    uint8_t loserCountry{};
    CupName loserName;  // empty if the winner had no opponent
    uint64_t reportId{};
};
static_assert(wireSize<ChallengeBattleInfo> == 87);
struct Packet_S2C_CupBattleInfo {
    uint8_t cupType{};
    Block<ChallengeBattleInfo, 1800> fights;
};

// Stakes and rewards
struct Packet_C2S_ChipMoney {
    static constexpr uint32_t cmdId = C_2_S_CHIP_MONEY;
    uint8_t cupType{};
    PlayerName name;
};
struct Packet_S2C_ChipMoney {
    uint8_t cupType{}, result{};
};
struct Packet_S2C_ChipInCount {
    uint8_t cupType{}, status{};
    CupName name;
    uint32_t count{};
};
struct Packet_S2C_ChipInStat {
    uint8_t cupType{}, settled{};
};
struct Packet_C2S_AUTOCHIPMONEY {
    static constexpr uint32_t cmdId = C_2_S_AUTO_CHIP_MONEY;
};
struct Packet_S2C_AutoChipMoneyState {
    uint32_t state{}, unknown2{};  // `state` is 1 if the player's stakes are placed automatically
};
struct Packet_S2C_GetChallengeCupReward {
    uint8_t cupType{}, unknown2{};
    // `result`: 0 if the reward is only for the player's stake, 1 if he took part himself and has reached `stage`.
    uint8_t result{}, stage{};
    int32_t silver{}, gold{}, merit{}, unknown4{}, prestige{};
};

// The general who duels for the player in the challenge cup
struct Packet_C2S_SetMainGeneral {
    static constexpr uint32_t cmdId = C_2_S_SET_MAIN_GENERAL;
    uint32_t generalId{};
};
struct Packet_S2C_SetMainGeneral {
    uint8_t result{};
    uint32_t generalId{};
};

}  // namespace Protocol
