// The world map: its cities, how they are developed, and the fields outside them.
#pragma once
#include "net/messages/area.h"

namespace Protocol {

struct WorldData {
    uint32_t worldId{};
    uint8_t country{};  // 0 if the city belongs to no country
    Text<9> holder;
    uint8_t isMarked{};
};
struct Packet_C2S_WorldData {
    static constexpr uint32_t cmdId = C_2_S_WORLD_DATA;
};
// The areas come as whole `WorldData` records, each with its own `worldId`, so an entry can be
// matched to its city without relying on its position.
struct Packet_S2C_WorldArea_Opend {
    List<WorldData, uint8_t> areas;
};

struct Packet_C2S_WorldAreaInfo {
    static constexpr uint32_t cmdId = C_2_S_WORLD_AREA_INFO;
    uint32_t worldId{};
};
struct Packet_S2C_WorldAreaInfo {
    // The reply has one byte for the id, while the requests have four, so it can only name cities
    // from 0 to 255.
    uint8_t worldId{}, isOpen{};
    // The number in `unknown2` is its offset in the message: the two single bytes before it take
    // up bytes 0 and 1. The unknown fields of the other structs here are named in the same way.
    uint32_t unknown2{}, legionId{}, yieldLevel{};  // `legionId` is the legion that owns the city
    double prosperity{}, yield{};
    Text<30> name;
    double business{}, production{}, military{};
};
// The fields add up without padding: 2 + 12 + 16 + 32 + 24 = 86. `Text<30>` counts for 32 bytes,
// two more than its parameter.
static_assert(wireSize<Packet_S2C_WorldAreaInfo> == 86);
struct Packet_C2S_RequestMutiBattle_PVP {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_MUTI_BATTLE_PVP;
    uint32_t worldId{};
};
struct Packet_S2C_BattleApplyRes {
    // `Applied` is 0. The codes 1 and 3 have no name here, so code that tells the results apart
    // needs a branch for other values.
    enum Result { Applied, LegionTooLow = 2, AppliedBefore = 4 };
    uint8_t result{};
};
struct Packet_C2S_CityDoor {
    static constexpr uint32_t cmdId = C_2_S_CITY_DOOR;
    uint32_t worldId{};
    uint8_t isOpen{};  // the gate's present state; the request reverses it
};
struct Packet_S2C_CityDoor {
    uint8_t result{};
};
struct Packet_C2S_WorldInvest {
    static constexpr uint32_t cmdId = C_2_S_WORLD_INVEST;
    uint32_t worldId{};
    uint8_t type{}, strength{};
};
struct Packet_S2C_InvestRes {
    uint32_t unknown0{};
    uint32_t coolDown{};  // seconds until the player can invest again
    // Takes up bytes 8 to 39, so that `prestige` begins at byte 40. Changing its length would
    // shift all the fields after it.
    std::array<uint8_t, 32> unknown8{};
    uint32_t prestige{}, soul{};
    std::array<uint32_t, 12> rewards{};
};
// 4 + 4 + 32 + 8 + 48 = 96. The sum doesn't change if two fields of the same size swap places, so
// the order must be kept by hand.
static_assert(wireSize<Packet_S2C_InvestRes> == 96);
struct Packet_C2S_GainWorldResBenefit {
    static constexpr uint32_t cmdId = C_2_S_GAIN_WORLD_RES_BENEFIT;
    uint32_t worldId{};
};
struct Packet_S2C_GainWorldResBenefit {
    uint8_t result{}, unknown1{};
    uint32_t unknown2{};
};
// 1 + 1 + 4 = 6. In memory the struct is usually larger, because `unknown2` is aligned.
static_assert(wireSize<Packet_S2C_GainWorldResBenefit> == 6);
struct Packet_C2S_LoadResBenefitInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_RES_BENEFIT_INFO;
    uint32_t worldId{};
};
struct Packet_S2C_LoadResBenefitInfo {
    uint32_t unknown0{}, unknown4{};
    uint8_t taken{};
};
static_assert(wireSize<Packet_S2C_LoadResBenefitInfo> == 9);
struct Packet_C2S_GiveupWorldRes {
    static constexpr uint32_t cmdId = C_2_S_GIVEUP_WORLD_RES;
    uint32_t worldId{};
};
struct Packet_S2C_GiveupWorldRes {
    uint8_t result{};
};
struct Packet_S2C_ConquerRes {
    uint8_t result{};
};

struct Packet_C2S_ResOwnerInfo {
    static constexpr uint32_t cmdId = C_2_S_REQUEST_RES_OWNER_INFO;
    PlaceAddress field;
};
struct Packet_S2C_ResOwnerInfo {
    PlaceAddress field;
    uint32_t unknown9{};
    CoolDown occupation;
    uint32_t extraTime{};  // 0 if the owner can still buy more time
    uint16_t level{};
    Text<36> owner;  // empty if the field has no owner
    // Begins at byte 61: 9 for the address, 4 for `unknown9`, 4 for the cooldown, 4 + 2 for the
    // time and level, and 38 for the name.
    uint32_t unknown61{};
    CoolDown protection;
    // A value of 3 means both, so test the bits one by one instead of comparing the whole byte.
    uint8_t flags{};  // bits: 1 if the yield is doubled, 2 if the field is patrolled
};
static_assert(wireSize<Packet_S2C_ResOwnerInfo> == 70);
// Requests that name nothing but a field share this layout. The command id is a template argument,
// so each alias below is a type of its own and can't be mistaken for another request.
template <uint32_t Id>
struct FieldRequest {
    static constexpr uint32_t cmdId = Id;
    PlaceAddress field;
};
using Packet_C2S_OccupyRes = FieldRequest<C_2_S_REQUEST_OOCCUPY_RES>;
using Packet_C2S_AbandonRes = FieldRequest<C_2_S_REQUEST_ABANDON_RES>;
using Packet_C2S_DoubleResProduct = FieldRequest<C_2_S_DOUBLE_RES_PRODUCT>;
using Packet_C2S_PlunderRes = FieldRequest<C_2_S_PLUNDER_RES>;
using Packet_C2S_PatrolRes = FieldRequest<C_2_S_PATROL_RES>;
using Packet_C2S_PLunderResTimeAdd = FieldRequest<C_2_S_PLUNDER_RES_TIME_ADD>;
struct Packet_S2C_DoubleResProduct {
    uint8_t result{};
};
struct Packet_S2C_PatrolRes {
    uint8_t result{};
};
struct Packet_S2C_PLunderResTimeAdd {
    PlaceAddress field;
    uint32_t unknown9{};
    // Signed, unlike the other numbers in this message, so check for values below zero before
    // using it as a duration.
    int32_t added{};
};

struct Packet_C2S_AreaGetMaxSeqNo {
    static constexpr uint32_t cmdId = C_2_S_AREA_GETMAXSEQNO;
    uint32_t worldId{};
};

}  // namespace Protocol
