#pragma once
#include <map>

#include "config/CCXMLData.h"
#include "net/messages/campaign.h"

namespace GlobelValue {

inline int32_t guideId5lesson1 = 0;
inline std::map<int32_t, bool> isPassCampagin;
inline bool isBattleFailed = false;
inline Protocol::Packet_S2C_InstanceInfo instanceinfo;
inline Protocol::Packet_S2C_AddPassNpcId passNpcId;
inline Protocol::Packet_S2C_EliteInstanceProcess s_eliteInstacenProcess;
inline Protocol::Packet_S2C_BattleFaield battleFailed;
inline Protocol::Packet_S2C_InstanceNpcInfp npcInfo;
inline CCXMLData army;  // the enemy army that the player looks at or fights in a campaign
inline std::vector<Protocol::Packet_S2C_BattleDropedInfo> battleDropedInfo;
inline uint8_t showBattleFailedGuide = 0;
inline int32_t instanceId = 0;
inline int32_t passNPCId = 0;
inline int32_t battleFailedGuideType = 0;
inline int32_t battleFailedGuideLvl = 59;
inline bool isNeedToShowBattleFailedGuide = true;
inline Protocol::Packet_S2C_EliteInstanceAttack s_eliteAttckRes;
inline bool s_isHasResItem = true;

bool isPassInstance(int32_t campaignId);

}  // namespace GlobelValue
