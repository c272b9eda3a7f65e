#pragma once
#include <map>

#include "app/GameConfig.h"
#include "net/messages/harem.h"

namespace GlobelValue {

// The beauty who has just become a confidant, or whom the player has sent away.
inline Protocol::Packet_S2C_BosomFriendDearWith bosomFriendDearWith;
inline Protocol::Packet_S2C_BosomFriendFamousInfo bosomFriendFamousInfo;  // gifts for beauties that the player owns
// Result when the player marries a beauty: 0 in `marryResult` if he has lost the duel for her.
inline Protocol::Packet_S2C_BosomFriendMarry bosomFriendMarry;
// The player may propose marriage to a beauty: 0 in `promised` if she will refuse.
inline Protocol::Packet_S2C_BosomFriendMarryPromise bosomFriendMarryPromise;
inline Protocol::Packet_S2C_BosomFriendNpcInfo bosomFriendNpcInfo;  // levels and experience of the beauties, as text
// Result of the player's last talk with an ordinary beauty.
inline Protocol::Packet_S2C_BosomFriendNpcReward bosomFriendNpcReward;
// Result of the player's last talk with a beauty, or of his last gift.
inline Protocol::Packet_S2C_BosomFriendTalk bosomFriendTalk;
// Reply when the player chooses a face for a child.
inline Protocol::Packet_S2C_GeneralSchoolChildHead generalSchoolChildHead;
inline int32_t beatyFather = 0;                    // unused
inline int32_t beatyFather2 = 0;                   // unused
inline int32_t bosomWomanId = 0;                   // unused
inline std::map<std::string, int32_t> g_idAndExp;  // experience of each beauty, by id
inline std::map<std::string, int32_t> g_idAndLel;  // level of each beauty, by id
inline int32_t isFirstLoginBeaty = 0;              // 1 after the game has told the player that he will have a child
inline int32_t isPregnancy = 0;                    // 1 if the player's wife is pregnant
inline int32_t oneKeyFindStatus = 0;               // automatic search for beauties: 1 while it runs
inline int32_t oneKeyFindTimes = 0;                // automatic search for beauties: number of talks that are left
inline std::vector<int32_t> oneKeyIds;  // automatic search for beauties: the ones with whom the player wants to talk
// Automatic search for beauties: ids of the beauties from `oneKeyIds` whom the last search has found. The game talks to
// them one after the other, and removes each one after her talk.
inline std::vector<int32_t> oneKeyNeedtoTalkids;
inline ConfidantNode s_confidantConfig;  // settings of the automatic search for beauties
inline uint8_t s_happyLevelUp = 0;       // 1 if the last talk has raised a beauty's happiness to a new level
inline std::map<int32_t, int32_t> s_NpcIdAndHappyLv;  // happiness level of each beauty, by id

}  // namespace GlobelValue
