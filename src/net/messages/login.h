// From the connection to the running game.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_KeepActive {  // 4
    uint32_t serverTime{};
    uint32_t value{};
};

// The fixed values are what the server expects.
struct Packet_C2S_Login {
    static constexpr uint32_t cmdId = 64;
    uint64_t unused{};
    Text<60> account;
    Text<30> first = "1";
    Text<30> second;
    uint32_t number = 1234;
    uint8_t letter = '1';
    std::array<char, 32> signature{};
    uint32_t last = 1111;
};
static_assert(4 + wireSize<Packet_C2S_Login> == 179);

struct Packet_S2C_LoginResult {  // 2113
    uint8_t result{};            // 0 when the login is accepted
    uint8_t characters{};        // 0 for a new account, 2 for several characters, anything else for one
    std::array<uint8_t, 38> unused{};
};
static_assert(wireSize<Packet_S2C_LoginResult> == 40);

struct Packet_C2S_LoadCharInfo {
    static constexpr uint32_t cmdId = 71;
};
struct Packet_C2S_LoadMultiAccount {
    static constexpr uint32_t cmdId = 76;
};

}  // namespace Protocol
