// The trials tower: the player's progress, and fights against the guards of a floor.
#pragma once
#include "net/Capped.h"

namespace Protocol {

struct Packet_C2S_LoadTrialsTowerInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_TRIALS_TOWER_INFO;
};
struct TowerRankEntry {
    uint32_t level{};
    Text<36> name;
    uint8_t country{};
};
static_assert(wireSize<TowerRankEntry> == 43);
struct Packet_S2C_LoadTrialsTowerInfo {
    uint32_t topFloor{};  // the highest floor that the player has passed
    Capped<TowerRankEntry, uint16_t, 10> ranking;
};

struct Packet_C2S_AttackTrialsTowerNpc {
    static constexpr uint32_t cmdId = C_2_S_ATTACK_TRIALS_TOWER_NPC;
    uint32_t floor{}, npcIdent{};
};
struct Packet_S2C_AttackTrialsTowerNpc {
    uint8_t result{};  // 0 if the player has won
    uint32_t value{};
    uint64_t reportId{};
    uint32_t soulGain{}, secondGain{}, thirdGain{}, lastValue{};
};
static_assert(wireSize<Packet_S2C_AttackTrialsTowerNpc> == 29);

struct Packet_C2S_TowerInspire {
    static constexpr uint32_t cmdId = C_2_S_TOWER_INSPIRE;
    uint8_t kind{};  // 1 to pay with gold
};
struct Packet_S2C_TowerInspire {
    uint8_t result{};  // 0 for success
    uint8_t level1{}, level2{};
};

struct Packet_C2S_LeaveTrialsTower {
    static constexpr uint32_t cmdId = C_2_S_LEAVE_TRIALS_TOWER;
};

}  // namespace Protocol
