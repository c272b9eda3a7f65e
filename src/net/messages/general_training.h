// The player trains his generals on land and at sea, rewards them, and improves their skills.
#pragma once
#include "net/messages/generals.h"

namespace Protocol {

struct Packet_C2S_AddTrainGeneral {
    static constexpr uint32_t cmdId = C_2_S_ADD_TRAIN_GENERAL;
    uint32_t generalId{};
    uint8_t kind{}, intensity{}, timeType{};
};
struct Packet_C2S_OverGeneralTrain {
    static constexpr uint32_t cmdId = C_2_S_OVER_TRAIN_GENERAL;
    uint32_t generalId{};
    uint8_t kind{};
};
struct Packet_C2S_AutoReincarnation {
    static constexpr uint32_t cmdId = C_2_S_AUTO_REINCARNATION;
    uint32_t generalId{};
    uint8_t isOn{};
};

// Raises a general to his next level at once. The player pays with merit or gold.
struct Packet_C2S_SuddenFlight {
    static constexpr uint32_t cmdId = C_2_S_SUDDEN_FLIGHT;
    uint32_t generalId{};
    uint8_t kind{};
    uint8_t isForGold{};  // 1 to pay with gold, 0 to pay with merit
    uint32_t count{1};
};
struct Packet_S2C_SuddlenRes {
    uint8_t unknown0{};
    uint32_t unknown1{}, coolDown{}, unknown9{};
};

struct Packet_C2S_AddTrainSolt {
    static constexpr uint32_t cmdId = C_2_S_ADD_TRAIN_SOLT;
    uint8_t count{1};
};
struct Packet_S2C_AddTrainSoltRes {
    uint8_t result{}, slots{};
};

// Gives a general one reward: a bun, meat, wine, silver or a reward item.
struct Packet_C2S_RewardGeneral {
    static constexpr uint32_t cmdId = C_2_S_REWARD_GENERAL;
    uint32_t generalId{}, prop{};
};
struct Packet_S2C_RewardGeneral {
    uint32_t generalId{}, level{};
    int32_t exp{};
    uint32_t prop{}, propsLeft{};
};

struct Packet_C2S_GeneralSkillLevelUp {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_SKILL_LEVEL_UP;
    uint32_t generalId{};
    uint8_t spendsCommonCards{};
};
struct Packet_S2C_SkillCardInfo {
    struct Card {
        int16_t id{};
        int32_t count{};
    };
    List<Card, int16_t> cards;
};

struct Packet_C2S_SwornConditionInfo {
    static constexpr uint32_t cmdId = C_2_S_SWORN_CONDITION_INFO;
    uint32_t generalId{};
};

// The result of one battle in a series that the player has ordered.
struct Packet_S2C_Battle_Droped_State {
    enum State : uint32_t { Won, CannotGoOn, Lost, Refused };
    uint32_t armyId{}, state{};
};

}  // namespace Protocol
