// Requests of the edition that belongs to a social platform, for example about the player's friends and their gifts.
#include <algorithm>

#include "engine/CCNode.h"
#include "net/CCCmdManager.h"
#include "net/messages/character.h"
#include "state/generals.h"
#include "state/GlobelValue.h"
#include "web/replies.h"
#include "web/requests.h"

using User = GameUserData;

static const std::string& serverId() { return User::s_serverInfo[GameServerInfo::Id]; }
static Form profile() {
    return {{"serverid", serverId()},
            {"nickname", G::accinfo.roleName.str()},
            {"level", std::to_string(G::mainLevel())},
            {"exp", "0"},
            {"fighting_power", std::to_string(G::selfRankPowerInfo.power)},
            {"fame", "1"}};
}

// `read` gets the JSON of the answer and returns the text for `end`. If this text is empty, `end` becomes "false".
bool CCGameHttp::askPlatform(const std::string& path, const Form& form, std::string& end,
                             std::function<std::string(const Json::Value&)> read) {
    end.clear();
    return askInTurn(postForm(path, form), [&end, read = std::move(read)](const WebReply& reply) {
        const Json::Value answer = content(reply);
        if (!answer.isNull()) end = read(answer);
        if (end.empty()) end = "false";
    });
}
static bool isSuccess(const Json::Value& answer) { return jsonNumber(jsonField(answer, "result")) == 1000; }

static std::string plainUrl(std::string url) {
    std::erase(url, '\\');
    return url;
}

static User::Friends friends(const Json::Value& rows) {
    User::Friends all;
    if (rows.isArray())
        for (const Json::Value& row : rows) {
            auto one = texts(row, {"user_id", "profile_image_url", "nickname"});
            one["profile_image_url"] = plainUrl(one["profile_image_url"]);
            all[one["user_id"]] = one;
        }
    return all;
}

static User::Rows rows(const Json::Value& list, const std::vector<const char*>& names) {
    User::Rows all;
    if (list.isArray())
        for (const Json::Value& row : list) all.push_back(texts(row, names));
    return all;
}

static void readRanks(const Json::Value& answer) {
    const auto number = [&](const char* name) { return jsonNumber(jsonField(answer, name)); };
    User::s_rank_count = number("rank_count");
    User::s_invited_count_today = number("invite_count_today");
    User::s_gift_count_rank = number("gift_count");
    User::s_gift_count_today = number("gift_count_today");
    User::s_notice_text = jsonText(jsonField(answer, "notice_text"));
    User::s_notice_url = plainUrl(jsonText(jsonField(answer, "notice_url")));
    User::s_rank_data =
        rows(jsonField(answer, "rank_data"), {"rank", "loginname", "serverid", "serverno", "name", "pelto_nick",
                                              "nickname", "fighting_power", "message_blocked", "estimated_time"});
    User::s_gift_data = rows(jsonField(answer, "giftdata"), {"user_id", "pelto_nick", "gift_sid", "gift_title"});
    const Json::Value known = answer.isNull() ? answer : readJson(User::s_firendsJson);
    User::s_pelto_friends = friends(jsonField(known, "friends_info"));
    User::s_pelto_app_friends = friends(jsonField(known, "app_friends_info"));
}

bool CCGameHttp::getPeltoRank() {
    Protocol::send(Protocol::Packet_C2S_LoadRankPowerSelfInfo());
    getPeltoRankEnd.clear();
    return askInTurn(postForm("/player_info", profile()), [this](const WebReply& reply) {
        readRanks({});
        if (!isSuccess(content(reply))) {
            getPeltoRankEnd = "false";
            return;
        }
        ask(postForm("/ranking", {}), [](const WebReply& ranking) {
            const Json::Value answer = content(ranking);
            readRanks(answer);
            getPeltoRankEnd = answer.isNull() ? "false" : "true";
        });
    });
}

static void markRanked(const std::string& loginName, const char* blocked) {
    const auto his = std::ranges::find_if(User::s_rank_data, [&](auto& row) { return row["loginname"] == loginName; });
    if (his != User::s_rank_data.end()) (*his)["message_blocked"] = blocked;
}

bool CCGameHttp::messageBlock(bool blocked) {
    const Form form = {{"message_blocked", blocked ? "true" : "false"}};
    return askPlatform("/message_block", form, getMsgBlockEnd, [](const Json::Value& answer) {
        const Json::Value& state = jsonField(answer, "message_blocked");
        markRanked(User::s_pelto_userid, state == false || state == "false" ? "2" : "1");
        return "true";
    });
}

bool CCGameHttp::sendGift(const std::string& userId) {
    const Form form = {{"user_id", userId}, {"serverid", serverId()}};
    return askPlatform("/send_gift", form, sendGiftEnd, [userId](const Json::Value& answer) {
        if (!isSuccess(answer)) return "";
        markRanked(userId, "4");
        return "true";
    });
}

bool CCGameHttp::reciveGift(const std::string& giftSid) {
    const Form form = {{"gift_sid", giftSid}, {"serverid", serverId()}};
    return askPlatform("/receive_gift", form, getGiftRevEnd, [giftSid](const Json::Value& answer) -> std::string {
        if (!isSuccess(answer)) return "";
        std::erase_if(User::s_gift_data, [&](auto& gift) { return gift["gift_sid"] == giftSid; });
        const Json::Value& result = jsonField(answer, "resultdata");
        User::s_gift_count_today = jsonNumber(jsonField(result, "gift_count"));
        return jsonText(jsonField(result, "item_name"));
    });
}

bool CCGameHttp::invitedFriend(const std::string& userId) {
    const Form form = {{"user_id", userId}, {"serverid", serverId()}};
    return askPlatform("/invite_friend", form, invitedEnd, [userId](const Json::Value& answer) {
        if (!isSuccess(answer)) return jsonText(jsonField(answer, "error"));
        const Json::Value& result = jsonField(answer, "resultdata");
        User::s_invite_count = jsonNumber(jsonField(result, "invite_count"));
        ++User::s_invited_count_today;
        const auto his = User::s_pelto_friends.find(userId);
        if (his != User::s_pelto_friends.end()) his->second["hasinvited"] = "true";
        return jsonText(jsonField(result, "item_name"));
    });
}

bool CCGameHttp::invitedFriendCheck(const std::string&) {
    return askPlatform("/invite_list", {}, invitedCheckEnd, [](const Json::Value& answer) {
        for (auto& [id, one] : User::s_pelto_friends) one["hasinvited"] = "false";
        if (answer.isArray())
            for (const Json::Value& row : answer) {
                const auto his = User::s_pelto_friends.find(jsonText(jsonField(row, "user_id")));
                if (his != User::s_pelto_friends.end()) his->second["hasinvited"] = "true";
            }
        return "true";
    });
}

// Reports the player's fight force to the platform every two minutes. After each report, requests the current value
// from the game server for the next one.
class ProfileReports : public CCNode {
public:
    ProfileReports() {
        Protocol::send(Protocol::Packet_C2S_LoadRankPowerSelfInfo());
        resumeTimers();
        schedule(&ProfileReports::report, 120);
    }

private:
    void report(float) {
        WebRequest request = postForm("/player_info", profile());
        request.headers.insert(request.headers.begin() + 1, getAuthBasic(User::s_loginname, ""));
        CCGameHttp::sharedGameHttp()->askInTurn(request, [](const WebReply&) {});
        Protocol::send(Protocol::Packet_C2S_LoadRankPowerSelfInfo());
    }
};
bool CCGameHttp::hanguoRankInfo() {
    if (!s_profileReports) s_profileReports = make<ProfileReports>();
    return true;
}
