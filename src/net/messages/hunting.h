// The hunting ground, where the player shoots animals.
#pragma once
#include "net/Message.h"

namespace Protocol {

// The value itself goes into the request as the byte `mode`, from 0 for `NormalHunt` to 3 for
// `TripleHunt`, so reordering the names would change what is requested.
enum Hunt : uint8_t { NormalHunt, FastHunt, DoubleHunt, TripleHunt };

struct Packet_C2S_HuntingStart {
    static constexpr uint32_t cmdId = C_2_S_HUNTING_START;
    uint8_t mode{};  // one of the values in `Hunt`
};
struct Packet_C2S_HuntingAnimalKill {
    static constexpr uint32_t cmdId = C_2_S_HUNTING_ANIMAL_KILL;
    uint32_t animalId{};
};
// Has the same layout as `Packet_C2S_HuntingAnimalKill`; only `cmdId` tells the two outcomes
// apart.
struct Packet_C2S_HuntingAnimalGetAway {
    static constexpr uint32_t cmdId = C_2_S_HUNTING_ANIMAL_GETAWAY;
    uint32_t animalId{};
};
struct Packet_C2S_HuntingCountInfo {
    static constexpr uint32_t cmdId = C_2_S_HUNTING_COUNT_INFO;
};
struct Packet_C2S_HuntingSelectHunter {
    static constexpr uint32_t cmdId = C_2_S_HUNTING_SELECT_HUNTER;
    uint32_t generalId{};
};

struct Packet_S2C_HuntingStart {
    List<uint32_t, uint16_t> animalIds;
};
struct Packet_S2C_HuntingExp {
    uint32_t generalId{};
    int32_t exp{};
};
struct Packet_S2C_HuntingCountInfo {
    uint32_t left{}, hunterId{};
};
// The three amounts share one type, so swapping them would still compile but mix up the rewards.
struct Packet_S2C_HuntingFinish {
    uint32_t silver{}, merit{}, orders{};
};
struct Packet_S2C_HuntingSelectHunter {
    uint32_t generalId{};
};

}  // namespace Protocol
