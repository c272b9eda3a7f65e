// The player's account, his login, the lists of servers, and other data from web services and outside platforms.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

// A list of texts. A missing text reads as an empty one.
class TextRecord {
public:
    TextRecord() = default;
    TextRecord(std::vector<std::string> all) : fields(std::move(all)) {}
    const std::string& operator[](size_t field) const {
        static const std::string none;
        return field < fields.size() ? fields[field] : none;
    }
    std::vector<std::string> fields;
};

struct GameServerInfo : TextRecord {
    using TextRecord::TextRecord;
    enum Field { Id, Name, Address, Port, Gateway = 6, Version, State = 9, TakesThisClient, Message, Classic = 14 };
    // The values of the field `State`.
    static constexpr const char *Open = "0", *Stopped = "1", *UnderMaintenance = "2";
};
// A role of the account on one server.
struct GameBindPlayerInfo : TextRecord {
    using TextRecord::TextRecord;
    enum Field { ServerId, LoginName, RoleName, Level, Country, Vip };
};

class GameUserData {
public:
    using Rows = std::vector<std::map<std::string, std::string>>;
    using Friends = std::map<std::string, std::map<std::string, std::string>>;

    static inline std::string s_loginname;
    static inline std::string s_gameUserId, s_gameUserPwd;  // nickname and password of an outside platform
    static inline std::string s_vornId, s_vornPw;           // account at the service of the game's maker
    static inline std::string s_quoltaId, s_quoltaPw;       // account at a publisher's service
    enum LoginType { OwnAccount = 1, Messenger, Microblog, AppStore, SecondMessenger };
    static inline int32_t s_loginType = OwnAccount;
    static inline bool s_isLogined = false, s_isVNSdkLogined = false, s_isFacebookLogin = false, s_taiwanfaced = false;
    static inline bool s_accountManager = false;  // the list of servers was opened from the account manager
    static inline std::string s_loginToken, s_sessionId, s_extroinfo1, s_tempAccname, s_lastinfo, s_errorMsg,
        s_userType, s_PlayerType, s_PlayerFrom, s_mobileCode, s_taiwanTemp_state, s_checkInstallMd5, s_activeUrl;

    static inline std::string sdcardPath;
    static inline std::string s_serverId;
    static inline GameServerInfo s_serverInfo;  // the server of the current or the next login
    static inline std::vector<GameServerInfo> s_gameServerList, s_recommondServerList, s_gameServerList_quolta,
        s_lastLoginData;
    // The key is the server's id.
    static inline std::map<std::string, std::vector<GameBindPlayerInfo>> s_bindServerInfo;

    static inline Rows s_topnewsInfo, s_report_data, s_gift_data, s_rank_data;
    static inline std::map<int32_t, std::vector<std::map<std::string, int32_t>>> s_report_gen;

    // Data of an outside platform, like the player's friends there and their gifts.
    static inline Friends s_pelto_friends, s_pelto_app_friends;
    static inline std::string s_pelto_userid, s_firendsJson, s_appFriendsJson, s_appFriendsInfoJson,
        s_hashed_talk_user_id, s_profile_image_url, s_message_blocked, s_notice_url, s_notice_text, s_invite_message,
        s_gift_message;
    static inline int32_t s_invite_count = 0, s_invited_count_today = 0, s_gift_count = 0, s_gift_count_today = 0,
                          s_gift_count_rank = 0, s_rank_count = 0;
};
