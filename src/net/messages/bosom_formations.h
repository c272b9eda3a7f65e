// Confidants are women who fight beside the player's generals. They have formations of their own, and can be bound to
// generals.
#pragma once
#include "net/messages/generals.h"

namespace Protocol {

// A formation of confidants. The `generalId` of each place is a confidant's id.
struct BosomFriendBattleInfo : Formation_Info {
    constexpr void walk(auto& io) { io(static_cast<Formation_Info&>(*this)); }
};
struct Packet_S2C_LoadAllBosomFriendBattle {
    List<BosomFriendBattleInfo, uint8_t> formations;
};
struct Packet_S2C_BosomFriendBattle {
    uint8_t unknown0{};
    uint32_t formationId{};
    List<Formation_Info::Place, uint8_t, 5> places;
};

struct BosomFriendBinding {
    uint32_t generalId{}, womanId{};  // 0 if the row has no general or no confidant
};
struct Packet_S2C_BosomFriendBindGeneral {
    List<BosomFriendBinding, uint32_t> rows;
};
struct Packet_S2C_BosomFriendBindGeneralNum {
    uint32_t boughtRows{};
};

struct Packet_C2S_LoadAllBosomFriendBattle {
    static constexpr uint32_t cmdId = C_2_S_LOAD_ALL_BOSOM_FRIEND_BATTLE;
};
struct Packet_C2S_BosomFriendBattle {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_BATTLE;
    uint32_t formationId{};
    List<Formation_Info::Place, uint8_t, 5> places;
};
struct Packet_C2S_AutoBosomFriendBattle {
    static constexpr uint32_t cmdId = C_2_S_AUTO_BOSOM_FRIEND_BATTLE;
    uint32_t formationId{};
};
struct Packet_C2S_BosomFriendBindGeneral {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_BIND_GENERAL;
    uint32_t generalId{}, womanId{}, row{};
};
struct Packet_C2S_BosomFriendBindNumInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_BIND_NUM_INFO;
};
struct Packet_C2S_BosomFriendBindNumAdd {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_BIND_NUM_ADD;
};

}  // namespace Protocol
