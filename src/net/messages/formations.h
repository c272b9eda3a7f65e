// Formations, technologies and medals.
#pragma once
#include "net/Capped.h"
#include "net/messages/generals.h"
#include "net/messages/items.h"

namespace Protocol {

// The answer to a change in a formation. If the general's new place was taken, `partnerId` is the general who was
// there.
struct Packet_S2C_FormationGenaralChangeRes {
    static constexpr uint8_t Refused = 1, Left = 255;
    uint32_t formationId{};
    uint8_t result{};
    uint32_t generalId{};
    uint8_t position{};   // `Left` if the general was taken out
    int32_t partnerId{};  // -1 if the place was free
    uint8_t partnerPosition{};
};

struct Packet_S2C_SetDefaultFormationRes {
    uint8_t result{};  // 0 if the formation is in use now
    uint32_t formationId{};
};

struct Packet_S2C_TechnologyLoad {
    List<TechnologyInfo, uint16_t, 450> technologies;
};
struct Packet_S2C_TechnologyIntersify {
    uint16_t techId{}, techLevel{};
    uint32_t coolDown{};
};
struct Packet_S2C_TechnologyAppear {
    List<uint16_t, uint16_t, 10> techIds;
};

struct Packet_S2C_MedalInfo {
    struct Plain {
        uint16_t id{};
        uint8_t slot{};
        uint32_t progress{};
    };
    struct Senior {
        uint16_t id{}, level{};
        uint8_t slot{};
    };
    uint32_t openSlots{};
    Capped<Plain, int32_t, 200> plain;
    List<Senior, uint16_t, 300> senior;
};
struct Packet_S2C_HandleMedal {
    uint32_t medalId{};
    uint8_t slot{};  // 0 if the medal was taken off
};
struct Packet_S2C_MedalCombine {
    uint16_t usedId1{}, usedId2{}, medalId{};
};

struct Packet_C2S_FormationGenaralBattle {
    static constexpr uint32_t cmdId = C_2_S_FORMATION_GENARAL_BATTLE;
    uint32_t formationId{}, generalId{};
    uint8_t position{};
};
struct Packet_C2S_SetDafaultFormation {
    static constexpr uint32_t cmdId = C_2_S_SET_DEFAULTFORMATION;
    uint32_t formationId{};
};
struct Packet_C2S_TechnologyLoad {
    static constexpr uint32_t cmdId = C_2_S_TECHNOLOGY_LOAD;
};
struct Packet_C2S_TechnologyIntersify {
    static constexpr uint32_t cmdId = C_2_S_TECHNOLOGY_INTERSIFY;
    uint16_t techId{}, techLevel{};  // the current level, before the upgrade
};
struct Packet_C2S_LoadMedalInfo {
    static constexpr uint32_t cmdId = C_2_S_MEDAL_INFO;
};

}  // namespace Protocol
