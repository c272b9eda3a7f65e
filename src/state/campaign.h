#pragma once
#include <map>

#include "config/CCXMLData.h"
#include "net/messages/campaign.h"

namespace GlobelValue {

inline int32_t guideId5lesson1 = 0;  // unused
// True if the player has passed enough stages to complete the campaign; by campaign id.
inline std::map<int32_t, bool> isPassCampagin;
// True if the player has tapped a recommended feature after a defeat. The next map opens this feature.
inline bool isBattleFailed = false;
// The player's current campaign, and the stages that he has passed in it.
inline Protocol::Packet_S2C_InstanceInfo instanceinfo;
inline Protocol::Packet_S2C_AddPassNpcId passNpcId;  // the stage that the player has passed last, and its campaign
// An elite map, and how many of its stages the player has passed.
inline Protocol::Packet_S2C_EliteInstanceProcess s_eliteInstacenProcess;
inline Protocol::Packet_S2C_BattleFaield battleFailed;  // the reason why the server has refused the last battle
inline Protocol::Packet_S2C_InstanceNpcInfp npcInfo;    // number of attacks that the player has left on the chosen army
inline CCXMLData army;  // the enemy army that the player looks at or fights in a campaign
// Results of battles without replays that no screen has shown yet.
inline std::vector<Protocol::Packet_S2C_BattleDropedInfo> battleDropedInfo;
inline uint8_t showBattleFailedGuide = 0;  // 1 if the replay must offer the guide for lost battles when it ends
inline int32_t instanceId = 0;             // the campaign of the stage that the player has passed last
inline int32_t passNPCId = 0;              // the stage that the player has passed last
// The page of the guide for lost battles that the player has seen last, from 1.
inline int32_t battleFailedGuideType = 0;
inline int32_t battleFailedGuideLvl = 59;  // city level from which players no longer see the guide for lost battles
// Always true. If it were false, the game wouldn't show its guide for lost battles.
inline bool isNeedToShowBattleFailedGuide = true;
inline Protocol::Packet_S2C_EliteInstanceAttack s_eliteAttckRes;  // unused
inline bool s_isHasResItem = true;  // true if the replay shows the button that skips to the result

bool isPassInstance(int32_t campaignId);

}  // namespace GlobelValue
