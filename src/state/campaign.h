#pragma once
#include <map>

#include "config/CCXMLData.h"
#include "net/messages/campaign.h"

namespace GlobelValue {

inline int32_t guideId5lesson1 = 0;  // never read
// True if the player has passed enough stages to complete the campaign; by campaign id.
inline std::map<int32_t, bool> isPassCampagin;
// After a defeat, a guide recommends features that make the player stronger. This is true if he has tapped one of them.
// The next map opens the feature.
inline bool isBattleFailed = false;
// The player's current campaign, and the stages that he has passed in it.
inline Protocol::Packet_S2C_InstanceInfo instanceinfo;
// The campaign stage that the player has passed last, and the campaign to which it belongs.
inline Protocol::Packet_S2C_AddPassNpcId passNpcId;
// The elite map that the player has entered last, and how many of its stages he has passed.
inline Protocol::Packet_S2C_EliteInstanceProcess s_eliteInstacenProcess;
inline Protocol::Packet_S2C_BattleFaield battleFailed;  // the reason why the server has refused the last battle
// Some enemy armies can only be attacked a few times a day. This is the number of attacks that the player has left on
// the army that he has chosen.
inline Protocol::Packet_S2C_InstanceNpcInfp npcInfo;
inline CCXMLData army;  // the enemy army that the player looks at or fights in a campaign
// Results of battles that the player hasn't watched. When a screen has shown the results, it clears the list.
inline std::vector<Protocol::Packet_S2C_BattleDropedInfo> battleDropedInfo;
// 1 if the replay must open the guide for lost battles when it ends. The guide recommends features that make the player
// stronger.
inline uint8_t showBattleFailedGuide = 0;
inline int32_t instanceId = 0;  // id of the campaign in which the player has passed a stage last
inline int32_t passNPCId = 0;   // id of the campaign stage that the player has passed last
// The guide for lost battles has several pages. This is the page that the player has seen last, from 1.
inline int32_t battleFailedGuideType = 0;
// Players whose city has this level or a higher one no longer see the guide for lost battles.
inline int32_t battleFailedGuideLvl = 59;
// Always true. If it were false, the game wouldn't show its guide for lost battles.
inline bool isNeedToShowBattleFailedGuide = true;
inline Protocol::Packet_S2C_EliteInstanceAttack s_eliteAttckRes;  // never read
inline bool s_isHasResItem = true;  // true if the next replay of a battle has a button that skips to the result

bool isPassInstance(int32_t campaignId);

}  // namespace GlobelValue

namespace CCDataTools {
// While the main building is below this level, the city may suggest an upgrade. The result depends on the campaigns
// that the player has passed.
int getCurMaxLvl();
}  // namespace CCDataTools
