// The connection, the login, and creating, choosing and renaming characters.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_S2C_KeepActive {
    uint32_t serverTime{};
    uint32_t value{};
};

// Logs in with a login name. The game sets only `account` and `signature`. All other values are always the same.
struct Packet_C2S_Login {
    static constexpr uint32_t cmdId = C_2_S_LOGIN;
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

struct Packet_S2C_LoginResult {
    uint8_t result{};      // 0 if the server accepts the login
    uint8_t characters{};  // 0 for none, 2 for several, other values for one
    std::array<uint8_t, 38> unused{};
};
static_assert(wireSize<Packet_S2C_LoginResult> == 40);

struct Packet_C2S_LoadCharInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_CHAR_INFO;
};
struct Packet_C2S_LoadMultiAccount {
    static constexpr uint32_t cmdId = C_2_S_LOAD_MULTI_ACCOUNT;
};

struct Packet_C2S_RandName {
    static constexpr uint32_t cmdId = C_2_S_RAND_NAME;
};
struct Packet_C2S_AccountChangeName {
    static constexpr uint32_t cmdId = C_2_S_ACCOUNT_CHANGENAME;
    uint64_t roleId{};
    Text<36> name;
};
static_assert(4 + wireSize<Packet_C2S_AccountChangeName> == 50);
struct Packet_C2S_EnterGame {
    static constexpr uint32_t cmdId = C_2_S_ENTER_GAME;
    PlayerName roleName;
};
struct Packet_C2S_UpdateDefaultAccount {
    static constexpr uint32_t cmdId = C_2_S_UPDATE_DEFAULT_ACCOUNT;
    PlayerName roleName;
};
static_assert(4 + wireSize<Packet_C2S_UpdateDefaultAccount> == 42);

// One of several characters that have the same login name. In the sample world, the captions of `stat1` to `stat4` are
// "Level", "Souls", "Merit" and "Power". Other packages can have other captions.
struct AccountInfo {
    Text<30> title;
    uint64_t roleId{};
    Text<36> roleName;
    uint8_t emblem{};
    int16_t stat1{};
    uint32_t stat2{}, stat3{};
    int16_t vipLevel{};
    uint32_t stat4{};
    uint8_t isDefault{};
};
static_assert(wireSize<AccountInfo> == 96);
struct Packet_S2C_AccountMultiInfo {
    List<AccountInfo, uint16_t, 20> roles;
};
struct Packet_S2C_UpdateDefaultAccount {
    uint8_t result{};  // 0 for success
};
struct Packet_S2C_EnterGame {
    uint8_t result{};  // 0 if the player may enter the game
};
struct Packet_S2C_ChangeNameResult {
    uint8_t result{};  // 2 if the server refuses the name
};

// Asks whether a new character can have this name. If not, the game doesn't send `Packet_C2S_AccountCreate`.
struct Packet_C2S_AccountCreateName {
    static constexpr uint32_t cmdId = C_2_S_ACCOUNT_CREATENAME;
    Text<36> name;
};
static_assert(4 + wireSize<Packet_C2S_AccountCreateName> == 42);
struct Packet_C2S_AccountCreate {
    static constexpr uint32_t cmdId = C_2_S_ACCOUNT_CREATE;
    Text<36> name;
    uint32_t choice{};  // the country, or 0 for any country; older screens send a portrait or a hero instead
    uint8_t one = 1;
};
static_assert(4 + wireSize<Packet_C2S_AccountCreate> == 47);

struct Packet_S2C_RandName {
    Text<36> name;
};
struct Packet_S2C_CreateNameResult {
    uint8_t result{};  // 1 if the server accepts the name, 2 if not
};
struct Packet_S2C_CreateResult {
    uint8_t result{};  // 1 if the character was created
    uint32_t unknown1{};
};

struct Packet_S2C_ModifyAccountName {
    uint8_t result{};
};
struct Packet_S2C_ModifyAccNameCost {
    uint32_t cost{};
};

}  // namespace Protocol
