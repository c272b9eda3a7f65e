// The player's confidants, his wife and his children.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct BosomFriendInfo {
    uint32_t womanId{}, level{}, happyLevel{};
};
static_assert(wireSize<BosomFriendInfo> == 12);
struct Packet_C2S_BosomFriendInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_INFO;
};
struct Packet_S2C_BosomFriendInfo {
    uint32_t placeId{}, searchCoolDown{};
    uint32_t talkCount{};  // talks today; the first ten are free
    uint32_t advancedSearchCount{};
    List<uint32_t, uint32_t, 4> foundIds;
    List<BosomFriendInfo, uint32_t> friends;
};

struct Packet_C2S_BosomFriendPersonalInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_PERSONAL_INFO;
    uint32_t womanId{};
};
struct Packet_S2C_BosomFriendPersonalInfo {
    uint32_t womanId{}, level{}, experience{}, happyLevel{};
    int32_t farewellState{};  // -1 if the player can't send this woman away
};
struct Packet_C2S_BosomFriendSysInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_SYS_INFO;
};
struct Packet_S2C_BosomFriendSysInfo {
    uint32_t wifeId{}, childCount{};  // 0 if the player has no wife or no children
};

// One of the player's children, who learn at the school.
struct GeneralSchoolChild {
    Text<36> name;
    uint8_t childNo{}, sex{};  // `sex` is 1 for a son
    uint32_t temperamentId{}, hobbyId{}, teacherId{};
    double leader{}, strength{}, intellect{}, leaderIncrease{}, strengthIncrease{}, intellectIncrease{};
    uint32_t progress{}, stage{};
    uint32_t generalId{};  // the general that the child becomes; 0 until the player has chosen its portrait
    uint32_t occupationType{}, skillId{};
    uint32_t formerOccupationType{}, formerSkillId{};  // before the child studied again
    int32_t absence{};                                 // seconds until the child is born
    int32_t farewellState{};                           // -1 if the child can't study again or awaken
    uint32_t awakening{};
    bool operator==(const GeneralSchoolChild&) const = default;
};
static_assert(wireSize<GeneralSchoolChild> == 140);
struct Packet_C2S_GeneralSchoolChildrenInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILDREN_INFO;
};
struct Packet_S2C_GeneralSchoolChildren {
    List<GeneralSchoolChild, uint32_t> children;
};

}  // namespace Protocol
