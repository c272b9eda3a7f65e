// Asks what the player may do on a server, and sends reports to tracking services and to an advertising network.
#include "app/Settings.h"
#include "engine/Clock.h"
#include "net/messages/character.h"
#include "state/battles.h"
#include "state/GlobelValue.h"
#include "state/web.h"
#include "web/replies.h"
#include "web/requests.h"

bool CCGameHttp::getCanPayMsg(const std::string& serverId) {
    const int64_t online = G::onlineTime ? Clock::now() + G::s_serverTimeDeltaT - G::onlineTime : 0;
    const std::string path =
        compose("/restnew/mobserverinfo/server_id/%s/rolelevel/%s/viplevel/%s/countdateline/%s/dateline/%s", serverId,
                G::mainLevel(), G::charInfo.vipLevel, G::dayOnlineTime, online);
    s_canPayResponse = false;
    s_canPayStatus = s_isSpecialVersionStatus = 0;
    return askInTurn(httpGet(path), [](const WebReply& reply) {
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
    });
}

// Two channels have other names in the reports. Only the report of a registration leaves "omsket" as it is.
static std::string agent(const std::string& channel) {
    return channel == "zarvotg" ? "kepzarvo" : channel == "omsket" ? "kepquesk" : channel;
}
static const std::string& trackingKey() { return Settings::get("role_signing_key"); }
static const std::string& publisherTrackingKey() { return Settings::get("publisher_tracking_key"); }

bool CCGameHttp::sendRegistInfoExt(const std::string& account, const std::string& deviceId, const std::string& address,
                                   const std::string& channel) {
    const std::string id = channel == "omsket" ? channel : agent(channel);
    return report(httpGet(compose("/mobile/register?account=%s&eq_num=%s&ip=%s&ad_id=%s&sign=%s", account, deviceId,
                                  address, id, md5(account + deviceId + address + id + trackingKey()))));
}
bool CCGameHttp::sendCreatRoleInfo(const std::string& nickname, const std::string& account, const std::string& serverId,
                                   const std::string& address, const std::string& deviceId,
                                   const std::string& channel) {
    const std::string id = agent(channel);
    return report(
        httpGet(compose("/mobile/createaccount?account=%s&nickname=%s&serverid=%s&eq_num=%s&ip=%s&ad_id=%s&sign=%s",
                        account, nickname, serverId, deviceId, address, id,
                        md5(account + nickname + serverId + deviceId + address + id + trackingKey()))));
}
bool CCGameHttp::sendEquipInfo(const std::string& deviceId, const std::string& address, const std::string& channel) {
    const std::string id = agent(channel);
    return report(httpGet(compose("/mobile/equipment?eq_num=%s&ip=%s&ad_id=%s&sign=%s", deviceId, address, id,
                                  md5(deviceId + address + id + trackingKey()))));
}

bool CCGameHttp::sendCreatRoleInfoQuolta(const std::string& username, const std::string& role, const std::string& uid,
                                         const std::string& serverId, const std::string& address,
                                         const std::string& deviceId, const std::string&) {
    const std::string& id = G::s_quolta_aid;
    return report(
        httpGet(compose("/mobileapi/createrole?username=%s&uid=%s&role=%s&serverid=%s&eq_num=%s&gameid=9&ip=%s"
                        "&ad_id=%s&sign=%s",
                        username, uid, role, serverId, deviceId, address, id,
                        md5(username + role + serverId + deviceId + address + id + publisherTrackingKey()))));
}
bool CCGameHttp::sendEquipInfoQuolta(const std::string& deviceId, const std::string& address, const std::string&) {
    const std::string& id = G::s_quolta_aid;
    return report(httpGet(compose("/mobileapi/equipment?eq_num=%s&ip=%s&gameid=9&apptype=android&ad_id=%s&sign=%s",
                                  deviceId, address, id, md5(deviceId + address + id + publisherTrackingKey()))));
}

bool CCGameHttp::sendTaskMsg(const std::string& taskId) {
    s_taskMsgEnd.clear();
    const std::string advertiser = "17", &device = G::s_imei.empty() ? G::s_androidId : G::s_imei;
    const std::string body = compose(
        "adID=%s&" + std::string(G::s_imei.empty() ? "Android_ID" : "IMEI") + "=%s&taskID=%s&code=%s", advertiser,
        device, taskId, md5(advertiser + "," + device + "," + taskId + "," + Settings::get("advertising_key")));
    const WebRequest request = httpPost(Settings::get("advertising_path"), body,
                                        {.signParam = "null", .address = Settings::get("advertising_address")});
    return askInTurn(request, [](const WebReply& reply) { s_taskMsgEnd = reply.isAnswered() ? "true" : "false"; });
}
