#pragma once
#include <array>
#include <list>
#include <map>

#include "net/messages/cross_server.h"

namespace GlobelValue {

inline Protocol::Packet_S2C_CrossServerBattleMoveResponse cs_battleMoveResponse;
inline Protocol::Packet_S2C_CrossServerBattleBurnNotice s_csBurnNotice;
inline Protocol::Packet_S2C_CrossServerBattlePurchaseSkillResponse s_csPurchaseSkillResponse;
inline Protocol::Packet_S2C_CrossServerBattleUpdateCity s_csUpdateCity;
inline uint8_t s_csIsCityChangeMaster = 0;
inline bool s_isCrossServerBattle = false;
inline Protocol::Packet_S2C_CrossServerBattleContinuousBeat s_csContinuousBeat;
inline Protocol::Packet_S2C_CrossServerBattleFieldBegin s_csFieldBegin;
inline Protocol::Packet_S2C_CrossServerBattleFightNotice s_csFightNotice;
inline Protocol::Packet_S2C_CrossServerBattleFinalReward s_csFinalReward;
inline Protocol::Packet_S2C_CrossServerBattleRankResponse s_csRankResponse;
inline Protocol::Packet_S2C_CrossServerBattleTasks s_csTask;
inline Protocol::Packet_S2C_CrossServerBattleTerminateContinuousBeat s_csTerminateContinuousBeat;
inline Protocol::Packet_S2C_CrossServerBattleUpdatePlayerResponse s_csUpdatePlayerResponse;
inline Protocol::Packet_S2C_CrossServerBattleUseSkillResponse s_csUseSkillResponse;
inline Protocol::Packet_S2C_CrossServerBattleTakeTaskRewardResponse taskRewardResponse;
inline CoolDown cs_battleMoveCDTimes;
inline std::vector<bool> cs_curSkills;
inline std::map<int32_t, int32_t> s_csCityLifeNumMap;
inline int32_t s_csCurInfoTaskAniCountryId = 0;
inline uint8_t s_csIsSelfAttackCityCamp = 0;
inline Protocol::Cell s_csMapCells[8][12][12];  // by map, x and y
inline std::map<int32_t, int32_t> s_csMapIdAndBelongToCountryId;
inline std::list<Protocol::Packet_S2C_CrossServerBattleFightNotice> s_csMyBattlesReport;
inline int32_t s_csResult = 0;
inline int32_t s_csSelfCountryCredit = 0;
inline bool s_isChangeMap = false;
inline bool s_isInCSBattle = false;
inline bool s_isInfoTaskComplete = false;
inline bool s_isLeave = false;
inline bool s_isNeedChangeMap = false;
inline bool s_isStartCSBattleHangUp = false;
inline bool s_selectBuySkill[5] = {};
inline Protocol::Packet_S2C_CrossServerBattleReward s_csBattleReward;
inline uint8_t s_csInspireRet = 1;
inline Protocol::Packet_S2C_CrossServerBattleSkillReward s_csSkillReward;
inline bool s_isFirstLoadTask = true;
inline int32_t s_selectCountry = -1;
inline int32_t s_selectMidCountry = -1;
inline Protocol::Packet_S2C_CrossServerBattleAttendResponse s_csAttendResponse;

}  // namespace GlobelValue
