// The kinds of prices that the discount event can lower, with the numbers that the server uses for them.
#pragma once
#include <cstdint>

enum class Discount : int32_t {
    MilitaryOrder = 0,
    BuildingCoolDown = 1,
    Hunt = 2,
    Patrol = 3,  // the triple hunt uses this discount, too
    WarehouseCell = 4,
    Merchant = 5,
    Production = 7,
    Prayer = 8,
    Training = 9,
    TrainingLeap = 10,
    Reincarnation = 11,
    SoldierRebuilding = 12,
    Tavern = 13,
    CaravanRefresh = 14,
    Caravan = 15,
    CityBattleReward = 16,
    TaskRefresh = 17,
    TaskCompletion = 18,
    BeautySearchCoolDown = 19,
    AdvancedBeautySearch = 20,
    BeautyTalk = 21,
    LessonRefresh = 22,  // also the refresh of studies
    Lesson = 23,
    SchoolRepeat = 24,
    Blessing = 25,
    Jar = 26,
    Recasting = 27,
    OccupationRepeat = 29,
    SkillRepeat = 30,
    Awakening = 31,
    SpecialStudy = 32,
    SkillRebuilding = 33,
    HorseTraining = 34,
    Smelting = 35,
    MallRefresh = 36,
    EliteCard = 37,
};
