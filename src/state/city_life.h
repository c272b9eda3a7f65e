#pragma once
#include <array>

#include "net/messages/city_life.h"

namespace GlobelValue {

// To an event of the levy, whose reply is still to come.
struct LevyAnswer {
    uint32_t eventId;
    std::array<int32_t, 4> rewards{};  // two pairs of cost type and value
};
inline std::vector<LevyAnswer> levyAnswers;
inline int32_t curfoodNum = 0;
inline bool s_isShowFreeSoldierTip = false;
inline Protocol::Packet_S2C_GetWalletReward s_getWalletReward;
inline Protocol::Packet_S2C_LoadWalletInfo s_loadWalletInfo;
inline int32_t draftNum = 0;
inline int32_t maxDraftNum = 0;
inline bool s_isCSDraft = false;
inline Protocol::Packet_S2C_PatrolReward patrolReward;
inline Protocol::Packet_S2C_FramHarvest harvest;
inline Protocol::Packet_S2C_DraftFreeSoldierRes freeDraft;
inline bool isHaveContribute = false;
inline bool isHaveGoldenCoins = false;
inline uint8_t getTradeRet = 0;

}  // namespace GlobelValue
