// Searching, courting and marrying women. Messages that other parts of the game need, too, are in family.h.
#pragma once
#include "net/messages/family.h"

namespace Protocol {

struct Packet_C2S_BosomFriendSearch {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_SEARCH;
};
struct Packet_C2S_BosomFriendAdvancedSearch {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_ADVANCED_SEARCH;
};

// Talks with a person whom the player can't court. The person gives him a reward.
struct Packet_C2S_BosomFriendNpcReward {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_NPC_REWARD;
    uint32_t womanId{};
};
struct Packet_S2C_BosomFriendNpcReward {
    uint32_t womanId{}, eventId{};
};

struct Packet_C2S_BosomFriendNpcInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_NPC_INFO;
};
struct Packet_S2C_BosomFriendNpcInfo {
    static constexpr size_t Most = 1024;
    std::string npcText;  // for each woman her id, and her experience * 256 + her level: "5,514;7,300"
};

struct Packet_C2S_BosomFriendTalk {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_TALK;
    enum : int32_t { Farewell = -1, Talk };
    uint32_t beautyId{};
    int32_t itemId{};  // `Farewell`, `Talk`, or the id of a gift
    uint32_t count{};
};
struct Packet_S2C_BosomFriendTalk {
    uint32_t womanId{}, unknown{}, talkType{}, happyLevel{};
    uint32_t giftFactor{};
    int16_t critValue{};  // if odd, the player was lucky and wins `critValue / 2` love; the game ignores even values
};
static_assert(wireSize<Packet_S2C_BosomFriendTalk> == 22);

// Requests the player's stock of gifts for women.
struct Packet_C2S_BosomFriendFamousInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_FAMOUS_INFO;
};
struct BosomFriendFamous {
    uint32_t giftId{}, count{};
};
struct Packet_S2C_BosomFriendFamousInfo {
    List<BosomFriendFamous, uint32_t> gifts;
};

struct Packet_C2S_BosomFriendDearWith {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_FAMOUS_DEAL_WITH;
    enum Mode : int32_t { GoodbyeWithGold = -1, Goodbye, Befriend };
    uint32_t womanId{};
    int32_t mode{};
};
struct Packet_S2C_BosomFriendDearWith {
    uint32_t womanId{}, unknown{};
};

struct Packet_S2C_BosomFriendMarryPromise {
    uint32_t promised{}, unknown{};
};
struct Packet_C2S_BosomFriendMarry {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_MARRY;
    uint32_t marryType{};
};
struct Packet_S2C_BosomFriendMarry {
    uint32_t marryResult{};  // 0 if the player has lost the duel for the woman
    uint32_t wifeId{};
    uint64_t reportKey{};
};
struct Packet_C2S_BosomFriendDivorce {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_DIVORCE;
    uint32_t divorceType{};  // 1 if the woman keeps her level
};

struct Packet_C2S_ShowBosomFriend {
    static constexpr uint32_t cmdId = C_2_S_SHOW_BOSOM_FRIEND;
    uint8_t channel{};
    uint32_t beautyId{};
};

struct Packet_C2S_GeneralSchoolChildHead {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILD_HEAD;
    uint32_t childIndex{}, headId{};
};
struct Packet_S2C_GeneralSchoolChildHead {
    uint32_t childIndex{}, unknown{}, headId{};
};

}  // namespace Protocol
