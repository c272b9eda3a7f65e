// Etchings. The player collects them in a store, and sets them into the three notches of a piece of equipment.
#pragma once
#include "net/messages/equipment.h"

namespace Protocol {

// Etchings of the kinds 29, 30 and 31 fit into the first, second and third notch of an item.
struct EtchedInfo {
    uint32_t kind{}, etchId{}, count{};
};
struct Packet_C2S_EtchedHouseInfo {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_INFO;
};
struct Packet_S2C_EtchedHouseMix {
    List<EtchedInfo, uint32_t> stacks;
};

struct Packet_C2S_EtchedHouseBrand {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_BRAND;
    uint32_t itemUid{}, kind{}, etchId{};
};
struct Packet_S2C_EtchedHouseBrand {
    uint32_t unknown0{}, kind{}, etchId{};
};
struct Packet_C2S_EtchedHouseUnBrand {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_UNBRAND;
    uint32_t itemUid{}, kind{};
};
struct Packet_S2C_EtchedHouseUnBrand {
    uint32_t unknown0{}, kind{};
};

struct Packet_C2S_EtchedHouseDecompose {  // the server replies with the whole store
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_DECOMPOSE;
    uint32_t kind{}, etchId{};
};
struct Packet_C2S_EtchedHouseStampUpgrade {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_STAMP_UPGRADE;
    uint32_t itemUid{};  // 0 if the etching is in the store, and not in an item
    uint32_t kind{}, etchId{};
};
struct Packet_C2S_EtchedHouseStampDegrade {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_STAMP_DEGRADE;
    uint32_t kind{}, etchId{};
};
struct Packet_S2C_EtchedHouseStampDegrade {
    std::array<uint32_t, 3> unknown0{};
};
struct Packet_C2S_EtchedHouseAutoUpgrade {
    static constexpr uint32_t cmdId = C_2_S_ETCHED_HOUSE_AUTO_UPGRADE;
    uint32_t quality{};
};
struct Packet_S2C_EtchedHouseAutoUpgrade {
    uint32_t unknown0{};
};
struct Packet_S2C_EtchedHouseStampCombine {
    std::array<uint32_t, 3> unknown0{};
};

}  // namespace Protocol
