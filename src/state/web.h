// Mostly results of the web services, and flags of the screens that use them.
#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "state/UpdateInfo.h"

namespace GlobelValue {

// Details of the newest version of the game. Valid only if `isNeedUpdate` is true.
inline UpdateInfo gameUpdateInfo;
// Always false, because nothing sets it. It should become true when the login data of an old account has arrived.
inline bool isGetSingleAccInfoEnd = false;
inline bool isEndLoadShareNodeInfo = false;  // never read
inline bool isNeedUpdate = false;            // true if there is a newer version of the game
// Check of the player's real name: 0 if he has passed it or needs none, 1 if he must still enter his name, 500 if the
// service has refused it.
inline int32_t s_certificationNameState = 0;
// 1 after the web service has answered whether there is a questionnaire for the player.
inline int32_t s_isGetQuestionnareOpen = 0;
inline int32_t s_isSDKPaySwitch = 0;               // never read
inline std::map<int32_t, int32_t> shareNodeMap;    // never read
inline uint8_t getServerRes = 0;                   // unused
inline uint8_t getUpdateInfo = 0;                  // never read
inline bool isHasServer = false;                   // unused
inline std::string s_getGameActivityContent;       // text about current events that the list of servers shows
inline std::string s_getGameNoticeContent;         // text with news that the list of servers shows
inline bool isRegistBindGetServerSuccess = false;  // unused
inline bool isRegistBindSuccess = false;           // unused
inline bool isRegistEnd = false;                   // unused
inline bool isRegistSuccess = false;               // unused
inline int32_t dayOnlineTime = 0;                  // seconds that the player has been online today
inline int32_t onlineTime = 0;            // server time at which the player came online; 0 before his first login
inline int32_t s_isQuestionnareOpen = 0;  // 1 if there is a questionnaire for the player
// How the player pays for gold: if this is 1, a box asks him first, and `CCRechargeManage` then chooses the payment
// service. Otherwise the payment service of the game's channel opens at once.
inline int32_t s_isUserOurPay_to_OtherSDKState = 0;
// True while the game offers the player to share a moment, like a victory, on a social network. False if he has opened
// the list of social networks from the settings.
inline bool isShareNodeWeibo = false;
// The player can claim rewards for sharing moments of the game. True until the game has asked the web service which of
// them he has claimed.
inline bool isFirstLoadShareNode = true;
inline bool isOpenTX = true;               // true if battle replays show their special effects
inline bool isShowDownloadComfirm = true;  // true if the game must ask before it downloads pictures without Wi-Fi
// Request for the text about current events: 0 if the text has arrived, -1 before, otherwise an error code.
inline int32_t s_isGetGameActivityOver = -1;
// Request for the text with news: 0 if the text has arrived, -1 before, otherwise an error code.
inline int32_t s_isGetGameNoticeOver = -1;
inline int32_t s_quolta_ourpay = 1;  // never read

}  // namespace GlobelValue
