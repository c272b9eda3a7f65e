// The client of the web services for accounts, lists of servers, updates and bulletins:
//
//     CCGameHttp::s_isLoginEnd = false;
//     if (!CCGameHttp::sharedGameHttp()->loginGame(account, password)) …  // busy: try again in the next frame
//     if (CCGameHttp::s_isLoginEnd) show(CCGameHttp::s_loginErrorCode);   // in a later frame
//
// The client sends one request at a time. While it is busy, most functions return false and do nothing. Some functions
// wait instead, and send their request as soon as the client is free.
//
// Words about accounts, also in `src/login/`:
//
//     role                the player's character on one server
//     login name          identifies a role to its game server (GameUserData::s_loginname)
//     account             a name and a password at the account service (s_vornId, s_vornPw)
//     account service     a web service of the game's maker. It stores which login names are bound to an account.
//     guest               a player whose role isn't bound to an account
//     channel's account   the name under which the channel has logged the player in. The game registers an account with
//                         the same name.
//     platform's account  the player's account at a messenger or another outside platform. The account service has an
//                         account for it.
//
// Functions that end in `_quolta` use a publisher's account service instead, with accounts of its own (s_quoltaId).
// Functions that end in `_http` use that of another edition, whose paths are in the settings.
#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "app/GameUserData.h"
#include "engine/Callback.h"
#include "web/Transfer.h"

namespace Json {
class Value;
}
struct UpdateInfo;

class CCGameHttp {
public:
    static CCGameHttp* sharedGameHttp();
    static bool isBusy() { return s_isHttpBusyNow; }

    // Extra header lines for most GET and POST requests. `s_http_tempinfo` is sent only once. `s_http_gameCode` is sent
    // each time, and can contain several lines, separated by commas.
    static inline std::string s_http_tempinfo, s_http_gameCode;

    // Logins. `s_loginErrorCode` is 1005 after a success, 1010 if the password is wrong, 1011 if the publisher's
    // service answers with its status 31, otherwise 1006. After a success, `GameUserData::s_lastLoginData` has the
    // servers that the account has used last.
    static inline bool s_isLoginEnd = false;
    static inline int32_t s_loginErrorCode = 0;
    bool loginGame(const std::string& account, const std::string& password);
    bool loginGame_quolta(const std::string& account, const std::string& password);
    bool loginGame_http(const std::string& account, const std::string& password);
    // Finds the account that belongs to the player's identity on an outside platform, and stores its name in
    // `s_vornId`. `s_loginErrorCode` is 1005 after a success, otherwise 1012.
    static inline bool s_isGetOtherloginnameEnd = false;
    bool getOtherUsername(const std::string& openId);

    // Registrations. `s_registErrorCode` is 2005 after a success, 2008 if the name is taken, 2009 if the code from the
    // text message is wrong, otherwise 2006. If the service didn't answer, it is 2010 for `registGame` and
    // `registGame_http`.
    static inline bool s_isRegistEnd = false;
    static inline int32_t s_registErrorCode = 0;
    bool registGame(const std::string& account, const std::string& password);
    bool registGame_quolta(const std::string& account, const std::string& password);
    bool registGame_http(const std::string& account, const std::string& password, const std::string& third);
    bool mobileRegistGame(const std::string& phone, const std::string& password, const std::string& smsCode);
    // Requests a text message with the code for `mobileRegistGame`. `s_MobileStatus` is 0 if the service has sent it.
    static inline bool s_MobileResponse = false;
    static inline int32_t s_MobileStatus = 0;
    static inline std::string s_mobileSmsid;
    bool getPhoneCaptcha(const std::string& phone);

    // Changes the password. `s_modifyPwdErrorCode` is 4005 after a success, 4007 if the publisher's service finds the
    // old password wrong, otherwise 4006.
    static inline bool s_isModifyPwdEnd = false;
    static inline int32_t s_modifyPwdErrorCode = 0;
    bool modifyAccPwd(const std::string& account, const std::string& oldPassword, const std::string& newPassword);
    bool modifyAccPwd_quolta(const std::string& account, const std::string& oldPassword,
                             const std::string& newPassword);
    bool modifyAccPwd_http(const std::string& account, const std::string& oldPassword, const std::string& newPassword,
                           const std::string& fourth);

    // Binds a role to an account, so that the player finds it there at his next login. `s_bindErrorCode` is 6005 after
    // a success, otherwise 6006. `s_loginGameInfo` is the service's reason for a refusal.
    static inline bool s_isBindEnd = false;
    static inline int32_t s_bindErrorCode = 0;
    static inline std::string s_loginGameInfo;
    bool bindGameAcc(const std::string& account, const std::string& password, const std::string& loginName,
                     const GameServerInfo& server);
    // Removes a role from its account. `s_deleteStatus` is 0 after a success, -1 if the service didn't answer,
    // otherwise the service's error code.
    static inline bool s_deleteReponse = false;
    static inline int32_t s_deleteStatus = 0;
    static inline std::string s_deleteInfo;
    bool deleteGameRole(const std::string& account, const std::string& loginName, const std::string& serverId);
    // Cancels the player's registration at the outside platform. `deleteRoleEnd` is empty during the request, then
    // "true", "false" or the service's reason for a refusal.
    static inline std::string deleteRoleEnd;
    bool deleteRole();

    // Accounts for guests. `getTempAccount_http` creates one: `s_GetTempError` is 8005 after a success, otherwise 8006.
    // The two other functions give a guest's account a name. `s_changeNameErrorCode` is 7005 after a success, 7007 if
    // the publisher's service already knows the name, otherwise 7006.
    static inline bool s_isGetTempAcc = false;
    static inline int32_t s_GetTempError = 0;
    bool getTempAccount_http();
    static inline bool s_isChangeNameEnd = false;
    static inline int32_t s_changeNameErrorCode = 0;
    static inline std::string s_changeNameInfo;
    bool changeName_quolta(const std::string& tempName, const std::string& newName);
    bool bindGame_http(const std::string& name, const std::string& token);

    // Link a phone number to the account in three steps: check whether it has one, request a text message with a code,
    // and send the number with this code. `s_BindStatus` is 0 if the step succeeded. For `checkBindPhone`, 1 means that
    // the account already has a number.
    static inline bool s_BindResponse = false;
    static inline int32_t s_BindStatus = 0;
    static inline std::string s_mobileBindSmsid;
    bool checkBindPhone();
    bool getBindPhoneCaptcha(const std::string& phone);
    bool bindPhoneNum(const std::string& phone, const std::string& smsCode, const std::string& smsId);
    // Checks the player's real name. `G::s_certificationNameState` is then 0, or 500 if the service refuses the name.
    void certificationNameCardId(const std::string& realName, const std::string& idCardNumber);

    // Passes a list of servers to `selector`, immediately if the list is already known. With `lastServer`, the list has
    // only one server: the one that the player used last, or else the first one that the service offers. The status is
    // 200, or 0 if the web service has sent no list.
    using ServersCallback = Callback<int32_t, const std::vector<GameServerInfo>&>;
    bool getGameServers(bool recommended, bool lastServer, ServersCallback selector);
    // Load the servers of the publisher, or of the other edition, into `GameUserData::s_gameServerList_quolta`.
    static inline bool s_isLoadServerEnd = false;
    bool loadGameServer_quolta(const std::string& userName);
    bool loadGameServer_http(const std::string& userName);
    // Report the player's current server to the account service.
    bool recordLastLoginServer(const GameServerInfo& server);
    bool recordLastLoginServer_quolta(const GameServerInfo& server);
    bool recordLastLoginServer_http(const GameServerInfo& server);
    // Loads the account's roles on a server into `GameUserData::s_bindServerInfo`. `s_getPlayerDataErrorCode` is 5005
    // after a success, 5010 if the password is wrong, otherwise 5006.
    static inline bool s_isGetPlayerDataEnd = false;
    static inline int32_t s_getPlayerDataErrorCode = 0;
    bool getServerPlayers(const GameServerInfo& server);
    static bool playerCmp(const GameBindPlayerInfo& a, const GameBindPlayerInfo& b);  // sorts the highest level first
    // True if `GameUserData::s_lastLoginData` contains this server.
    static bool checkLastServerIsIn(const GameServerInfo& server);
    // Checks whether the platform's service is open. `checkServerEnd` is empty during the request, then "true", "false"
    // or the service's reason.
    static inline std::string checkServerEnd;
    bool checkServer();

    // Looks for a newer version of the game. The callback gets the HTTP status, true if there is a newer version, and
    // its description.
    using UpdateCallback = Callback<int32_t, bool, const UpdateInfo&>;
    bool getGameUpdateInfo(UpdateCallback selector);
    static bool isNewer(const std::string& version, const std::string& than);
    // Loads the publisher's bulletins: type 1 is about activities, type 2 about the game, type 0 loads both.
    static inline bool s_getGameNoticeReponse = false;
    bool getGameActivityNoticeContent(int32_t type);

    // Asks what the server permits, like sharing and payments. `s_canPayStatus` is 0 if the player may pay there, but
    // nothing in the game checks it.
    static inline bool s_canPayResponse = false;
    static inline int32_t s_canPayStatus = 0, s_isSpecialVersionStatus = 0;
    bool getCanPayMsg(const std::string& serverId);
    // Stores in `G::s_quolta_ourpay` whether the publisher's server uses the game's own payment page.
    bool getQuoltaUseOurPay(const std::string& serverId);

    // These functions report a device, a registration or a new role to a tracking service. They send even while the
    // client is busy, and ignore the answer.
    bool sendRegistInfoExt(const std::string& account, const std::string& deviceId, const std::string& address,
                           const std::string& channel);
    bool sendCreatRoleInfo(const std::string& nickname, const std::string& account, const std::string& serverId,
                           const std::string& address, const std::string& deviceId, const std::string& channel);
    bool sendEquipInfo(const std::string& deviceId, const std::string& address, const std::string& channel);
    bool sendCreatRoleInfoQuolta(const std::string& username, const std::string& role, const std::string& uid,
                                 const std::string& serverId, const std::string& address, const std::string& deviceId,
                                 const std::string& channel);
    bool sendEquipInfoQuolta(const std::string& deviceId, const std::string& address, const std::string& channel);

    // Reports a finished task to an advertising network. `s_taskMsgEnd` is empty during the request, and then "true" or
    // "false". Most of the string variables below whose names end in `End` work in the same way.
    static inline std::string s_taskMsgEnd;
    bool sendTaskMsg(const std::string& taskId);
    // Loads the titles of up to three bulletins into `GameUserData::s_topnewsInfo`.
    static inline std::string s_getTopInfoEnd;
    bool getTopInfo();
    // Asks when the role was created. The answer is in `s_createRoleTimes`.
    static inline bool s_createRoleResponse = false;
    static inline std::string s_createRoleTimes;
    bool getCreateRoleTime(const std::string& loginName, const std::string& serverId);
    // Sets `G::s_isQuestionnareOpen` to 1 if there is a questionnaire. `G::s_isGetQuestionnareOpen` becomes 1 when the
    // service has answered.
    bool getQuolta_Questionnare(const std::string& userId);

    // Claims the reward for sharing a moment of the game, like joining a country. `shareIdent` is the number of this
    // kind of moment. With 0, the function only loads the states of all these rewards into `G::shareNodeMap`.
    static inline std::string s_isShardEnd;
    bool shareNode(int32_t shareIdent);
    // Claims the reward for linking a social network: "sina", "renren" or "yox". If the service refuses,
    // `bindRewardRes` is its reason.
    static inline std::string bindRewardRes;
    bool bindWeiboReward(const std::string& shareAgent);
    // One edition rewards players for paying. `getRewardStatus` asks for the reward's state, `getReward` claims it.
    static inline std::string s_getRewardEnd, s_requestRewardStatusEnd;
    static inline int32_t s_getRewardRequestStatus = -1, s_rewardStatus = -1;
    bool getReward();
    bool getRewardStatus();

    // The player's friends on the outside platform. Their ranking is in `GameUserData::s_rank_data`, and their gifts
    // are in `s_gift_data`. After a success, `getGiftRevEnd` and `invitedEnd` are the name of the item that the player
    // got. After a refusal, `invitedEnd` is the service's reason.
    static inline std::string getPeltoRankEnd, getMsgBlockEnd, sendGiftEnd, getGiftRevEnd, invitedEnd, invitedCheckEnd;
    bool getPeltoRank();
    bool messageBlock(bool blocked);
    bool sendGift(const std::string& userId);
    bool reciveGift(const std::string& giftSid);
    bool invitedFriend(const std::string& userId);
    bool invitedFriendCheck(const std::string& text);
    // Reports the player's fight force to the platform every two minutes, until `s_profileReports` is cleared.
    static inline Ref<CCObject> s_profileReports;
    bool hanguoRankInfo();

    // Battles that players share in the forum. They are loaded into `GameUserData::s_report_data` and `s_report_gen`.
    // If the client is free again but the end flag is still false, the forum didn't answer.
    static inline bool getReportDataEnd = false, getbattleShareEnd = false;
    bool getReportData(const std::string& npcId, const std::string& country);
    bool getbattleShare(const std::map<std::string, std::string>& fields);
    bool lookupReport(const std::string& reportId);
    bool replyReport(const std::string& tid, const std::string& fid);

    // Logs in through a social network. Sets `GameUserData::s_taiwanfaced` after a success.
    bool taiwanFb_http(const std::string& loginId);

    // Sends the request as soon as the client is free. Use this function if the caller wouldn't try again.
    bool askInTurn(const WebRequest& request, Transfer::Then then);

private:
    using Form = std::vector<std::pair<std::string, std::string>>;
    // `then` may send another request, which comes before all waiting ones.
    bool ask(const WebRequest& request, Transfer::Then then);
    void loadGameServer(bool recommended, std::function<void(int32_t status)> then);
    void getBindPlayers(const std::string& account, const std::string& password, const std::string& serverId,
                        std::function<void()> then);
    void httpGetPlayerData(const GameServerInfo& server, const std::string& loginName, std::function<void()> then);
    bool askForReward(const std::string& type, std::string& end, int32_t& status);
    bool askPlatform(const std::string& path, const Form& form, std::string& end,
                     std::function<std::string(const Json::Value&)> read);

    static inline bool s_isHttpBusyNow = false;
    std::deque<std::function<void()>> m_waiting;
};
