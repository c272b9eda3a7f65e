// The player wants to pay. How depends on the channel that the game came through.
#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/GameUserData.h"
#include "app/GlobelValue.h"
#include "app/Settings.h"
#include "engine/Clock.h"
#include "hud/CCGamePublicWidget.h"
#include "hud/openers/Openers.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "ui/Openable.h"
#include "web/UserHttp.h"

namespace Openers {
using Hud = CCGamePublicWidget&;

// Only state 1 shows the overlay's own Recharge pose. With any other value the payment goes
// straight to the channel's SDK.
void menuChargeCallback(Hud hud) {
    if (GlobelValue::s_isUserOurPay_to_OtherSDKState == 1)
        hud.pose(CCGamePublicWidget::Recharge);
    else
        CCGameSysTools::payFromSdk("0", "0");
}

static void openWebPay(const std::string& channel, const std::string& serverId, const std::string& role) {
    const std::string &account = GameUserData::s_vornId, &login = GameUserData::s_loginname;
    // The time is read once, because the same value goes into the signature and into the address.
    // Two readings could differ.
    const std::string time = std::to_string(Clock::now());
    // The signature covers the role name as it is, while the address carries the encoded one.
    const std::string sign = CCGameSysTools::getMD5String(account + login + role + "kep" + serverId + time + channel +
                                                          "android" + Settings::get("web_pay_signing_key"));
    // The platform layer encodes the role name in two steps: it is handed over here and read back
    // with `getEncodeStr` below. So this call must come before that one.
    CCGameSysTools::setInfo("setEncodeStr", role);
    CCGameSysTools::setInfo("setPayInfo", account + "," + login + "," + serverId);
    const std::string encodedRole = CCGameSysTools::getInfo("getEncodeStr");
    CCGameSysTools::toPay(Settings::get("web_pay_address") + "/Mobpay/index/serverid/" + serverId +
                          "/gameid/kep/username/" + account + "/login_name/" + login + "/role_name/" + encodedRole +
                          "/agent/" + channel + "/client/android/time/" + time + "/sign/" + sign);
}

void recharge(Hud) {
    // The order of the tests below decides. "other_sdk" wins over the names of the channels, and
    // those win over "webpay": a "zarvotg" channel in "webpay" mode still gets `openPaySdk`, not
    // the web page.
    const std::string mode = CCGameSysTools::getInfo("getChanelPlatFormPay");
    const std::string& channel = GlobelValue::current_chanel_flag;
    const std::string &serverId = GameUserData::s_serverInfo[GameServerInfo::Id], &login = GameUserData::s_loginname;
    const std::string role = GlobelValue::accinfo.roleName.str();
    debugLog("getChanelPlatFormPay=%s", mode.c_str());
    if (mode == "other_sdk" && channel == "tamselSdk")
        CCGameSysTools::payTamselSdk();
    else if (mode == "other_sdk")
        UserHttp::getVornId(MyThread::username, MyThread::SERVER_ID, [](const std::string& account) {
            // Captures nothing, so the server and the user name are those that `MyThread` holds
            // when the account arrives.
            CCGameSysTools::useOtherPaySDK(account, MyThread::SERVER_ID, MyThread::username);
        });
    else if (channel == "zarvotg" || channel == "KEPdumalzarvo")
        CCGameSysTools::setInfo("openPaySdk", login + "," + serverId + "," + role);
    else if (mode == "webpay")
        openWebPay(channel, serverId, role);
    else
        openFeature("PayChannel");
}
}  // namespace Openers
