#pragma once
#include "engine/geometry.h"
#include "net/messages/overlay.h"

namespace GlobelValue {

extern Protocol::Packet_S2C_LargessBenifit largessBenifit;
extern Protocol::Packet_S2C_ActivityBroadCast s_activityBroadCast;
extern Protocol::Packet_S2C_CrossServerCorpsBattleReward s_crossServerCorpsBattleReward;
extern Protocol::Packet_S2C_CrossServerPlunderWarSendWeekReward s_crossServerPlunderWarSendWeekReward;
extern Protocol::Packet_S2C_CrossServerPlunderWarStatus s_crossServerPlunderWarStatus;
extern Protocol::Packet_S2C_CrossServerWorldBossStatus s_crossServerWorldBossStatus;
extern Protocol::Packet_S2C_GetMedal s_getMedal;
extern Protocol::Packet_S2C_GlobalCompensationInfo s_globalCompensationInfo;
extern Protocol::Packet_S2C_LoadMasterExp s_loadMasterExp;
extern Protocol::Packet_S2C_ActivityShake activeShakeReward;
extern Protocol::Packet_S2C_AddCruitedGenaral addres;
extern Protocol::Packet_S2C_SeaAggressionHangUpInfo hangUpInfo;
extern Protocol::Packet_S2C_CityDefenseBattleTakeRewardRes s_cityBattleTakeRewardRes;
inline int32_t broadMsgInterval = 0;
inline int32_t broadMsgNums = 0;
inline int32_t broadMsgTimeStamp = 0;
inline CCPoint broadPoint;  // two floats x, y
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
extern Protocol::Packet_S2C_LoadMasterInfo s_loadMasterInfo;
extern Protocol::Packet_S2C_ActivityRotaryDrawThird g_activityRotaryDrawThird;
extern Protocol::Packet_S2C_ActivityRotaryDraw spinRotaryDraw;
inline bool isHaveRewardSpinBox = false;
inline int32_t s_autoOpenBoxTimes = 0;
inline std::vector<std::vector<std::string>> saveReword;
inline std::vector<std::vector<std::string>> spinRewardTextVector;
inline int32_t spinWinRotate = 0;
extern Protocol::Packet_S2C_CrossServerBattleAttendResponse s_csAttendResponse;
extern Protocol::Packet_S2C_SendMasterImg s_sendMasterImg;
inline std::vector<std::string> s_getRewardExt;
inline std::vector<std::vector<std::vector<std::string>>> s_sevenSpinReward;
extern Protocol::Packet_S2C_CrossServerPlunderWarGetServerTimer s_crossServerPlunderWarGetServerTimer;
extern Protocol::Packet_S2C_CrossInstanceInfo s_crossInstanceInfo;
extern Protocol::Packet_S2C_LoadMainInfo loadmainInfo;
extern Protocol::Packet_S2C_LoadActivityShakeInfo activityShakeInfo;
extern Protocol::Packet_S2C_GlobalCompensationDraw s_globalCompensationDraw;
extern Protocol::Packet_S2C_InvestmentInfo s_investInfoStatus;
inline bool s_isFirstGetInfo = true;
inline bool s_isTopWidgetShow = true;
extern Protocol::Packet_S2C_InvestmentInfo s_silverInvestInfoStatus;

}  // namespace GlobelValue
