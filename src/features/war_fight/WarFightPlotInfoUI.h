// Shows how long plots, the special actions of the war, still run. Also sells war orders, a currency of the war, and
// opens the list of lords.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightPlotInfoUI : public Dialog {
public:
    WarFightPlotInfoUI();

private:
    void showPlots();
    void addPlot(CCMenuItem* button, int plotId);
    void timerSchedule(float = 0);
    void buyOrders();

    struct Countdown {
        int64_t end;
        CCLabelBMFont* time;
        CCLabel* city;
    };
    CCMenu* m_plotMenu = nullptr;
    std::vector<Countdown> m_countdowns;
};
