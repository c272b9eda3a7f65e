#include "features/recharge/PayChannel.h"

#include <cstdlib>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "features/recharge/CCRechargeManage.h"
#include "features/recharge/OrderLink.h"
#include "features/recharge/PayMobile.h"
#include "net/MyThread.h"
#include "web/UserHttp.h"

static const Opens<PayChannel> NAMELESS{[] { addToScene(make<PayChannel>(Purchase::OfGold)); }};

PayChannel::PayChannel(int monthCardType) : m_monthCardType(monthCardType) {
    debugLog("getChanelPlatFormPay=%s", CCGameSysTools::getInfo("getChanelPlatFormPay").c_str());
    size_t i = 0;
    for (const Channel& channel : channelsFor(monthCardType)) {
        addChoice(channel.caption, below(i % 2 ? 170 : -170, float(100 + 75 * (i / 2))),
                  [this, channel] { payMobile(channel); });
        ++i;
    }
}

std::vector<PayChannel::Channel> PayChannel::channelsFor(int monthCardType) {
    constexpr size_t mostChannels = 16;
    const auto fields = CCDataTools::mySplit(CCGameSysTools::getInfo("getChanelPlatFormPay"), ',');
    std::vector<Channel> channels;
    for (size_t i = 0; i < std::min(fields.size() / 4, mostChannels); ++i) {
        const Channel channel{fields[4 * i], fields[4 * i + 1], fields[4 * i + 2], fields[4 * i + 3]};
        // Only links name the month card. With the payment form, the player would pay and get gold instead.
        if (monthCardType == Purchase::OfGold || channel.isLink()) channels.push_back(channel);
    }
    return channels;
}

bool PayChannel::isCardThere() const { return CCRechargeManage::monthCardLeft(m_monthCardType) > 0; }

void PayChannel::payMobile(const Channel& channel) {
    const bool isLink = channel.isLink(), isForm = channel.road == "1";
    if (m_chosen || !(isLink || isForm)) return;
    if (isCardThere()) return removeFromParent();
    m_chosen = channel;
    when([this] { return !m_chosen; }, nullptr);
    if (isLink)
        UserHttp::getVornId(MyThread::username, MyThread::SERVER_ID, {this, &PayChannel::openLink});
    else
        UserHttp::payMoneyList(channel.payType, channel.cardType, {this, &PayChannel::openForm});
}

void PayChannel::openLink(const std::string& accountId) {
    if (!isCardThere()) CCGameSysTools::toPay(OrderLink::ofChannel(accountId, m_chosen->cardType, m_monthCardType));
    removeFromParent();
}

void PayChannel::openForm(int32_t code, const std::string& amounts) {
    if (code != UserHttp::Done) {
        m_chosen.reset();
        return toast(game_str("newlogin.linkerror"), Red);
    }
    addToScene(make<PayMobile>(std::atoi(m_chosen->cardType.c_str()), amounts));
    removeFromParent();
}
