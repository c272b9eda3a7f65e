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

// A child of the player's that learns at the school.
struct GeneralSchoolChild {
    Text<36> name;
    uint8_t childNo{}, sex{};  // 1 for a son
    uint32_t temperamentId{}, hobbyId{}, teacherId{};
    double leader{}, strength{}, intellect{}, leaderIncrease{}, strengthIncrease{}, intellectIncrease{};
    uint32_t progress{}, stage{};
    uint32_t generalId{};  // who he is among the generals, 0 for nobody yet
    uint32_t occupationType{}, skillId{};
    uint32_t formerOccupationType{}, formerSkillId{};  // before he studied anew
    int32_t absence{};                                 // seconds until he is born
    int32_t farewellState{};                           // -1: he can neither study anew nor awaken
    uint32_t awakening{};
    bool operator==(const GeneralSchoolChild&) const = default;
};
static_assert(wireSize<GeneralSchoolChild> == 140);
struct Packet_S2C_GeneralSchoolChildren {
    List<GeneralSchoolChild, uint32_t> children;
};

struct Packet_C2S_BosomFriendInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_INFO;
};
struct Packet_C2S_GeneralSchoolChildrenInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILDREN_INFO;
};

struct Packet_C2S_BosomFriendSysInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_SYS_INFO;
};
struct Packet_C2S_BosomFriendPersonalInfo {
    static constexpr uint32_t cmdId = C_2_S_BOSOM_FRIEND_PERSONAL_INFO;
    uint32_t womanId{};
};

}  // namespace Protocol
