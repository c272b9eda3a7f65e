#pragma once
#include <array>

#include "net/messages/city_life.h"

namespace GlobelValue {

// The player's answer to an event of the levy. It waits in `levyAnswers` for the server's reply.
struct LevyAnswer {
    uint32_t eventId;
    std::array<int32_t, 4> rewards{};  // two rewards, each with a type and a value
};
// When the player levies taxes, events can ask him for decisions. These are the decisions that the server hasn't
// confirmed yet.
inline std::vector<LevyAnswer> levyAnswers;
inline int32_t curfoodNum = 0;  // never read
// True after the player has drafted soldiers for free. Only the assistant uses it.
inline bool s_isShowFreeSoldierTip = false;
// Purses with money can lie in the player's city. These are the contents of the one that he has picked up last.
inline Protocol::Packet_S2C_GetWalletReward s_getWalletReward;
// Purses that lie in the player's city, and whether he has picked them up.
inline Protocol::Packet_S2C_LoadWalletInfo s_loadWalletInfo;
inline int32_t draftNum = 0;     // number of soldiers that the player has entered in `CCDraftDialog`
inline int32_t maxDraftNum = 0;  // number of soldiers that the player can draft at most
// Battle between servers: true if the player's army is in its own camp, where he can draft soldiers.
inline bool s_isCSDraft = false;
// Rewards that the player has got last from a patrol, or from a person who walks through his city.
inline Protocol::Packet_S2C_PatrolReward patrolReward;
// Reply to the player's last harvest: 0 in `result` if successful, and the amount of food.
inline Protocol::Packet_S2C_FramHarvest harvest;
// Reply when the player drafts soldiers for free: how many soldiers he has now, and when he can do it again.
inline Protocol::Packet_S2C_DraftFreeSoldierRes freeDraft;
inline bool isHaveContribute = false;   // true if the player's last levy of taxes has also brought devotion
inline bool isHaveGoldenCoins = false;  // true if the player's last levy of taxes has also brought gold
// Reply when the player enters the port. The game only writes it to the log.
inline uint8_t getTradeRet = 0;

}  // namespace GlobelValue
