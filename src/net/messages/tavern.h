// The tavern: its guests, talks with them, and attribute points for generals.
#pragma once
#include "net/Message.h"

namespace Protocol {
struct SGeneralInfo;

// Messages of the small tavern panel, which shows one guest at a time.
struct Packet_C2S_FlashTavern {
    static constexpr uint32_t cmdId = C_2_S_FLASH_TAVERN;
};
struct Packet_S2C_TavernFlashRes {
    uint8_t kind{};  // 0 for a general, 1 for any other guest
    uint32_t id{};
};
struct Packet_C2S_Talk2Npc {
    static constexpr uint32_t cmdId = C_2_S_TALK_2_NPC;
};
struct Packet_S2C_TavernTalkRes {
    uint8_t result{};
    uint32_t talksUsed{};
};

// A guest. For a general, `id` is the general's id. For all others, it is the id of their talk in the tables.
struct TavernNpcInfo {
    enum Kind : uint8_t { Townsman = 1, General, Teacher, Reveller };
    uint8_t kind{};
    uint32_t id{};
};
static_assert(wireSize<TavernNpcInfo> == 5);
using TavernGuests = List<TavernNpcInfo, uint8_t, 3>;

struct Packet_C2S_loadTavernInfo {
    static constexpr uint32_t cmdId = C_2_S_TAVERN_LOAD_TAVERN_INFO;
};
struct Packet_S2C_TavernLoadTavernInfo {
    int32_t progress{};  // at 100, the player can ask an immortal to come
    int32_t cityId{}, talksUsed{};
    TavernGuests guests;
};
struct Packet_C2S_lookForOtherCity {
    static constexpr uint32_t cmdId = C_2_S_TAVERN_LOOK_FOR_OTHER_CITY;
};
struct Packet_S2C_TavernLookForOtherCity {
    int32_t progress{}, cityId{};
    TavernGuests guests;
};
struct Packet_C2S_InviteForDrink {
    static constexpr uint32_t cmdId = C_2_S_TAVERN_INVITE_FOR_DRINK;
};
struct Packet_S2C_TavernInviteForDrink {
    int32_t progress{};
    TavernGuests guests;
};
struct Packet_C2S_TavernRequestImmortal {
    static constexpr uint32_t cmdId = C_2_S_TAVERN_REQUEST_IMMORTAL;
};
struct Packet_S2C_TavernRequestImmortal {
    int32_t progress{};
    TavernGuests guests;
};
struct Packet_S2C_TavernFreeExpireTime {
    int32_t searchesUsed{}, drinksUsed{};  // today's searches and rounds of drinks; the first ones are free
};

struct Packet_C2S_TavernTalkWithNpc {
    static constexpr uint32_t cmdId = C_2_S_TAVERN_TALK_WITH_NPC;
    TavernNpcInfo guest;
};
struct Packet_S2C_TavernTalkWithNpc {
    uint8_t unknown0{};
    uint16_t talksUsed{};
    TavernNpcInfo result;  // the guest of the talk; an event can change his kind to `Reveller`
};

// The attributes for which a general can get points in the tavern. They have the same numbers as in the tables.
enum TavernAttribute { TavernSoldiers = 7, TavernLeader = 27, TavernStrength, TavernIntellect };
struct Packet_C2S_TavernAllocatePoints {
    static constexpr uint32_t cmdId = C_2_S_TAVERN_ALLOCATE_POINTS;
    uint32_t generalId{}, talkId{};
    uint8_t talkKind{};
};
struct Packet_S2C_TavernAllocatePoints {
    uint32_t generalId{};
    uint8_t attribute{};
    int32_t bonus{};  // the general's whole bonus for this attribute
    int32_t talksUsed{};
};
struct Packet_C2S_TavernAttriAdd {
    static constexpr uint32_t cmdId = C_2_S_TAVERN_ATTRI_ADD;
    uint32_t generalId{}, attribute{};
    int32_t amount{};
};
struct Packet_S2C_TavernAttriAdd {
    uint32_t generalId{}, attribute{};
    int32_t amount{};
};
struct Packet_S2C_GeneralTavernAttriAdd {
    int32_t leader{}, strength{}, intellect{}, soldiers{};
};

}  // namespace Protocol

// Returns the member that has a general's tavern bonus for this attribute. Null if `attribute` isn't a TavernAttribute.
int32_t Protocol::SGeneralInfo::*tavernBonus(int attribute);
