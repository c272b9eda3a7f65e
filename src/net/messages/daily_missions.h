// What the hub of the daily activities asks for, and the answers that its neighbours are entered with.
#pragma once
#include "net/Message.h"

constexpr uint32_t C_2_S_TOURNAMENT_LOAD = 8001;
constexpr uint32_t S_2_C_TOURNAMENT_LOAD = 8002;

namespace Protocol {

// The league
struct Packet_C2S_TournamentLoad {
    static constexpr uint32_t cmdId = C_2_S_TOURNAMENT_LOAD;
};
struct Packet_S2C_TournamentLoad {
    uint32_t secondsLeft{};
    int16_t state{};
    uint32_t unknown3{};
    int16_t rank{};
    std::array<uint32_t, 2> points{};  // by which the rewards and their limits are looked up
    uint32_t count{};
};
static_assert(wireSize<Packet_S2C_TournamentLoad> == 24);

// The ancient battle
struct CrossInsPlayerInfo {
    uint64_t id{};  // on his server
    int32_t figure{}, level{};
    int32_t timeMark{};  // by the server's clock, -1 for none
    int32_t progress{};
    Text<36> name;
    Text<30> serverName;
    Text<48> label;
};
static_assert(wireSize<CrossInsPlayerInfo> == 144);
struct Packet_S2C_CrossInstancePlayerInfo {
    uint32_t unknown1{};
    int32_t endTime{}, count{}, currentStep{};
    uint32_t attackTimes{};
    List<CrossInsPlayerInfo, int32_t> players;
};

}  // namespace Protocol
