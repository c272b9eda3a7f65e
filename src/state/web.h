// Mostly results of the web services, and flags of the screens that use them.
#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "state/UpdateInfo.h"

namespace GlobelValue {

inline UpdateInfo gameUpdateInfo;  // the newest version of the game, if `isNeedUpdate` is true
// Always false, although it should become true when the login data of an old account has arrived.
inline bool isGetSingleAccInfoEnd = false;
inline bool isEndLoadShareNodeInfo = false;  // unused
inline bool isNeedUpdate = false;            // true if there is a newer version of the game
// Check of the player's real name: 0 accepted or not needed, 1 wanted, 500 refused.
inline int32_t s_certificationNameState = 0;
inline int32_t s_isGetQuestionnareOpen = 0;        // 1 after the service has answered if there is a questionnaire
inline int32_t s_isSDKPaySwitch = 0;               // unused
inline std::map<int32_t, int32_t> shareNodeMap;    // unused
inline uint8_t getServerRes = 0;                   // unused
inline uint8_t getUpdateInfo = 0;                  // unused
inline bool isHasServer = false;                   // unused
inline std::string s_getGameActivityContent;       // bulletin about events that the list of servers shows
inline std::string s_getGameNoticeContent;         // bulletin with news that the list of servers shows
inline bool isRegistBindGetServerSuccess = false;  // unused
inline bool isRegistBindSuccess = false;           // unused
inline bool isRegistEnd = false;                   // unused
inline bool isRegistSuccess = false;               // unused
inline int32_t dayOnlineTime = 0;                  // seconds that the player has been online today
inline int32_t onlineTime = 0;            // server time at which the player came online; 0 before his first login
inline int32_t s_isQuestionnareOpen = 0;  // 1 if there is a questionnaire for the player
// If this is 1, a box asks the player whether to pay, and `CCRechargeManage` chooses the payment service. Otherwise the
// channel's service opens at once.
inline int32_t s_isUserOurPay_to_OtherSDKState = 0;
// True if the player shares a moment of the game, like a victory. False if he has opened the menu for sharing himself.
inline bool isShareNodeWeibo = false;
// True until the game has requested which rewards for sharing the player has claimed.
inline bool isFirstLoadShareNode = true;
inline bool isOpenTX = true;               // true if battle replays show their special effects
inline bool isShowDownloadComfirm = true;  // true if the game must ask before it downloads pictures without Wi-Fi
// The bulletin about events: 0 if it has arrived, -1 before, otherwise an error code.
inline int32_t s_isGetGameActivityOver = -1;
// The bulletin with news: 0 if it has arrived, -1 before, otherwise an error code.
inline int32_t s_isGetGameNoticeOver = -1;
inline int32_t s_quolta_ourpay = 1;  // unused

}  // namespace GlobelValue
