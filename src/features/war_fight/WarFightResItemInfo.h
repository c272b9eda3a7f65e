// Shows a point on the resource map of a city, and what the player can do there.
#pragma once
#include "features/war_fight/WarFightPage.h"

class WarFightResItemInfo : public Dialog {
public:
    static void open(uint32_t cityId, uint32_t pointId);
    static void closeItemInfoDialog();
    WarFightResItemInfo(uint32_t cityId, uint32_t pointId);

private:
    const Protocol::WorldCityResInfo* holding() const;
    bool canOccupy() const;
    std::array<std::string, 6> values() const;
    void showValues();
    void pointArrived();
    void OnClick(int tag) override;
    void occupy(bool withGold);
    void giveUpBase();
    void leaveMsg(std::string text);

    static inline Weak<WarFightResItemInfo> s_openResItemInfo;
    const uint32_t m_cityId, m_pointId;
    std::array<CCLabel*, 6> m_values;  // the last label shows what the resource point's holder wrote
};
