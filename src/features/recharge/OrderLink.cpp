#include "features/recharge/OrderLink.h"

#include <utility>
#include <vector>

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "config/CCDataTools.h"
#include "features/recharge/CCRechargeManage.h"
#include "net/MyThread.h"
#include "state/GlobelValue.h"
#include "web/requests.h"

namespace OrderLink {
using Fields = std::vector<std::pair<const char*, std::string>>;

std::string escaped(const std::string& value) {
    std::string text = compose("%s", value);
    CCDataTools::replaceStr(text, " ", "%20");
    return text;
}

static std::string signedLink(const std::string& userName, const Fields& order) {
    Fields fields{{"agent", G::current_chanel_flag},
                  {"game", "kep"},
                  {"server_id", MyThread::SERVER_ID},
                  {"username", userName},
                  {"login_name", MyThread::username}};
    fields.insert(fields.end(), order.begin(), order.end());
    std::string link = Settings::get("web_pay_address") + "/mobilepay/order?", words;
    for (const auto& [key, value] : fields) {
        link += key + ("=" + escaped(value)) + "&";
        words += value;
    }
    return link + "sign=" + CCGameSysTools::getMD5String(words + Settings::get("card_pay_signing_key"));
}

std::string ofChannel(const std::string& accountId, const std::string& cardType, int monthCardType) {
    const std::string& channel = G::current_chanel_flag;
    const bool hasPassword = channel == "tandro";
    Fields order{{"amount", "100"}, {"paytype", channel}, {"cardtype", cardType}};
    if (hasPassword) order.emplace_back("privatefield", CCGameSysTools::getInfo("getVornPw"));
    const std::string link = signedLink(accountId.empty() ? MyThread::username : accountId, order);
    if (hasPassword && monthCardType == Purchase::OfGold) return link;
    return link + "&month_card_type=" + std::to_string(monthCardType);
}

std::string ofAmount(const std::string& amount, const std::string& payType) {
    return signedLink(MyThread::username, {{"amount", amount}, {"paytype", payType}});
}
}  // namespace OrderLink
