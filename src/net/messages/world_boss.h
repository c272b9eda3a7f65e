// The bosses that all servers fight together.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_CrossServerWorldBossPlayerInfo {
    uint32_t damage{}, autoAttackAllowed{}, attacksUsed{}, timesBought{}, autoAttackDone{};
    List<uint32_t> takenIdents;  // of the rewards for achievements
};

}  // namespace Protocol
