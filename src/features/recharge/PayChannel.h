// The player selects one of the payment channels that the platform offers.
#pragma once
#include "features/recharge/PayWindow.h"

class PayChannel : public PayWindow {
public:
    struct Channel {
        std::string caption, cardType, road, payType;
        bool isLink() const { return road == "0"; }
    };

    explicit PayChannel(int monthCardType);
    // The channels that can sell this month card, or gold if the type is `Purchase::OfGold`.
    static std::vector<Channel> channelsFor(int monthCardType);

private:
    // True if the month card has arrived meanwhile, through an earlier order.
    bool isCardThere() const;
    void payMobile(const Channel& channel);
    void openLink(const std::string& accountId);
    void openForm(int32_t code, const std::string& amounts);

    const int m_monthCardType;
    std::optional<Channel> m_chosen;  // set while a web request about this channel is unanswered
};
