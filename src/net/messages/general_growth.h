// The player's own skills, and his progress in areas that raise his fight force, like training and equipment.
#pragma once
#include "net/Message.h"

namespace Protocol {

// Raises one of the player's skills by one step, which costs one or two skill points. `branch` counts from 1.
struct Packet_C2S_AllocMasterSkill {
    static constexpr uint32_t cmdId = C_2_S_MASTER_ALLOC_SKILL;
    uint8_t branch{};
    uint16_t skillId{};
};
struct Packet_C2S_MasterAllocTaolue {  // raises a strategy by one step
    static constexpr uint32_t cmdId = C_2_S_MASTER_ALLOC_TAOLUE;
    uint32_t skillId{};
};
struct Packet_S2C_AllocMasterSkill {
    uint8_t branch{};
    int16_t skillId{}, points{}, pointsLeft{};
};
struct Packet_C2S_ResetMasterSkill {
    static constexpr uint32_t cmdId = C_2_S_MASTER_RESET_SKILL;
    uint8_t branch{}, withChildren{}, withBosomFriends{};
};
struct Packet_S2C_ResetSkill {
    uint8_t unknown0{};
    uint16_t unknown1{};
};
struct Packet_C2S_MasterLoadOtherSkill {
    static constexpr uint32_t cmdId = C_2_S_MASTER_LOAD_OTHER_SKILL;
};
struct Packet_S2C_LoadMasterOtherSkill {
    std::array<uint16_t, 3> unknown0{};
};
struct Packet_C2S_MasterSelectTaolueSkill {
    static constexpr uint32_t cmdId = C_2_S_MASTER_SELECT_TAOLUE_SKILL;
    uint32_t skillId{};  // 0 to use no strategy
};
struct Packet_S2C_MasterSelectTaolueSkill {
    uint32_t skillId{};
};

struct Packet_C2S_LoadRankPowerProress {
    static constexpr uint32_t cmdId = C_2_S_RANK_POWER_PROGRESS;
};
struct Packet_S2C_RankPowerProgress {
    int32_t formation_progress{}, train_progress{}, sea_train_progress{}, equip_advance_progress{}, general_progress{},
        general_soul_progress{}, equip_progress{}, medal_progress{}, reserved_8{}, tech_progress{},
        confidant_progress{}, reserved_11{}, horse_progress{}, skill_progress{};
};

// The player's skills, level and experience
struct Packet_C2S_MasterLoadAllInfo {
    static constexpr uint32_t cmdId = C_2_S_MASTER_LOAD_ALL_INFO;
};
struct Packet_S2C_LoadMasterInfo {
    enum Branch { Attack, Defence, Economy, Universal, Strategy };
    struct Skill {
        uint8_t branch{};
        uint16_t skillId{}, points{};
    };
    uint16_t unknown1{}, unknown2{};
    uint32_t unknown3{};
    uint16_t openBranches{};
    std::array<uint16_t, 5> pointsLeft{};  // one entry for each `Branch`
    List<Skill> skills;
};
struct Packet_C2S_MasterLoadExp {
    static constexpr uint32_t cmdId = C_2_S_MASTER_LOAD_EXP;
};
struct Packet_S2C_LoadMasterExp {
    uint16_t level{};
    uint32_t experience{};
};

}  // namespace Protocol
