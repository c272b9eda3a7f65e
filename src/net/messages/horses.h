// The player's horses. The replies have no field for a refusal.
#pragma once
#include "net/Message.h"

namespace Protocol {

struct Packet_C2S_HorseUnLock {
    static constexpr uint32_t cmdId = C_2_S_HORSE_UNLOCK;
    uint32_t horseId{};
};
struct Packet_C2S_HorseLevelUp {
    static constexpr uint32_t cmdId = C_2_S_HORSE_LEVEL_UP;
    uint32_t horseId{};
};
// Begins or ends the training.
struct Packet_C2S_HorseTrain {
    static constexpr uint32_t cmdId = C_2_S_HORSE_TRAIN;
    uint32_t blood{};
};
struct Packet_C2S_HorseTrainRush {
    static constexpr uint32_t cmdId = C_2_S_HORSE_TRAIN_RUSH;
    uint32_t blood{};
};
struct Packet_C2S_HorseInfo {
    static constexpr uint32_t cmdId = C_2_S_HORSE_INFO;
};
struct Packet_C2S_HorseSingleInfo {
    static constexpr uint32_t cmdId = C_2_S_HORSE_SINGLE_INFO;
    uint32_t blood{};
};
struct Packet_C2S_HorseBuyTrainNum {
    static constexpr uint32_t cmdId = C_2_S_HORSE_BUY_TRAIN_NUM;
};
struct Packet_C2S_HorseInspire {
    static constexpr uint32_t cmdId = C_2_S_HORSE_INSPIRE;
    uint32_t blood{};
};
struct Packet_C2S_ShowHorse {
    static constexpr uint32_t cmdId = C_2_S_SHOW_HORSE;
    uint8_t channel{};
    uint32_t blood{};
};

struct HorseInfo {
    uint32_t horseId{};
    uint64_t exp{};
    uint8_t isTraining{};
};
static_assert(wireSize<HorseInfo> == 13);
struct Packet_S2C_HorseInfo {
    uint32_t trainNum{};     // the player's rushes (extra training for gold) and inspirations today
    uint32_t rushNum{};      // number of rushes that raise the training's hourly experience
    uint32_t buyTrainNum{};  // training places that the player has bought
    uint32_t achieveNum{};
    List<HorseInfo, int16_t> horses;
};
struct Packet_S2C_HorseUnLock {
    uint32_t unknown0{};
};
struct Packet_S2C_HorseLevelUp {
    uint32_t unknown0{}, newHorseId{};
};
struct Packet_S2C_HorseTrain {
    uint32_t unknown0{};
    uint8_t result{};  // 1 if the horse is in training now
};
struct Packet_S2C_HorseTrainRush {
    uint32_t unknown0{};
    uint64_t exp{};  // the horse's new experience on its current level
    uint32_t unknown12{}, unknown16{};
    uint32_t rate{};  // factor by which luck has multiplied the gain
};
static_assert(wireSize<Packet_S2C_HorseTrainRush> == 24);
struct Packet_S2C_HorseSingleInfo {
    HorseInfo info;
};
struct Packet_S2C_HorseBuyTrainNum {
    uint32_t unknown0{};
};
struct Packet_S2C_HorseInspire {
    uint32_t blood{};  // bloodline of the horse that inspires the others, 0 if none does
    uint32_t endTime{};
};

}  // namespace Protocol
