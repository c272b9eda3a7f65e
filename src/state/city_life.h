#pragma once
#include <array>

#include "net/messages/city_life.h"

namespace GlobelValue {

// The player's answer to an event of the levy. It waits in `levyAnswers` for the server's reply.
struct LevyAnswer {
    uint32_t eventId;
    std::array<int32_t, 4> rewards{};  // two rewards, each with a type and a value
};
// The player's answers to events of the levy that the server hasn't confirmed yet.
inline std::vector<LevyAnswer> levyAnswers;
inline int32_t curfoodNum = 0;  // unused
// True after a free draft of soldiers was successful; only the assistant uses it.
inline bool s_isShowFreeSoldierTip = false;
// Contents of the purse that the player has picked up last.
inline Protocol::Packet_S2C_GetWalletReward s_getWalletReward;
inline Protocol::Packet_S2C_LoadWalletInfo s_loadWalletInfo;  // purses that lie in the player's city
inline int32_t draftNum = 0;      // number of soldiers that the player has entered in `CCDraftDialog`
inline int32_t maxDraftNum = 0;   // number of soldiers that the player can draft at most
inline bool s_isCSDraft = false;  // battle between servers: true if the player's army is in its own camp and can draft
inline Protocol::Packet_S2C_PatrolReward patrolReward;      // rewards of the last patrol, or from a person in the city
inline Protocol::Packet_S2C_FramHarvest harvest;            // reply to a harvest: 0 in `result` if successful
inline Protocol::Packet_S2C_DraftFreeSoldierRes freeDraft;  // reply to the last free draft
inline bool isHaveContribute = false;                       // true if the last levy has also brought devotion
inline bool isHaveGoldenCoins = false;                      // true if the last levy has also brought gold
inline uint8_t getTradeRet = 0;                             // reply when the player enters the port; only logged

}  // namespace GlobelValue
