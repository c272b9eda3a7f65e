// Chat messages.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct ChatContent {
    uint16_t type{};
    Text<906> text;
};
static_assert(wireSize<ChatContent> == 910);

struct Packet_S2C_ChatMsg {
    uint8_t headByte{};
    uint32_t headValue{};
    uint8_t channel{};
    uint8_t country{};
    uint8_t titleType{}, titleId{};
    uint8_t flagA{}, flagB{};
    uint8_t instructor{};
    Text<30> serverId;  // empty if the sender plays on the player's server
    Text<48> leadText;
    uint8_t targetState{};  // 2 if the player has written to somebody who is offline
    uint8_t privateForm{};  // for private messages: 1 if the player received it, 2 if he sent it to `senderName`
    Text<36> senderName;    // empty if the message is from the system
    uint16_t contentCount{};
    ChatContent content;
};
static_assert(wireSize<Packet_S2C_ChatMsg> == 1046);

// A text that runs across the screen. The next text starts at least `intervalSeconds` later.
struct Packet_S2C_BroadMsg {
    uint32_t unknown0{};
    SecondsLeft<uint32_t> lifeSeconds;  // has no sign, because an announcement may stay for ever
    uint32_t intervalSeconds{};
    Text<910> text;
};
static_assert(wireSize<Packet_S2C_BroadMsg> == 924);

struct Packet_C2S_ChatMsg {
    static constexpr uint32_t cmdId = C_2_S_CHAT_MSG;
    uint8_t channel{};
    Text<30> serverId;
    PlayerName receiverName;
    uint16_t contentCount{};
    ChatContent content;
};

// The player has tapped an invitation to a team. Asks if the team still has room for him.
struct Packet_C2S_QueryMutiNpcBattle {
    static constexpr uint32_t cmdId = C_2_S_MUTI_NPC_BATTLE_QUERY;
    uint32_t objectId{}, campaignId{};
    uint64_t teamId{};
    Text<30> teamName;
};
static_assert(wireSize<Packet_C2S_QueryMutiNpcBattle> == 48);
struct Packet_S2C_QueryNpcMutiBattle {
    uint8_t status{};  // 0 if the team is gone or full, 2 if the player may not join
    uint8_t playerCount{};
};

// Shows one of the player's generals to everybody in a chat channel.
struct Packet_C2S_ShowGeneral {
    static constexpr uint32_t cmdId = C_2_S_SHOW_GENERAL;
    enum Channel { All = 1, Country, Legion, Area };
    uint8_t channel{};
    uint32_t generalId{};
};

}  // namespace Protocol
