#pragma once
#include <map>

#include "net/messages/harem.h"
#include "state/GameConfig.h"

namespace GlobelValue {

// The beauty whom the player has last made his confidant, or sent away.
inline Protocol::Packet_S2C_BosomFriendDearWith bosomFriendDearWith;
// The player's stock of gifts that he can give to beauties.
inline Protocol::Packet_S2C_BosomFriendFamousInfo bosomFriendFamousInfo;
// Result when the player tries to marry a beauty. He must win a duel for her: 0 in `marryResult` if he has lost it.
inline Protocol::Packet_S2C_BosomFriendMarry bosomFriendMarry;
// Arrives when the player may propose marriage to a beauty. `promised` is 0 if she will refuse him.
inline Protocol::Packet_S2C_BosomFriendMarryPromise bosomFriendMarryPromise;
// Level and experience of each beauty, packed into one text by the server.
inline Protocol::Packet_S2C_BosomFriendNpcInfo bosomFriendNpcInfo;
// Result of the player's last talk with an ordinary beauty, who gives a reward and leaves.
inline Protocol::Packet_S2C_BosomFriendNpcReward bosomFriendNpcReward;
// Result of the player's last talk with a beauty whom he can court, or of his last gift to her.
inline Protocol::Packet_S2C_BosomFriendTalk bosomFriendTalk;
// Reply when the player chooses a face for one of his children: 0 in `headId` if refused.
inline Protocol::Packet_S2C_GeneralSchoolChildHead generalSchoolChildHead;
inline int32_t beatyFather = 0;   // unused
inline int32_t beatyFather2 = 0;  // unused
inline int32_t bosomWomanId = 0;  // unused
// Each beauty's experience towards her next level of love for the player, by her id.
inline std::map<std::string, int32_t> g_idAndExp;
inline std::map<std::string, int32_t> g_idAndLel;  // how much each beauty loves the player, as a level, by her id
inline int32_t isFirstLoginBeaty = 0;  // 1 after the game has told the player when his next child will be born
inline int32_t isPregnancy = 0;        // 1 if the player's wife is pregnant
inline int32_t oneKeyFindStatus = 0;   // 1 while the game searches for beauties automatically and talks with them
inline int32_t oneKeyFindTimes = 0;    // automatic search for beauties: number of talks that are left
// Automatic search for beauties: ids of the beauties with whom the player wants to talk.
inline std::vector<int32_t> oneKeyIds;
// Automatic search for beauties: ids of the wanted beauties whom the last search has found. The game talks with one
// after the other, and removes each one after her talk.
inline std::vector<int32_t> oneKeyNeedtoTalkids;
inline ConfidantNode s_confidantConfig;  // the player's saved settings for the automatic search for beauties
// 1 if the player's last talk with a beauty, or his last gift to her, has raised her happiness to a new level.
inline uint8_t s_happyLevelUp = 0;
inline std::map<int32_t, int32_t> s_NpcIdAndHappyLv;  // how happy each beauty is, as a level, by her id

}  // namespace GlobelValue
