// The player chooses how his city looks on the area map. During an event, he can also buy shapes that expire.
#pragma once
#include <map>

#include "ui/Dialog.h"

class CCCityShapeChange : public Dialog {
public:
    CCCityShapeChange();
    void updateInfo(int ident);

private:
    struct CCCityShapeInfo {
        bool isOwned = false;
        int32_t price = 0;
        int64_t expiry = 0;
        std::string rewards;  // names and amounts of the rewards, each followed by ";"
    };

    void readPrices();
    void listOwned();
    int64_t timeLeft();
    void showTime();
    void updateTimer(float);
    void OnClick(int tag) override;
    void wear(int ident);
    void offerToBuy();
    void bought();

    std::map<int, CCCityShapeInfo> m_shapes;
    int m_worn = 0, m_shown = 0;
    CCLabel *m_status, *m_description, *m_timeHeading, *m_time, *m_cost;
    CCMenuItem *m_putOn, *m_takeOff, *m_buy;
};
