// Rewards a general with buns, meat, wine, silver or reward items, so that he can lead more soldiers. While the player
// holds the button of a reward, the general gets this reward again and again.
#pragma once
#include <array>

#include "ui/Widgets.h"

class MyMenuLongPress;

class GeneralAwardPanel : public CCLayer, public Widgets {
public:
    static constexpr uint32_t ms_costBaozi = 1, ms_costMeat = 1, ms_costWine = 1, ms_costSilver = 40000,
                              ms_costReward = 1;
    static constexpr int ms_topArmiesLevel = 200;

    explicit GeneralAwardPanel(Callback<> close);
    void updateGeneralInfo(uint32_t generalId);

private:
    void OnClick(int tag) override;
    void forgetLevel();
    void eatProp(int tag);
    void waitResInfo();
    void waitGeneralInfo();
    void waitRewardGeneral();
    void goOn();
    void updateGeneralAwardInfo(int level, int32_t exp);
    void playAwardUpLevelEffect(uint32_t generalId, bool isThere);

    const Callback<> m_close;
    uint32_t m_generalId = 0;
    static constexpr int Unknown = -1;
    int m_level = Unknown;
    int m_held = 0;  // the button whose reward is given again and again while it is held; 0 for none
    MyMenuLongPress* m_menu;
    CCNode *m_frame, *m_portrait = nullptr, *m_bar;
    CCSprite* m_fill;
    CCLabel *m_nameLabel, *m_expLabel, *m_levelLabel, *m_troopsLabel, *m_nextTroopsLabel;
    std::array<CCLabel*, 4> m_stockLabels{};
};
