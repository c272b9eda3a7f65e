// The bosses that all servers fight together.
#pragma once
#include "net/Message.h"

constexpr uint32_t S_2_C_CROSS_SERVER_WORLD_BOSS_PLAYER_INFO = 3888;

namespace Protocol {

struct Packet_S2C_CrossServerWorldBossPlayerInfo {
    uint32_t damage{}, autoAttackAllowed{}, attacksUsed{}, timesBought{}, autoAttackDone{};
    List<uint32_t> takenIdents;  // of the rewards for achievements
};

}  // namespace Protocol
