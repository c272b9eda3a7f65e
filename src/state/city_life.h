#pragma once
#include <array>

#include "net/messages/city_life.h"

namespace GlobelValue {

// The player's answer to an event of the levy. It waits in `levyAnswers` for the server's reply.
struct LevyAnswer {
    uint32_t eventId;
    std::array<int32_t, 4> rewards{};  // two rewards, each with a type and a value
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
