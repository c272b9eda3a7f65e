// Whether the player may pay, reports to the channel, and the titles of bulletins.
#include "app/GlobelValue.h"
#include "app/Settings.h"
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "net/messages/city.h"
#include "web/CCGameHttp.h"
#include "web/replies.h"
#include "web/requests.h"

using G = GlobelValue;

bool CCGameHttp::getCanPayMsg(const std::string& serverId) {
    const BuildingInfo* main = G::buildings[0];
    const int64_t online = G::onlineTime ? Clock::now() + G::s_serverTimeDeltaT - G::onlineTime : 0;
    const std::string path =
        compose("/restnew/mobserverinfo/server_id/%s/rolelevel/%s/viplevel/%s/countdateline/%s/dateline/%s", serverId,
                main ? main->level : 0, G::charInfo.vipLevel, G::dayOnlineTime, online);
    if (!ask(httpGet(path), [](const WebReply& reply) {
            const Json::Value answer = content(reply);
            const Json::Value& data = jsonField(answer, "data");
            if (jsonNumber(jsonField(answer, "status"), -1) == 0 && data.isObject()) {
                const auto number = [&](const char* name) { return jsonNumber(jsonField(data, name)); };
                s_canPayStatus = number("is_pay");
                s_isSpecialVersionStatus = number("is_audi");
                G::s_isSDKPaySwitch = number("is_pay2");
                G::s_isUserOurPay_to_OtherSDKState = number("is_bvpay") == 1;
                G::s_isShare = number("is_share") == 1;
            }
            G::s_isSpecialVersion = s_isSpecialVersionStatus != 0;
            s_canPayResponse = true;
        }))
        return false;
    s_canPayResponse = false;
    s_canPayStatus = s_isSpecialVersionStatus = 0;
    return true;
}

bool CCGameHttp::getQuoltaUseOurPay(const std::string& serverId) {
    return ask(httpGet(compose("/mobileapi/getServerInfo/?serverid=%s&gameid=9", serverId)), [](const WebReply& reply) {
        const Json::Value answer = content(reply);
        if (jsonNumber(jsonField(answer, "status")) == 1) G::s_quolta_ourpay = jsonNumber(jsonField(answer, "is_pay"));
    });
}

static void ignore(const WebReply&) {}

// The service's own names for two channels.
static std::string agent(const std::string& channel) {
    return channel == "zarvotg" ? "kepzarvo" : channel == "omsket" ? "kepquesk" : channel;
}
static const std::string& trackingKey() { return Settings::get("role_signing_key"); }

bool CCGameHttp::sendRegistInfoExt(const std::string& account, const std::string& deviceId, const std::string& address,
                                   const std::string& channel) {
    const std::string id = channel == "omsket" ? channel : agent(channel);
    return ask(httpGet(compose("/mobile/register?account=%s&eq_num=%s&ip=%s&ad_id=%s&sign=%s", account, deviceId,
                               address, id, md5(account + deviceId + address + id + trackingKey()))),
               ignore);
}
bool CCGameHttp::sendCreatRoleInfo(const std::string& nickname, const std::string& account, const std::string& serverId,
                                   const std::string& address, const std::string& deviceId,
                                   const std::string& channel) {
    const std::string id = agent(channel);
    return ask(
        httpGet(compose("/mobile/createaccount?account=%s&nickname=%s&serverid=%s&eq_num=%s&ip=%s&ad_id=%s&sign=%s",
                        account, nickname, serverId, deviceId, address, id,
                        md5(account + nickname + serverId + deviceId + address + id + trackingKey()))),
        ignore);
}
bool CCGameHttp::sendEquipInfo(const std::string& deviceId, const std::string& address, const std::string& channel) {
    const std::string id = agent(channel);
    return ask(httpGet(compose("/mobile/equipment?eq_num=%s&ip=%s&ad_id=%s&sign=%s", deviceId, address, id,
                               md5(deviceId + address + id + trackingKey()))),
               ignore);
}

bool CCGameHttp::getTopInfo() {
    s_getTopInfoEnd.clear();
    return askInTurn(postForm("/api/newstop.php", {}), [](const WebReply& reply) {
        GameUserData::s_topnewsInfo.clear();
        const Json::Value answer = content(reply);
        constexpr Json::ArrayIndex most = 3;
        for (Json::ArrayIndex i = 0; answer.isArray() && i < std::min(answer.size(), most); ++i) {
            auto& row = GameUserData::s_topnewsInfo.emplace_back();
            for (const char* name : {"subject", "link", "date"}) row[name] = jsonText(jsonField(answer[i], name));
        }
        s_getTopInfoEnd = reply.isAnswered() ? "true" : "false";
    });
}
