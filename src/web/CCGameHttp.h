// The client of the web services, for example for accounts, lists of servers and updates:
//
//     CCGameHttp::s_isLoginEnd = false;
//     if (!CCGameHttp::sharedGameHttp()->loginGame(account, password)) …  // busy: try again in the next frame
//     if (CCGameHttp::s_isLoginEnd) show(CCGameHttp::s_loginErrorCode);   // in a later frame
//
// The client normally sends one request at a time. While it is busy, some functions return false, and the caller must
// try again. Some send their request later instead.
//
// Words about accounts, also in `src/login/`:
//
//     role                the player's character on one server
//     login name          the name with which the player logs in to a game server (GameUserData::s_loginname). Several
//                         of his roles can have the same one.
//     account             a name and a password at the account service (s_vornId, s_vornPw)
//     account service     a web service of the game's maker. It stores which login names are bound to an account.
//     guest               a player without an account
//     channel's account   an account with the name under which the channel has logged the player in. The game registers
//                         it by itself.
//     platform's account  the player's account at a messenger or another outside platform. The account service has an
//                         account for it.
//
// Functions that end in `_quolta` use a publisher's account service instead, with accounts of its own (s_quoltaId).
// Functions that end in `_http` use the account service of another edition. The settings contain its paths.
#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "state/GameUserData.h"
#include "web/Transfer.h"

namespace Json {
class Value;
}
struct UpdateInfo;

class CCGameHttp {
public:
    static CCGameHttp* sharedGameHttp();
    static bool isBusy() { return s_isHttpBusyNow; }

    // Extra header lines for most GET and POST requests. `s_http_tempinfo` is only for the next one. `s_http_gameCode`
    // stays, and can contain several lines, separated by commas.
    static inline std::string s_http_tempinfo, s_http_gameCode;

    // Results of requests. `s_loginErrorCode` and the other codes below have these values, and so have the answers of
    // `CCGameLoginManager`. The thousands tell the kind of request. All successes end in 005.
    //
    // No request reports `RoleOfAnother`, `RoleNotBindable` or `AccountWithoutRole`, but the login has texts for them.
    enum Result : int32_t {
        LoggedIn = 1005,  // also for a connection to a game server
        LoginFailed = 1006,
        NotConnected = 1007,  // to a game server
        RoleOfAnother = 1008,
        RoleNotBindable = 1009,
        WrongLogin = 1010,       // the name or the password is wrong
        LoginRefused = 1011,     // by the publisher
        UnknownIdentity = 1012,  // no account belongs to the player's identity on an outside platform

        Registered = 2005,
        NotRegistered = 2006,
        AccountWithoutRole = 2007,
        NameTaken = 2008,
        WrongPhoneCode = 2009,
        RegistrationUnclear = 2010,  // the service hasn't answered

        PasswordChanged = 4005,
        PasswordNotChanged = 4006,
        PasswordRefused = 4007,  // by the publisher

        RolesLoaded = 5005,
        RolesNotLoaded = 5006,
        // The service has answered without a list of roles. The account has probably no role there, so the player may
        // create one. But this isn't certain, so don't replace data that the device stores.
        NoRoleList = 5007,
        WrongLoginForRoles = 5010,

        RoleBound = 6005,
        RoleNotBound = 6006,

        GuestHasAccount = 7005,  // the guest's role belongs to an account now
        GuestKept = 7006,        // the attempt has failed
        GuestRefused = 7007,     // by the publisher

        GuestCreated = 8005,
        GuestNotCreated = 8006,
    };

    // Logins
    static inline bool s_isLoginEnd = false;
    static inline int32_t s_loginErrorCode = 0;
    bool loginGame(const std::string& account, const std::string& password);
    bool loginGame_quolta(const std::string& account, const std::string& password);
    bool loginGame_http(const std::string& account, const std::string& password);
    // Finds the account that belongs to the player's identity on an outside platform, and stores its name in
    // `s_vornId`. `s_loginErrorCode` is `LoggedIn` after a success, otherwise `UnknownIdentity`.
    static inline bool s_isGetOtherloginnameEnd = false;
    bool getOtherUsername(const std::string& openId);

    // Registrations. `AccountDialog::tellRegisterFault` has the texts for failures.
    static inline bool s_isRegistEnd = false;
    static inline int32_t s_registErrorCode = 0;
    bool registGame(const std::string& account, const std::string& password);
    bool registGame_quolta(const std::string& account, const std::string& password);
    bool registGame_http(const std::string& account, const std::string& password, const std::string& third);
    bool mobileRegistGame(const std::string& phone, const std::string& password, const std::string& smsCode);
    // Requests a text message with the code for `mobileRegistGame`. After a success, `s_MobileStatus` is 0.
    static inline bool s_MobileResponse = false;
    static inline int32_t s_MobileStatus = 0;
    static inline std::string s_mobileSmsid;
    bool getPhoneCaptcha(const std::string& phone);

    // Changes the password.
    static inline bool s_isModifyPwdEnd = false;
    static inline int32_t s_modifyPwdErrorCode = 0;
    bool modifyAccPwd(const std::string& account, const std::string& oldPassword, const std::string& newPassword);
    bool modifyAccPwd_quolta(const std::string& account, const std::string& oldPassword,
                             const std::string& newPassword);
    bool modifyAccPwd_http(const std::string& account, const std::string& oldPassword, const std::string& newPassword,
                           const std::string& fourth);

    // Binds a role to an account. After a refusal, `s_loginGameInfo` may contain the reason.
    static inline bool s_isBindEnd = false;
    static inline int32_t s_bindErrorCode = 0;
    static inline std::string s_loginGameInfo;
    bool bindGameAcc(const std::string& account, const std::string& password, const std::string& loginName,
                     const GameServerInfo& server);
    // Removes a role from its account. After a success, `s_deleteStatus` is 0.
    static inline bool s_deleteReponse = false;
    static inline int32_t s_deleteStatus = 0;
    static inline std::string s_deleteInfo;
    bool deleteGameRole(const std::string& account, const std::string& loginName, const std::string& serverId);
    // Cancels the player's registration. Only the edition for an outside platform has a web service for this.
    // `deleteRoleEnd` is empty during the request, then "true", "false" or the service's reason for a refusal.
    static inline std::string deleteRoleEnd;
    bool deleteRole();

    // Accounts for guests. `getTempAccount_http` sets `s_GetTempError`. `changeName_quolta` and `bindGame_http` set
    // `s_changeNameErrorCode`.
    static inline bool s_isGetTempAcc = false;
    static inline int32_t s_GetTempError = 0;
    bool getTempAccount_http();
    static inline bool s_isChangeNameEnd = false;
    static inline int32_t s_changeNameErrorCode = 0;
    static inline std::string s_changeNameInfo;
    bool changeName_quolta(const std::string& tempName, const std::string& newName);
    bool bindGame_http(const std::string& name, const std::string& token);

    // The next three functions are the steps to link a phone number to the account. After each successful step,
    // `s_BindStatus` is 0. If the account already has a number, `checkBindPhone` sets `s_BindStatus` to 1.
    static inline bool s_BindResponse = false;
    static inline int32_t s_BindStatus = 0;
    static inline std::string s_mobileBindSmsid;
    bool checkBindPhone();
    bool getBindPhoneCaptcha(const std::string& phone);
    bool bindPhoneNum(const std::string& phone, const std::string& smsCode, const std::string& smsId);
    // Checks the player's real name. If the service accepts the name, `G::s_certificationNameState` becomes 0.
    void certificationNameCardId(const std::string& realName, const std::string& idCardNumber);

    // Passes a list of servers to `selector`. With `lastServer`, the list contains only the chosen server,
    // `GameUserData::s_serverInfo`. The status is 200, or 0 if the web service has sent no list.
    using ServersCallback = Callback<int32_t, const std::vector<GameServerInfo>&>;
    bool getGameServers(bool recommended, bool lastServer, ServersCallback selector);
    // `loadGameServer_quolta` loads the publisher's servers, and `loadGameServer_http` those of another edition. Both
    // store them in `GameUserData::s_gameServerList_quolta`.
    static inline bool s_isLoadServerEnd = false;
    bool loadGameServer_quolta(const std::string& userName);
    bool loadGameServer_http(const std::string& userName);
    // Report the player's current server to the account service.
    bool recordLastLoginServer(const GameServerInfo& server);
    bool recordLastLoginServer_quolta(const GameServerInfo& server);
    bool recordLastLoginServer_http(const GameServerInfo& server);
    // True if the service has answered, even without a list of roles.
    static bool hasAnsweredRoles(int32_t code) { return code == RolesLoaded || code == NoRoleList; }
    static inline bool s_isGetPlayerDataEnd = false;
    static inline int32_t s_getPlayerDataErrorCode = 0;
    // Loads up to three of the player's roles on a server into `GameUserData::s_bindServerInfo`.
    bool getServerPlayers(const GameServerInfo& server);
    static bool playerCmp(const GameBindPlayerInfo& a, const GameBindPlayerInfo& b);  // sorts the highest level first
    // True if `GameUserData::s_lastLoginData` contains this server.
    static bool checkLastServerIsIn(const GameServerInfo& server);
    // Checks a web service that only the edition for an outside platform has. `checkServerEnd` is empty during the
    // request, then "true", "false" or a message from the service.
    static inline std::string checkServerEnd;
    bool checkServer();

    // Looks for a newer version of the game. The callback gets the HTTP status, and true if there is a newer version.
    using UpdateCallback = Callback<int32_t, bool, const UpdateInfo&>;
    bool getGameUpdateInfo(UpdateCallback selector);
    static bool isNewer(const std::string& version, const std::string& than);
    // Loads the bulletins about activities and about the game.
    static inline bool s_getGameNoticeReponse = false;
    bool getGameActivityNoticeContent(int32_t type);

    // Asks what the server permits, like sharing and payments.
    static inline bool s_canPayResponse = false;
    static inline int32_t s_canPayStatus = 0, s_isSpecialVersionStatus = 0;
    bool getCanPayMsg(const std::string& serverId);
    // Stores in `G::s_quolta_ourpay` whether the publisher's server uses the game's own payment system.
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

    // Reports a task to an advertising network. `s_taskMsgEnd` is empty during the request, then "true" or "false".
    // Most of the strings below whose names end in `End` work in the same way.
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

    // Claims the reward for sharing a moment of the game, like joining a country. If `shareIdent` is 0, the function
    // only loads the states of these rewards into `G::shareNodeMap`.
    static inline std::string s_isShardEnd;
    bool shareNode(int32_t shareIdent);
    // Claims the reward for linking a social network: "sina", "renren" or "yox". `bindRewardRes` is empty during the
    // request, then "true", "false" or the service's reason for a refusal.
    static inline std::string bindRewardRes;
    bool bindWeiboReward(const std::string& shareAgent);
    // The Japanese edition has a reward for players who pay. `getReward` claims it, and `getRewardStatus` loads its
    // state.
    static inline std::string s_getRewardEnd, s_requestRewardStatusEnd;
    static inline int32_t s_getRewardRequestStatus = -1, s_rewardStatus = -1;
    bool getReward();
    bool getRewardStatus();

    // Requests about the player's friends on the outside platform. After a success, `getGiftRevEnd` and `invitedEnd`
    // contain the name of the item that the player got.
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

    // Battles that players share in the forum. If a request fails, its end flag stays false.
    static inline bool getReportDataEnd = false, getbattleShareEnd = false;
    bool getReportData(const std::string& npcId, const std::string& country);
    bool getbattleShare(const std::map<std::string, std::string>& fields);
    bool lookupReport(const std::string& reportId);
    bool replyReport(const std::string& tid, const std::string& fid);

    // Logs in through a social network. Sets `GameUserData::s_taiwanfaced` after a success.
    bool taiwanFb_http(const std::string& loginId);

    // Queues the request if the client is busy. Use this function if the caller wouldn't try again.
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
