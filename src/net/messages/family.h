// Confidants, beauties and children.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct BosomFriendInfo {
    uint32_t womanId{}, level{}, happyLevel{};
};
struct Packet_S2C_BosomFriendInfo {
    uint32_t placeId{}, searchCoolDown{};
    uint32_t talkCount{};  // the first ten are free
    uint32_t advancedSearchCount{};
    List<uint32_t, uint32_t, 4> foundIds;
    List<BosomFriendInfo, uint32_t> friends;
};

}  // namespace Protocol
