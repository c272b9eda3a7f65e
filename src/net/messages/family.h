// Confidants, beauties and children.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct BosomFriendInfo {
    uint32_t womanId{}, level{}, happyLevel{};
};
static_assert(wireSize<BosomFriendInfo> == 12);
struct Packet_S2C_BosomFriendInfo {
    uint32_t placeId{}, searchCoolDown{};
    uint32_t talkCount{};  // the first ten are free
    uint32_t advancedSearchCount{};
    List<uint32_t, uint32_t, 4> foundIds;
    List<BosomFriendInfo, uint32_t> friends;
};

struct Packet_S2C_BosomFriendPersonalInfo {
    uint32_t womanId{}, level{}, experience{}, happyLevel{};
    int32_t farewellState{};  // -1: she may not be sent away
};
struct Packet_S2C_BosomFriendSysInfo {
    uint32_t wifeId{}, childCount{};  // 0 for none
};

struct Packet_C2S_BosomFriendInfo {
    static constexpr uint32_t cmdId = 939;
};
struct Packet_C2S_GeneralSchoolChildrenInfo {
    static constexpr uint32_t cmdId = 959;
};

}  // namespace Protocol
