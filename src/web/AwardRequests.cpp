// Requests about rewards for sharing and for paying, and a few others, like those for the questionnaire and the titles
// of bulletins.
#include "app/Settings.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "state/GlobelValue.h"
#include "state/web.h"
#include "web/editions.h"
#include "web/replies.h"
#include "web/requests.h"

using User = GameUserData;

static const Until NAMELESS(AnotherRole, G::shareNodeMap);

// With a status other than 1, G::s_quolta_ourpay keeps its former value.
bool CCGameHttp::getQuoltaUseOurPay(const std::string& serverId) {
    return ask(httpGet(compose("/mobileapi/getServerInfo/?serverid=%s&gameid=9", serverId)), [](const WebReply& reply) {
        const Json::Value answer = content(reply);
        if (jsonNumber(jsonField(answer, "status")) == 1) G::s_quolta_ourpay = jsonNumber(jsonField(answer, "is_pay"));
    });
}

// The results are reset only after ask() has returned true, so a refused call leaves the earlier
// ones alone. This order needs ask() to return before the callback runs: otherwise the last lines
// would wipe the answer.
bool CCGameHttp::getCreateRoleTime(const std::string& loginName, const std::string& serverId) {
    const std::string path = compose("/restnew/getCreateTime?loginname=%s&server_id=%s", loginName, serverId);
    if (!ask(httpGet(path), [](const WebReply& reply) {
            const Json::Value answer = content(reply);
            if (jsonNumber(jsonField(answer, "status"), -1) == 0)
                s_createRoleTimes = jsonText(jsonField(answer, "data"));
            // Set whatever the status is. Only a status of 0 fills s_createRoleTimes.
            s_createRoleResponse = true;
        }))
        return false;
    s_createRoleResponse = false;
    s_createRoleTimes.clear();
    return true;
}

bool CCGameHttp::getQuolta_Questionnare(const std::string& userId) {
    return askInTurn(httpGet(compose("/Kepwjdc/submit/uid/%s", userId)), [](const WebReply& reply) {
        // If no answer came, both values stay as they were.
        if (!reply.isAnswered()) return;
        G::s_isQuestionnareOpen = reply.body == "0";
        G::s_isGetQuestionnareOpen = 1;
    });
}

// Joins the values without separators, so their order matters: login name amy, server 12 and
// `what` 3 give the MD5 of amykep123 followed by the key.
static std::string shareSign(const std::string& what) {
    return md5(User::s_loginname + "kep" + User::s_serverInfo[GameServerInfo::Id] + what +
               Settings::get("phone_signing_key"));
}

bool CCGameHttp::shareNode(int32_t shareIdent) {
    const std::string path = compose(
        "/restnew/shareawardssystem/login_name/%s/gameid/kep/server_id/%s/share_ident/%s/sign/%s", User::s_loginname,
        User::s_serverInfo[GameServerInfo::Id], shareIdent, shareSign(std::to_string(shareIdent)));
    if (!ask(httpGet(path), [](const WebReply& reply) {
            const Json::Value answer = content(reply);
            const bool isKnown = jsonNumber(jsonField(answer, "status"), -1) == 0;
            const Json::Value& nodes = jsonField(answer, "data");
            if (isKnown && nodes.isArray())
                for (const Json::Value& node : nodes)
                    G::shareNodeMap[jsonNumber(jsonField(node, "share_ident"))] = jsonNumber(jsonField(node, "status"));
            // Empty while the request runs, then true or false by the status alone: a status of 0
            // counts even if data holds no list.
            s_isShardEnd = isKnown ? "true" : "false";
            G::isEndLoadShareNodeInfo = true;
        }))
        return false;
    s_isShardEnd.clear();
    // Only a call with 0 sets the nodes 1 to 20 back to 0, and the answer then overwrites those
    // that it lists. A call with another number resets none.
    for (int32_t ident = 1; shareIdent == 0 && ident <= 20; ++ident) G::shareNodeMap[ident] = 0;
    return true;
}

bool CCGameHttp::bindWeiboReward(const std::string& shareAgent) {
    bindRewardRes.clear();
    const std::string path =
        compose("/restnew/shareawards/login_name/%s/gameid/kep/server_id/%s/share_agent/%s/sign/%s", User::s_loginname,
                User::s_serverInfo[GameServerInfo::Id], shareAgent, shareSign(shareAgent));
    return askInTurn(httpGet(path), [](const WebReply& reply) {
        const Json::Value answer = content(reply);
        const bool isAwarded = jsonNumber(jsonField(answer, "status"), -1) == 0;
        // With status 0 this is true. Otherwise it is the text in info, or false if there is none,
        // so an empty string means that no answer has been handled yet.
        bindRewardRes = isAwarded ? "true" : jsonText(jsonField(answer, "info"));
        if (bindRewardRes.empty()) bindRewardRes = "false";
    });
}

bool CCGameHttp::getTopInfo() {
    s_getTopInfoEnd.clear();
    return askInTurn(postForm("/api/newstop.php", {}), [](const WebReply& reply) {
        User::s_topnewsInfo.clear();
        const Json::Value answer = content(reply);
        constexpr Json::ArrayIndex most = 3;
        // isArray() is checked before size(), since an object also has a size but can't be read by
        // position. Five entries give three, one gives one.
        for (Json::ArrayIndex i = 0; answer.isArray() && i < std::min(answer.size(), most); ++i)
            User::s_topnewsInfo.push_back(texts(answer[i], {"subject", "link", "date"}));
        s_getTopInfoEnd = reply.isAnswered() ? "true" : "false";
    });
}

// `type` is "1" to ask for the state of the reward for payments, and "2" to claim it.
bool CCGameHttp::askForReward(const std::string& type, std::string& end, int32_t& status) {
    end.clear();
    MyThread::SERVER_ID = Settings::get("japanese_server_id");
    const std::string& name = User::s_loginname;
    const std::string role = G::accinfo.roleName.str();
    const std::string query =
        compose("?login_name=%s&gameid=kep&server_id=%s&role_name=%s&sign=%s&type=%s", name, MyThread::SERVER_ID, role,
                md5(type + name + "kep" + MyThread::SERVER_ID + role + Settings::get("japanese_reward_key")), type);
    // The callback writes through these references later, so they must outlive the request. Both
    // callers pass fields of the class, not locals.
    return askInTurn(httpGetJp(query), [&end, &status](const WebReply& reply) {
        // The old status is the fallback, so an answer without one changes nothing, while `end`
        // becomes true even then.
        status = jsonNumber(jsonField(content(reply), "status"), status);
        end = "true";
    });
}
bool CCGameHttp::getReward() { return askForReward("2", s_getRewardEnd, s_getRewardRequestStatus); }
bool CCGameHttp::getRewardStatus() { return askForReward("1", s_requestRewardStatusEnd, s_rewardStatus); }
