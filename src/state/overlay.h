#pragma once
#include "config/Reward.h"
#include "engine/geometry.h"
#include "net/messages/overlay.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_LargessBenifit largessBenifit;
inline Protocol::Packet_S2C_ActivityBroadCast s_activityBroadCast;
inline Protocol::Packet_S2C_CrossServerCorpsBattleReward s_crossServerCorpsBattleReward;
inline Protocol::Packet_S2C_CrossServerPlunderWarSendWeekReward s_crossServerPlunderWarSendWeekReward;
inline Protocol::Packet_S2C_CrossServerPlunderWarStatus s_crossServerPlunderWarStatus;
inline Protocol::Packet_S2C_CrossServerWorldBossStatus s_crossServerWorldBossStatus;
inline Protocol::Packet_S2C_GetMedal s_getMedal;
inline Protocol::Packet_S2C_GlobalCompensationInfo s_globalCompensationInfo;
inline Protocol::Packet_S2C_LoadMasterExp s_loadMasterExp;
inline Protocol::Packet_S2C_ActivityShake activeShakeReward;
inline Protocol::Packet_S2C_AddCruitedGenaral addres;
inline Protocol::Packet_S2C_SeaAggressionHangUpInfo hangUpInfo;
inline Protocol::Packet_S2C_CityDefenseBattleTakeRewardRes s_cityBattleTakeRewardRes;
inline CoolDown broadMsgInterval;
inline int32_t broadMsgNums = 0;
// Position of the running announcement when the player left the last map. The next map continues from there.
inline CCPoint broadPoint;
inline bool isExit = false;
inline uint8_t s_changeMasterHead = 0;
inline bool s_isChallenge = false;
inline bool s_isFoodNotice = false;
inline bool s_isGesteNotice = false;
inline bool s_isGetDiscountInfo = false;
inline bool s_isKingFight = false;
inline bool s_isMoneyMaxNotice = false;
inline bool s_isNeedShowTip = false;
inline bool s_isNeedUpdateExp = false;
inline bool s_isShowVipUPLvl = false;
inline Protocol::Packet_S2C_LoadMasterInfo s_loadMasterInfo;
inline Protocol::Packet_S2C_ActivityRotaryDrawThird g_activityRotaryDrawThird;
inline Protocol::Packet_S2C_ActivityRotaryDraw spinRotaryDraw;
inline bool isHaveRewardSpinBox = false;
inline int32_t s_autoOpenBoxTimes = 0;
inline std::vector<Reward> saveReword;            // the rewards in the ten slots of the dial
inline std::vector<Reward> spinRewardTextVector;  // the rewards that the player has won
inline int32_t spinWinRotate = 0;
inline Protocol::Packet_S2C_CrossServerBattleAttendResponse s_csAttendResponse;
inline Protocol::Packet_S2C_SendMasterImg s_sendMasterImg;
inline std::vector<Reward> s_getRewardExt;                  // extra rewards that every draw gives
inline std::vector<std::vector<Reward>> s_sevenSpinReward;  // the rewards that the player can choose for each slot
inline Protocol::Packet_S2C_CrossServerPlunderWarGetServerTimer s_crossServerPlunderWarGetServerTimer;
inline Protocol::Packet_S2C_CrossInstanceInfo s_crossInstanceInfo;
inline Protocol::Packet_S2C_LoadMainInfo loadmainInfo;
inline Protocol::Packet_S2C_LoadActivityShakeInfo activityShakeInfo;
inline Protocol::Packet_S2C_GlobalCompensationDraw s_globalCompensationDraw;
inline Protocol::Packet_S2C_InvestmentInfo s_investInfoStatus;
inline bool s_isFirstGetInfo = true;
inline bool s_isTopWidgetShow = true;
inline Protocol::Packet_S2C_InvestmentInfo s_silverInvestInfoStatus;

}  // namespace GlobelValue
