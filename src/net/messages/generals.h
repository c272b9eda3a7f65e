// The player's generals, and how strong they are.
#pragma once
#include "net/CoolDown.h"

namespace Protocol {

struct SGeneralRecord {
    uint32_t generalId{};
    uint16_t level{}, leader{}, strength{}, intellect{};
    int32_t curSoldiers{}, maxSoldiers{};
    uint32_t soldierType1{}, soldierType2{};
    uint32_t rebuildType1{}, rebuildType2{};  // soldiers that the last rebuild offers; 0 if there is no offer
    int32_t exp{};
    CoolDown trainTimeLeft;
    uint8_t reincarnationCount{};
    uint16_t reincarnationLevel{};  // the general needs this level for the next reincarnation
    uint32_t battleSoldierType{};   // either soldierType1 or soldierType2
    uint8_t trainTimeType{}, trainIntensity{};
    int32_t seaLevel{}, seaExp{};
    CoolDown seaTrainTimeLeft;
    uint8_t seaTrainTimeType{}, seaTrainIntensity{};
    uint8_t reincarnatesByItself{};
    uint32_t skillId{};
    Text<36> name;
    int16_t warWound{};  // injury from the war for the world; 0 if the general is unhurt
    int32_t addSoldiers{}, addIntellect{}, addLeader{}, addStrength{};  // attribute points from the tavern
    std::array<uint16_t, 12> combatAttrs{};                             // positions 0 to 8 grow with the equipment
    uint8_t transferCount{};
    int32_t skillLevel{};
    int32_t soldierLimit{};  // 0 or less: maxSoldiers is the limit
};
struct SGeneralInfo : SGeneralRecord {
    bool startsTraining = false;  // set by a request for training; cleared by its answer or by a new record

    constexpr void walk(auto& io) { io(static_cast<SGeneralRecord&>(*this)); }
};
static_assert(wireSize<SGeneralInfo> == 161);

enum TrainKind : uint8_t { LandTraining, SeaTraining };
struct Training {
    int32_t level;
    CoolDown& timeLeft;
    uint8_t &timeType, &intensity;
};
inline Training trainingOf(SGeneralInfo& one, uint8_t kind) {
    if (kind == SeaTraining) return {one.seaLevel, one.seaTrainTimeLeft, one.seaTrainTimeType, one.seaTrainIntensity};
    return {one.level, one.trainTimeLeft, one.trainTimeType, one.trainIntensity};
}

struct Packet_S2C_AllGeneralInfo {
    uint8_t freeRebuildUsed{};
    uint32_t paidRebuildCount{};
    uint32_t goldFlightCount{};
    uint32_t mainGeneralId{};
    uint8_t listEnd{};  // 255 in the last message of a list
    List<SGeneralInfo, uint8_t> generals;
};

struct Packet_C2S_AllGeneralInfo {
    static constexpr uint32_t cmdId = C_2_S_ALLGENERAL_INFO;
};

// Raises the number of generals that the player may have, beyond what his prestige allows.
struct Packet_C2S_AddGeneralNums {
    static constexpr uint32_t cmdId = C_2_S_ADD_GENERAL_NUMS;
};
struct Packet_S2C_AddGeneralNums {
    uint32_t most{};
};

// The record of a general whom the player has or could recruit.
struct Packet_S2C_GeneralInfo {
    uint8_t unknown0{};
    SGeneralInfo general;
};
struct Packet_S2C_UpdateGeneralInfo {
    enum Kind : uint8_t {
        Exp,
        Level,
        Leader,
        Strength,
        Intellect,
        CurSoldiers,
        MaxSoldiers,
        BattleSoldierType,
        SeaExp,
        SeaLevel
    };
    struct Change {
        uint32_t generalId{};
        uint8_t kind{};
        uint32_t value{};
    };
    List<Change, uint8_t> changes;
};
struct Packet_S2C_CruiteGeneralIds {
    struct Offer {
        uint16_t generalId{}, unknown2{};
    };
    List<Offer, uint32_t> generals;
};
struct Packet_S2C_CruiteGeneral_Res {
    uint8_t result{};
    uint32_t generalId{};
};
struct Packet_S2C_GeneralEpiphany {
    uint32_t formerId{}, mainGeneralId{};
    SGeneralInfo general;
};
struct Packet_S2C_ReincarnationRes {
    uint32_t generalId{};
    uint8_t count{};
    uint16_t nextLevel{};
    uint8_t kind{};  // 0: the general begins again at level 1; 1 or 2: he gets the level that the reincarnation needed
};
struct Packet_S2C_GeneralSkillLevelUp {
    uint32_t generalId{};
    int32_t skillLevel{};
    uint8_t unknown8{};
};
struct Packet_C2S_GeneralLimitSoldierNum {
    static constexpr uint32_t cmdId = C_2_S_GENERAL_LIMIT_SOLDIER_NUM;
    uint32_t generalId{};
    int32_t limit{};  // 0 for no limit
};
struct Packet_S2C_GeneralLimitSoldierNum {
    uint32_t generalId{};
    int32_t limit{};  // 0 for no limit
};

struct Packet_S2C_AddGeneralRes {
    uint32_t generalId{};
    uint8_t kind{}, unknown5{}, trainCount{};
};
struct Packet_S2C_OverGeneralRes {
    uint32_t generalId{};
    uint8_t kind{}, result{};
};

struct Packet_S2C_ReinforcedSoldier {
    uint32_t generalId{}, formerType{}, type{};
};
struct Packet_S2C_RebuildRes {
    uint32_t generalId{};
    uint8_t result{};
    uint16_t soldierType1{}, soldierType2{};
};
struct Packet_S2C_RebuildSoldierIds {
    uint32_t generalId{};
    uint16_t rebuildType1{}, rebuildType2{};
};
struct Packet_S2C_TransferRes {
    uint8_t result{}, transferResult{};
    uint32_t generalId{}, soldierType1{}, soldierType2{};
};

struct Packet_C2S_LoadRankPowerSelfInfo {
    static constexpr uint32_t cmdId = C_2_S_RANK_POWER_SELF_INFO;
};
struct Packet_S2C_RankPowerSelfInfo {
    int32_t power{};
    uint32_t unknown4{};
};
struct GeneralPowerInfo {
    uint32_t generalId{};
    int32_t force{};
};
static_assert(wireSize<GeneralPowerInfo> == 8);
struct Packet_S2C_RankPowerAttriInfo {
    int32_t totalForce{};  // CCDataTools::resetFormationPower() keeps it up to date
    int32_t medalValue{}, bosomFriendValue{}, generalSoulValue{};
    int32_t horseEffect27{}, horseEffect28{}, horseEffect29{}, horseAttrSum{}, horseEffect8To10{};
    double medalRate{};
    double extraRate{};  // bonus from technologies
    double bosomFriendRate{}, bonusRate{};
    List<GeneralPowerInfo, int16_t> generalPowers;  // the generals in the active formation
};
static_assert(wireSize<Packet_S2C_RankPowerAttriInfo> == 70);

struct Formation_Info {
    struct Place {
        uint8_t position{};  // place on the battlefield, 1 to 9
        uint32_t generalId{};
    };
    uint32_t id{};
    uint16_t value{};
    uint8_t level{};
    List<Place, uint8_t, 5> places;
};
struct Packet_S2C_AllFormationInfo {
    uint32_t activeId{};
    List<Formation_Info, uint8_t> formations;
};

struct TechnologyInfo {
    uint16_t techId{}, techLevel{};
};

struct Packet_C2S_FormationRemoveGenaral {
    static constexpr uint32_t cmdId = C_2_S_FORMATION_REMOVEGENARAL;
    uint32_t formationId{}, generalId{};
    int32_t third{-1};
};

// A link is a bond between certain generals. In the table of links, a row can have several conditions. Each fulfilled
// condition makes the general stronger. `reached` is the number of fulfilled conditions in the row `rowId`.
struct SwornCondition {
    uint32_t rowId{}, reached{};
};
struct Packet_S2C_SwornConditionInfo {
    uint32_t generalId{};
    List<SwornCondition, uint32_t> conditions;
};

struct Packet_C2S_RebuildGeneralInfo {
    static constexpr uint32_t cmdId = C_2_S_REBUILD_GENERAL_INFO;
};

// The number of players who use a general.
struct GeneralUsedInfo {
    uint32_t generalId{}, usedCount{};
};
// The number of players who have given a general a certain rating.
struct GeneralEvaluateInfo {
    uint32_t evaluateId{}, count{};
};

struct Packet_C2S_AllFormationInfo {
    static constexpr uint32_t cmdId = C_2_S_FORMATION_INFO;
};
struct Packet_C2S_LoadRewardResourceInfo {
    static constexpr uint32_t cmdId = C_2_S_LOAD_REWARD_RESOURCE_INFO;
};
struct Packet_C2S_DraftInfo {
    static constexpr uint32_t cmdId = C_2_S_DRAFT_INFO;
};

}  // namespace Protocol
