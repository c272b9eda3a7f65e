// The school, where the player names, trains and awakens his children. `childNo` is a child's index in the list of
// children.
#pragma once
#include "net/messages/family.h"

namespace Protocol {

struct Packet_C2S_GeneralSchoolChildInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILD_INFO;
    uint32_t childNo{};
};
struct Packet_S2C_GeneralSchoolChildInfo {
    GeneralSchoolChild child;
};

// Names

struct Packet_C2S_GeneralSchoolChildName {  // requests a suggestion for a name
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILD_NAME;
    uint32_t childNo{};
};
struct Packet_S2C_GeneralSchoolChildName {
    uint32_t unknown{};
    Text<36> name;
};
struct Packet_C2S_GeneralSchoolChildCreate {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILD_CREATE;
    uint32_t childNo{};
    Text<36> name;
};
struct Packet_S2C_GeneralSchoolChildCreate {
    uint32_t result{}, childNo{};  // `result` is 0 if the server accepts the name
    Text<36> name;
};
struct Packet_C2S_GeneralSchoolChildRename {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILD_RENAME;
    uint32_t childNo{};
    Text<36> name;
};
struct Packet_S2C_GeneralSchoolChildRename {
    uint32_t result{}, childNo{};  // `result` is 0 if the server accepts the name
};

// Training

struct Packet_C2S_GeneralSchoolChildTeacher {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILD_TEACHER;
    uint32_t childNo{}, teacherId{};
};
struct Packet_C2S_GeneralSchoolProjectRefresh {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_PROJECT_REFRESH;
    uint32_t childNo{};
};
struct Packet_S2C_GeneralSchoolProjectInfo {
    uint32_t teacherId{};
    uint32_t refreshes{};  // 0 if the next refresh is free
    uint32_t unknown{}, trainedToday{}, childNo{}, blessing{};
    List<uint32_t, uint32_t, 4> hobbyIds;
};
struct Packet_C2S_GeneralSchoolProjectTrain {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_PROJECT_TRAIN;
    uint32_t childNo{}, slot{};
};
struct Packet_S2C_GeneralSchoolProjectTrain {
    enum Kind { Trained = 2, ChooseFace, StageOver };
    uint32_t result{};  // 1 if the training succeeded
    uint32_t unknown{}, kind{}, slot{};
};
struct Packet_C2S_GeneralSchoolProjectTrainStage4 {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_PROJECT_TRAIN_STAGE4;
    uint32_t childNo{}, detailId{};
};
struct Packet_C2S_GeneralSchoolUseGodBless {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_USE_GOD_BLESS;
    uint32_t childNo{}, isOn{};
};

// Graduating, and studying again

struct Packet_C2S_GeneralSchoolMakeGeneral {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_MAKE_GENERAL;
    uint32_t childNo{}, keepsFormerStudy{};
};
struct Packet_C2S_GeneralSchoolChildOldInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILD_OLD_INFO;
    uint32_t childNo{};
};
struct Packet_S2C_GeneralSchoolChildOldInfo {
    uint8_t unknown{};
    double leader{}, strength{}, intellect{}, leaderIncrease{}, strengthIncrease{}, intellectIncrease{};
};
struct Packet_C2S_GeneralSchoolChildRebuild {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_CHILD_REBUILD;
    // `Awakening` awakens a child once more, or stops the current awakening.
    enum Kind { Whole = 1, Occupation, Skill, Awakening };
    uint32_t childNo{}, kind{};
};
struct Packet_S2C_GeneralSchoolRebuild {
    uint32_t childNo{}, generalId{};
};

// Awakening

struct Packet_C2S_GeneralSchoolAwakeInfo {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_AWAKE_INFO;
    uint32_t childNo{}, refreshes{};  // `refreshes` is 1 to request a new offer
};
struct Packet_S2C_GeneralSchoolAwakeInfo {
    uint32_t unknown1{}, progress{};
    // Today's refreshes of the offer, and today's free and paid studies.
    uint32_t refreshes{}, freeStudies{}, paidStudies{};
    uint32_t unknown6{};
    int16_t chainLength{};
    std::array<int32_t, 5> chain{};
    uint16_t offerLength{};
    std::array<int32_t, 3> offer{};
    // A fourth choice besides the three studies in `offer`: the id of a skill, or -1 for "Rebuilding". 0 if there is
    // none.
    int32_t special{};
    List<int32_t, int16_t> skillIds;

    bool operator==(const Packet_S2C_GeneralSchoolAwakeInfo&) const = default;
};
struct Packet_C2S_GeneralSchoolAwakeTrain {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_AWAKE_TRAIN;
    uint32_t childNo{}, slot{};  // `slot`: 0 to 2 for a study in `offer`, 3 for `special`
};
struct Packet_S2C_GeneralSchoolAwakeTrain {
    uint32_t unknown1{}, unknown2{};
    int32_t hitId{}, eventId{};  // ids of a rewarded chain of studies, and of a special event; 0 for none
    uint32_t unknown5{};
};
struct Packet_C2S_GeneralSchoolAwakeSkillChoose {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SCHOOL_AWAKE_SKILL_CHOOSE;
    uint32_t childNo{}, skillId{};
};

}  // namespace Protocol
