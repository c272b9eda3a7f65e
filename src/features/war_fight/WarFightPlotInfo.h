// The tab of the plots, which are special actions of the war. WarFightPlotUse.cpp handles the use of a plot.
#pragma once
#include "features/war_fight/WarFightPage.h"
#include "net/Until.h"
#include "ui/ScreenMedia.h"

class WarFightPlotInfoPanel;

class WarFightPlotInfo : public WarFight::Page {
public:
    WarFightPlotInfo();
    static WarFightPlotInfo* sharedWarFightPlotInfo() { return s_sharedPlotInfo.get(); }  // null if the tab isn't open
    void usePlotMultiTimes(int times);

private:
    void addPayment(CCMenu* menu);
    void choosePayment(bool withGold);
    void showUses();
    void showList(int plotId, CCPoint offset);
    void addPlot(const CCXMLData& plot, CCMenuItem* row);
    void choose(CCMenuItem* row);
    void plotTimer(float = 0);
    int chosenPlot() const { return int(m_choice.id()); }

    void use(bool isMultiUse);
    // True if the player can still use a plot today. Otherwise tells him that he has used them all.
    bool checkUseLimit();
    bool checkPlotCanUse(int plotId);
    void onCityChoose(int cityId);
    void checkPlotTimes();
    void usePlot(int64_t fee);
    void checkPurse(int64_t goldCost, int64_t foodCost);
    void confirmTarget();
    void sendUse(uint32_t cityId, int times);
    void sendUse(const Protocol::Packet_C2S_WorldCityUsePlot& use, int times);
    void waitUsePlot(const Protocol::Packet_C2S_WorldCityUsePlot& use, int times);
    void used(const Protocol::Packet_S2C_WorldCityUsePlot& reply);
    void leave();

    static inline Weak<WarFightPlotInfo> s_sharedPlotInfo;
    static inline bool s_withGold = false;
    static inline const Until s_paysWithFood{AnotherRole, s_withGold};
    std::optional<SheetInUse> m_sheet;
    WarFightPlotInfoPanel* m_infoPanel;
    CCLabel *m_freeTimesLabel, *m_vipTimesLabel;
    CCMenuItem *m_foodRadio, *m_goldRadio;
    WarFight::ScrollList* m_list = nullptr;
    WarFight::RowChoice m_choice;
    std::map<uint32_t, CCLabelBMFont*> m_timerLabels;
    int m_usedPlot = 0;  // the plot for which the player has pressed a button
    bool m_isMultiUse = false;
    uint32_t m_targetCityId = 0;
};
