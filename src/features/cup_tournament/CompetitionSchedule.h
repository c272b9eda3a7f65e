// Shows the days of the tournament, and the button to sign up.
#pragma once
#include "features/cup_tournament/CompetitionLayers.h"

class CompetitionSchedule : public CompetitionFrame {
public:
    CompetitionSchedule(const Competition::Stage& stage, uint8_t lvlRangeType);

private:
    void addDay(int column, const tm& day, bool isToday);
    void showSignup();
    void OnClick(int) override;
    void signedUp();

    const int m_stage;
    const uint8_t m_lvlRangeType;
    const bool m_isLocal = !Competition::isAcrossServers();
    CCLabel *m_signupNumLabel, *m_lvlRuleLabel;
    CCMenuItemSprite* m_signupBtn;
};
