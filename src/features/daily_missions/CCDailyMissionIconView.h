// The icons in the hub of the daily activities, with their locks and countdowns.
#pragma once
#include "ui/CCDialogViewUiExt.h"

class CCDailyMissionIcon;
class CCLabelBMFont;

class CCDailyMissionIconView : public CCDialogViewUiExt {
public:
    // These values serve as button tags. CityBattle is 112 and 113 is left out, so the values from
    // AncientCity to League run from 114 to 118.
    enum Activity {
        ChallengeCup = 111,
        CityBattle,
        AncientCity = 114,
        AncientBattle,
        SuperCampaign,
        WorldBoss,
        League
    };

    explicit CCDailyMissionIconView(CCDailyMissionIcon* hub) : m_dailyMissionIcon(hub) {}
    CCSize OnInit() override;
    void OnClick(int tag) override;

private:
    void showTimes(float);
    void refuse(int activity, int level);
    void enterWorldBoss();
    void enterLeague();

    CCDailyMissionIcon* const m_dailyMissionIcon;
    CCLabelBMFont *m_cityBattleTimeLabel = nullptr, *m_ancientBattleTimeLabel = nullptr;
    // The tag tapped last, or 0 before the first tap. OnClick compares it with the new tag to
    // decide whether to drop a pending wait.
    int m_choice = 0;
};
