// Mostly results of the web services, and flags of the screens that use them.
#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "state/UpdateInfo.h"

namespace GlobelValue {

inline UpdateInfo gameUpdateInfo;
inline bool isGetSingleAccInfoEnd = false;
inline bool isEndLoadShareNodeInfo = false;
inline bool isNeedUpdate = false;
inline int32_t s_certificationNameState = 0;
inline int32_t s_isGetQuestionnareOpen = 0;
inline int32_t s_isSDKPaySwitch = 0;
inline std::map<int32_t, int32_t> shareNodeMap;
inline uint8_t getServerRes = 0;
inline uint8_t getUpdateInfo = 0;
inline bool isHasServer = false;
inline std::string s_getGameActivityContent;
inline std::string s_getGameNoticeContent;
inline bool isRegistBindGetServerSuccess = false;
inline bool isRegistBindSuccess = false;
inline bool isRegistEnd = false;
inline bool isRegistSuccess = false;
inline int32_t dayOnlineTime = 0;
inline int32_t onlineTime = 0;
inline int32_t s_isQuestionnareOpen = 0;
// If this is 1, a box asks the player whether to pay, and `CCRechargeManage` chooses the payment service. Otherwise the
// channel's service opens at once.
inline int32_t s_isUserOurPay_to_OtherSDKState = 0;
inline bool isShareNodeWeibo = false;
inline bool isFirstLoadShareNode = true;
inline bool isOpenTX = true;
inline bool isShowDownloadComfirm = true;
inline int32_t s_isGetGameActivityOver = -1;
inline int32_t s_isGetGameNoticeOver = -1;
inline int32_t s_quolta_ourpay = 1;

}  // namespace GlobelValue
