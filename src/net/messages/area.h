// The area map, which shows the players' cities page by page.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct AreaInfo_S2C {
    uint8_t slot{};
    Text<36> owner;
    Text<9> flag;
    uint8_t unknown50{}, grade{}, country{};
    uint32_t attacks{};
    CoolDown protection;
    uint8_t unknown61{};
    uint32_t appearance{}, level{};
};
static_assert(wireSize<AreaInfo_S2C> == 70);
struct Packet_S2C_AreaPartInfo {
    uint8_t worldId{};
    uint32_t page{};
    List<AreaInfo_S2C, uint8_t> cities;
};

// This message and the next one change a page of the map. This one adds a city or replaces it, the next one removes a
// city.
struct Packet_S2C_AreaZoneAdd {
    uint8_t worldId{};
    uint32_t page{};
    AreaInfo_S2C city;
};
struct Packet_S2C_AreaPlayerDel {
    uint8_t worldId{};
    uint32_t page{};
    uint8_t slot{};
};

struct Packet_S2C_AreaZoneInfo {
    Text<90> leaveMessage;
    uint32_t unknown96{}, unknown100{};
    uint8_t unknown104{};
    uint16_t level{};
    Text<36> lord;
    std::array<Text<36>, 5> vassals;
    uint32_t unknown335{};
    uint8_t portraitKind{};
    uint32_t portraitId{};
};
static_assert(wireSize<Packet_S2C_AreaZoneInfo> == 340);

struct Packet_C2S_AreaPartLoad {
    static constexpr uint32_t cmdId = C_2_S_AREA_PARTLOAD;
    uint32_t worldId{}, page{};
};
static_assert(4 + wireSize<Packet_C2S_AreaPartLoad> == 12);
struct Packet_S2C_AreaMaxSeqNo {
    uint8_t worldId{};
    uint32_t lastPage{};
};

// The number of fields that the player owns outside his city.
struct Packet_S2C_UpdateResNums {
    uint8_t farms{}, silverMines{};
};

struct Packet_S2C_FollowerInfo {
    Text<36> name;
    uint16_t level{};
    uint32_t prestige{}, unknown44{};
    uint32_t worldId{}, page{};  // map and page on which the player `name` has his city
    uint8_t portraitKind{};
    uint32_t portraitId{};
    Text<30> legion;
};
static_assert(wireSize<Packet_S2C_FollowerInfo> == 93);
struct Packet_S2C_KickPlayer {
    uint8_t result{};
};

// The location of a city or field.
struct PlaceAddress {
    uint32_t worldId{}, page{};
    uint8_t slot{};
    bool operator==(const PlaceAddress&) const = default;
};
struct Packet_C2S_AreaCityInfo {
    static constexpr uint32_t cmdId = C_2_S_AREA_CITYINFO;
    PlaceAddress at;
    PlayerName owner;
};
struct Packet_C2S_Conquer {
    static constexpr uint32_t cmdId = C_2_S_CONQUER_CHARAC;
    PlaceAddress at;
    PlayerName owner;
};
static_assert(4 + wireSize<Packet_C2S_Conquer> == 51);
struct Packet_C2S_KickPlayer {
    static constexpr uint32_t cmdId = C_2_S_KICK_PLAYER;
    uint32_t worldId{};
    PlayerName owner;
};
struct Packet_C2S_WorkShopSale2Player {
    static constexpr uint32_t cmdId = C_2_S_SALE_2_PLAYER;
    PlayerName owner;
};
// The arrays are for tea, china, salt and silk, in this order. Prices are factors: 1 is the normal price.
struct Packet_S2C_WorkHourseInfo {
    std::array<float, 4> prices{};
    std::array<uint32_t, 4> stocks{};
    uint64_t houseId{};
};
struct Packet_C2S_WorkHourseSaleItem {
    static constexpr uint32_t cmdId = C_2_S_SALEITEM_2_PLAYER;
    uint64_t houseId{};
    uint8_t goods{};
    uint32_t count{}, worldId{};
};
struct Packet_S2C_WorkHourseSaleItemRes {
    uint8_t result{}, goods{};
    std::array<float, 4> prices{};
    uint32_t income{};
};

// The look of the player's city on the area map
struct Packet_C2S_CitySkinInfo {
    static constexpr uint32_t cmdId = C_2_S_CITY_SKIN_INFO;
};
struct Packet_S2C_CitySkinInfo {
    uint32_t worn{};
    std::string owned;  // "1,7;1700000000" means look 1, and look 7 until the server time 1700000000
};
struct Packet_C2S_CitySkinCost {
    static constexpr uint32_t cmdId = C_2_S_CITY_SKIN_COST;
    uint32_t shape{};
};
struct Packet_S2C_CitySkinAdd {
    uint32_t shape{}, expiry{};
};
struct Packet_C2S_CitySkinSelect {
    static constexpr uint32_t cmdId = C_2_S_CITY_SKIN_SELECT;
    uint32_t shape{};  // 0 for the normal look
};
struct Packet_S2C_CitySkinSelect {
    uint32_t shape{}, unknown4{}, unknown8{};
    uint8_t slot{};
};

struct Packet_C2S_ChangePlayerFlag {
    static constexpr uint32_t cmdId = C_2_S_CHANGE_PALYER_FLAG;
    PlaceAddress at;
    Text<9> flag;
};
static_assert(4 + wireSize<Packet_C2S_ChangePlayerFlag> == 24);
struct Packet_C2S_ChangeLeaveMsg {
    static constexpr uint32_t cmdId = C_2_S_CHANGE_LEAVE_MSG;
    PlaceAddress at;
    Text<90> text;
};
static_assert(wireSize<Packet_C2S_ChangeLeaveMsg> == 101);

}  // namespace Protocol
