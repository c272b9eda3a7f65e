// The handbook of generals, and the exchange of special materials.
#pragma once
#include "net/Message.h"
#include "net/messages/generals.h"

namespace Protocol {

struct Packet_C2S_EpiphanyMaterialExchange {
    static constexpr uint32_t cmdId = C_2_S_EPIPHANY_MATERIAL_EXCHANGE;
    int32_t ident{};  // id of the offer in the table "Exchange"
    int32_t count{};  // how many materials the player gets
};
struct Packet_S2C_EpiphanyMaterialExchange {
    // The game doesn't use these values: the new amounts arrive in S_2_C_LOAD_REWARD_GENERAL_RESOURCE_INFO.
    uint32_t first{}, second{};
};

struct Packet_C2S_GeneralUsedInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_USED_INFO;
};
struct Packet_S2C_GeneralUsedInfo {
    int32_t pageMark{};  // -1 in the last part of the list
    List<GeneralUsedInfo, uint32_t> generals;
};
struct Packet_S2C_GeneralUserNum {
    int32_t userNum{};  // number of players among whom `usedCount` was counted
};

struct Packet_C2S_GeneralEvaluateAdd {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_EVALUATE_ADD;
    int32_t generalId{}, evaluateId{};
};
struct Packet_S2C_GeneralEvaluateAdd {
    uint32_t generalId{}, evaluateId{};
};
struct Packet_C2S_GeneralEvaluateInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_EVALUATE_INFO;
    int32_t generalId{};
};
struct Packet_S2C_GeneralEvaluateInfo {
    List<GeneralEvaluateInfo, uint32_t> tags;  // the tags that players have given to the requested general
};
struct Packet_S2C_GeneralEvaluate {
    List<uint32_t, uint32_t> generalIds;  // generals whom the player has already rated
};

}  // namespace Protocol
