#include "features/recharge/CCRechargeManage.h"

#include <memory>
#include <optional>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "app/Settings.h"
#include "engine/Clock.h"
#include "features/recharge/OrderLink.h"
#include "features/recharge/PayChannel.h"
#include "net/messages/character.h"
#include "net/MyThread.h"
#include "net/Until.h"
#include "state/CCDataUitls.h"
#include "state/Identity.h"
#include "state/recharge.h"
#include "state/web.h"
#include "ui/CCOKDialog.h"
#include "ui/DoubleTap.h"
#include "ui/Replies.h"
#include "web/UserHttp.h"

static void openWebPay(const std::string& serverId, const std::string& role, int monthCardType) {
    using OrderLink::escaped;
    const std::string &account = Identity::payer(), &login = GameUserData::s_loginname;
    const std::string& channel = G::current_chanel_flag;
    const std::string time = to_str(Clock::ofDevice());
    const std::string sign = CCGameSysTools::getMD5String(account + login + role + "kep" + serverId + time + channel +
                                                          "android" + Settings::get("web_pay_signing_key"));
    CCGameSysTools::setInfo("setEncodeStr", role);
    const std::string encodedRole = CCGameSysTools::getInfo("getEncodeStr");
    CCGameSysTools::setInfo("setPayInfo", account + "," + login + "," + serverId);
    CCGameSysTools::toPay(Settings::get("web_pay_address") + "/Mobpay/index/serverid/" + escaped(serverId) +
                          "/gameid/kep/username/" + escaped(account) + "/login_name/" + escaped(login) + "/role_name/" +
                          encodedRole + "/agent/" + escaped(channel) + "/client/android/time/" + time + "/sign/" +
                          sign +
                          (monthCardType == Purchase::OfGold ? "" : "/month_card_type/" + to_str(monthCardType)));
}

// Opens the service of another company. A guest has no account, so he pays under his login name.
static void payAsAccount(const std::string& account) {
    const std::string& loginName = MyThread::username;
    CCGameSysTools::useOtherPaySDK(account.empty() ? loginName : account, MyThread::SERVER_ID, loginName);
}
// Requests the account first. Does nothing if the scene has changed meanwhile, and starts only the last of several
// orders. Otherwise an order that the player has given up could still start, and he would pay twice.
static void askForAccount() {
    const auto account = std::make_shared<std::optional<std::string>>();
    UserHttp::getVornId(MyThread::username, MyThread::SERVER_ID,
                        [account](const std::string& found) { *account = found; });
    Replies::await(
        CCDirector::shared().getRunningScene(), [account] { return account->has_value(); },
        [account] { payAsAccount(**account); }, WithIndicator);
}
static void takePayRoad(const Purchase& purchase) {
    const std::string mode = CCGameSysTools::getInfo("getChanelPlatFormPay");
    const std::string& channel = G::current_chanel_flag;
    const std::string& serverId = GameUserData::s_serverInfo[GameServerInfo::Id];
    const std::string role = G::accinfo.roleName.str();
    const bool isOfGold = purchase.monthCardType == Purchase::OfGold;
    debugLog("getChanelPlatFormPay=%s", mode.c_str());
    if (mode == "other_sdk") {
        // These services don't learn which month card the player wants. He would pay and get gold instead.
        if (!isOfGold) return refuse("pay.text20");
        if (channel == "tamselSdk")
            CCGameSysTools::payTamselSdk();
        else if (purchase.asksWebForAccount)
            askForAccount();
        else
            payAsAccount(CCGameSysTools::getInfo("getVornId"));
    } else if (channel == "zarvotg" || channel == "KEPdumalzarvo") {
        std::string order = GameUserData::s_loginname + "," + serverId + "," + role;
        if (!isOfGold) order += "," + to_str(purchase.price) + "," + to_str(purchase.monthCardType);
        CCGameSysTools::setInfo("openPaySdk", order);
    } else if (mode == "webpay") {
        openWebPay(serverId, role, purchase.monthCardType);
    } else {
        if (!isOfGold && PayChannel::channelsFor(purchase.monthCardType).empty()) return refuse("pay.text20");
        addToScene(make<PayChannel>(purchase.monthCardType));
    }
}

// Ignores another tap on the same offer for a second. Otherwise it would order again, because the channel's payment
// page takes a moment to open.
static DoubleTap s_orders{1};
static const Until NAMELESS(AnotherRole, s_orders);

int64_t CCRechargeManage::monthCardLeft(int type) {
    const auto& info = G::s_monthCardInfo;
    return (type == 1 ? info.endTime1 : type == 2 ? info.endTime2 : 0) - CCDataUitls::serverTime();
}

void CCRechargeManage::recharge(const Purchase& purchase, const Callback<CCObject*>& agreed) {
    // The month card may have arrived while a box asked the player whether to buy it.
    const auto isThere = [type = purchase.monthCardType] { return monthCardLeft(type) > 0; };
    if (isThere()) return;
    if (G::s_isUserOurPay_to_OtherSDKState != 1) {
        if (s_orders.noteHastyTap(purchase.monthCardType)) return;
        const int payType = purchase.monthCardType == Purchase::OfGold ? 0 : purchase.monthCardType;
        CCGameSysTools::payFromSdk(to_str(payType), to_str(purchase.price));
        // The call may take seconds. The game handles the taps of this time only now, and must ignore them, too.
        return s_orders.mark(purchase.monthCardType);
    }
    const CCOKDialog::Agreed goOn([purchase, agreed, isThere] {
        if (isThere()) return;
        agreed(nullptr);
        takePayRoad(purchase);
    });
    addToScene(make<CCOKDialog>(goOn, false)->prePayNotice(), 55);
}
