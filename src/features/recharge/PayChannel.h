// The player selects one of the payment channels that the platform offers.
#pragma once
#include "features/recharge/PayWindow.h"

class PayChannel : public PayWindow {
public:
    explicit PayChannel(int monthCardType);

private:
    struct Channel {
        std::string caption, cardType, road, payType;
    };

    void payMobile(const Channel& channel);
    void openLink(const std::string& accountId);
    void openForm(int32_t code, const std::string& amounts);

    const int m_monthCardType;
    std::optional<Channel> m_chosen;  // set while a web request about this channel is unanswered
};
