// The client of the web services: accounts, lists of servers, updates, bulletins.
//
// It makes one request at a time, beside the frames. A starter answers false, and does nothing, while another request
// runs; those that nobody starts twice take their turn instead. What the service said is in place when the request's
// end flag is set, at the start of a frame. The caller clears the flag before it starts the request.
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

    // Header lines besides the usual ones: one for the next request, and some, between commas, for all.
    static inline std::string s_http_tempinfo, s_http_gameCode;

    // Logins. s_loginErrorCode is 1005 where the account is logged in, 1010 where its password is wrong, 1011 where the
    // publisher has shut it, 1006 otherwise; s_lastLoginData then has the servers of its last logins.
    static inline bool s_isLoginEnd = false;
    static inline int32_t s_loginErrorCode = 0;
    bool loginGame(const std::string& account, const std::string& password);
    bool loginGame_quolta(const std::string& account, const std::string& password);
    bool loginGame_http(const std::string& account, const std::string& password);
    // The game's own account name of an outside platform's. The code is 1005 or 1012.
    static inline bool s_isGetOtherloginnameEnd = false;
    bool getOtherUsername(const std::string& openId);

    // New accounts: 2005, 2008 where the name is taken, 2009 where the code of the short message is wrong, 2010 where
    // the service did not answer, or 2006.
    static inline bool s_isRegistEnd = false;
    static inline int32_t s_registErrorCode = 0;
    bool registGame(const std::string& account, const std::string& password);
    bool registGame_quolta(const std::string& account, const std::string& password);
    bool registGame_http(const std::string& account, const std::string& password, const std::string& third);
    bool mobileRegistGame(const std::string& phone, const std::string& password, const std::string& smsCode);
    // The code for a registration by phone. The status is the service's.
    static inline bool s_MobileResponse = false;
    static inline int32_t s_MobileStatus = 0;
    static inline std::string s_mobileSmsid;
    bool getPhoneCaptcha(const std::string& phone);

    // A new password: 4005, 4007 where the publisher finds the old one wrong, or 4006.
    static inline bool s_isModifyPwdEnd = false;
    static inline int32_t s_modifyPwdErrorCode = 0;
    bool modifyAccPwd(const std::string& account, const std::string& oldPassword, const std::string& newPassword);
    bool modifyAccPwd_quolta(const std::string& account, const std::string& oldPassword,
                             const std::string& newPassword);
    bool modifyAccPwd_http(const std::string& account, const std::string& oldPassword, const std::string& newPassword,
                           const std::string& fourth);

    // Gives a role to an account: 6005 or 6006. The text is the service's reason.
    static inline bool s_isBindEnd = false;
    static inline int32_t s_bindErrorCode = 0;
    static inline std::string s_loginGameInfo;
    bool bindGameAcc(const std::string& account, const std::string& password, const std::string& loginName,
                     const GameServerInfo& server);
    // Takes the role from the account again. The status is 0, the service's, or -1 where it did not answer.
    static inline bool s_deleteReponse = false;
    static inline int32_t s_deleteStatus = 0;
    static inline std::string s_deleteInfo;
    bool deleteGameRole(const std::string& account, const std::string& loginName, const std::string& serverId);
    // Ends the membership on the platform: "true", "false" or the service's reason. Empty while it runs.
    static inline std::string deleteRoleEnd;
    bool deleteRole();

    // A guest's account, 8005 or 8006, and how it gets a name: 7005, 7007 where the publisher knows the name, or 7006.
    static inline bool s_isGetTempAcc = false;
    static inline int32_t s_GetTempError = 0;
    bool getTempAccount_http();
    static inline bool s_isChangeNameEnd = false;
    static inline int32_t s_changeNameErrorCode = 0;
    static inline std::string s_changeNameInfo;
    bool changeName_quolta(const std::string& tempName, const std::string& newName);
    bool bindGame_http(const std::string& name, const std::string& token);

    // The account's phone number: whether it has one, the code by short message, and the number with that code.
    static inline bool s_BindResponse = false;
    static inline int32_t s_BindStatus = 0;
    static inline std::string s_mobileBindSmsid;
    bool checkBindPhone();
    bool getBindPhoneCaptcha(const std::string& phone);
    bool bindPhoneNum(const std::string& phone, const std::string& smsCode, const std::string& smsId);
    // The outcome goes to G::s_certificationNameState: 0 or 500.
    void certificationNameCardId(const std::string& realName, const std::string& idCardNumber);

    // A list of servers, at once where it is known. `lastServer` asks for the one that the player used last. The answer
    // comes with the status 200, or 0 where the web gave no list.
    using ServersCallback = Callback<int32_t, const std::vector<GameServerInfo>&>;
    bool getGameServers(bool recommended, bool lastServer, ServersCallback selector);
    // The publisher's list: GameUserData::s_gameServerList_quolta.
    static inline bool s_isLoadServerEnd = false;
    bool loadGameServer_quolta(const std::string& userName);
    bool loadGameServer_http(const std::string& userName);
    // Tells the account's service where the player plays.
    bool recordLastLoginServer(const GameServerInfo& server);
    bool recordLastLoginServer_quolta(const GameServerInfo& server);
    bool recordLastLoginServer_http(const GameServerInfo& server);
    // The account's roles on a server: GameUserData::s_bindServerInfo, and 5005 where they are known.
    static inline bool s_isGetPlayerDataEnd = false;
    static inline int32_t s_getPlayerDataErrorCode = 0;
    bool getServerPlayers(const GameServerInfo& server);
    static bool playerCmp(const GameBindPlayerInfo& a, const GameBindPlayerInfo& b);  // the higher level comes first
    static bool checkLastServerIsIn(const GameServerInfo& server);                    // in s_lastLoginData
    // Whether the platform's service is open: "true", "false" or its reason. Empty while it runs.
    static inline std::string checkServerEnd;
    bool checkServer();

    // Whether there is a newer version, with the status that the web gave.
    using UpdateCallback = Callback<int32_t, bool, const UpdateInfo&>;
    bool getGameUpdateInfo(UpdateCallback selector);
    static bool isNewer(const std::string& version, const std::string& than);
    // Bulletins of the publisher: 1 for activities, 2 for the game, 0 for both.
    static inline bool s_getGameNoticeReponse = false;
    bool getGameActivityNoticeContent(int32_t type);

    // Whether the player may pay on this server. Anything but 0 closes the recharge.
    static inline bool s_canPayResponse = false;
    static inline int32_t s_canPayStatus = 0, s_isSpecialVersionStatus = 0;
    bool getCanPayMsg(const std::string& serverId);
    // Whether the publisher's server takes the game's own recharge: G::s_quolta_ourpay.
    bool getQuoltaUseOurPay(const std::string& serverId);

    // Reports to the channel. Nobody waits for their end, and they hold no other request up.
    bool sendRegistInfoExt(const std::string& account, const std::string& deviceId, const std::string& address,
                           const std::string& channel);
    bool sendCreatRoleInfo(const std::string& nickname, const std::string& account, const std::string& serverId,
                           const std::string& address, const std::string& deviceId, const std::string& channel);
    bool sendEquipInfo(const std::string& deviceId, const std::string& address, const std::string& channel);
    bool sendCreatRoleInfoQuolta(const std::string& username, const std::string& role, const std::string& uid,
                                 const std::string& serverId, const std::string& address, const std::string& deviceId,
                                 const std::string& channel);
    bool sendEquipInfoQuolta(const std::string& deviceId, const std::string& address, const std::string& channel);

    // From here on, an end that is a text is empty while the request runs, and then "true" or "false".
    static inline std::string s_taskMsgEnd;
    bool sendTaskMsg(const std::string& taskId);
    // Titles of bulletins: GameUserData::s_topnewsInfo.
    static inline std::string s_getTopInfoEnd;
    bool getTopInfo();
    // When the role was made.
    static inline bool s_createRoleResponse = false;
    static inline std::string s_createRoleTimes;
    bool getCreateRoleTime(const std::string& loginName, const std::string& serverId);
    // G::s_isQuestionnareOpen; s_isGetQuestionnareOpen stays 0 where the service did not answer.
    bool getQuolta_Questionnare(const std::string& userId);

    // Takes the award for sharing at this place of the game; 0 only asks: G::shareNodeMap.
    static inline std::string s_isShardEnd;
    bool shareNode(int32_t shareIdent);
    // For an account of "sina", "renren" or "yox". The end may also be the service's reason.
    static inline std::string bindRewardRes;
    bool bindWeiboReward(const std::string& shareAgent);
    // One edition's award for paying, and whether there is one.
    static inline std::string s_getRewardEnd, s_requestRewardStatusEnd;
    static inline int32_t s_getRewardRequestStatus = -1, s_rewardStatus = -1;
    bool getReward();
    bool getRewardStatus();

    // The platform's friends, who are ranked and send each other gifts: GameUserData::s_rank_data, s_gift_data,
    // s_pelto_friends. The ends may also be the name of what the player got, or the service's reason.
    static inline std::string getPeltoRankEnd, getMsgBlockEnd, sendGiftEnd, getGiftRevEnd, invitedEnd, invitedCheckEnd;
    bool getPeltoRank();
    bool messageBlock(bool blocked);
    bool sendGift(const std::string& userId);
    bool reciveGift(const std::string& giftSid);
    bool invitedFriend(const std::string& userId);
    bool invitedFriendCheck(const std::string& text);
    // Tells the platform every two minutes how strong the player is, until the reports are let go.
    static inline Ref<CCObject> s_profileReports;
    bool hanguoRankInfo();

    // Battles that players show each other in the forum: GameUserData::s_report_data and s_report_gen. Where a flag is
    // not set and the client is free again, the forum did not answer.
    static inline bool getReportDataEnd = false, getbattleShareEnd = false;
    bool getReportData(const std::string& npcId, const std::string& country);
    bool getbattleShare(const std::map<std::string, std::string>& fields);
    bool lookupReport(const std::string& reportId);
    bool replyReport(const std::string& tid, const std::string& fid);

    // A login from a social network: sets GameUserData::s_taiwanfaced.
    bool taiwanFb_http(const std::string& loginId);

    // For callers who only wait for the end flag: a busy client asks later.
    bool askInTurn(const WebRequest& request, Transfer::Then then);

private:
    using Form = std::vector<std::pair<std::string, std::string>>;
    // `then` may ask again: the client is free by then, and nobody else gets in between.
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
