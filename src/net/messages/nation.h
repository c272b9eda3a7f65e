// The country and its offices.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct SuperMember {
    uint64_t accountId{};
    Text<36> name;
    int32_t officer{};  // his post, 0 for none
    uint8_t isOnline{};
};
static_assert(wireSize<SuperMember> == 51);

struct Packet_S2C_KingLargess {
    uint32_t amount{};
    uint8_t season{};
};

struct Packet_S2C_SelectCountryRes {
    uint8_t result{};
    uint8_t country{};
};
static_assert(wireSize<Packet_S2C_SelectCountryRes> == 2);

}  // namespace Protocol
