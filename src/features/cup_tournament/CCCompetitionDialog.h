// The main dialog of the cup tournament.
#pragma once
#include "features/cup_tournament/CompetitionPairPanel.h"

class CCCompetitionDialog : public CompetitionLayer {
public:
    CCCompetitionDialog();
    ~CCCompetitionDialog() override;
    static CCCompetitionDialog* Self() { return pThis; }

    const Competition::Stage& stage() const { return m_stage; }
    void showCircleExpandBtn(bool shown) { show(m_circleExpandBtn, shown); }

private:
    enum { LvlRange = 1, FirstRange, Expand = 6, Close, Left, Right };

    // Loads the tournament's data. If `reset` is set, also drops the level range, the view and the round that the
    // player has chosen.
    void InitFirst(bool reset);
    void bracketIsMissing();
    void loadAgain(float) { InitFirst(false); }
    void InitUi();
    void addImgTitle();
    void addLvlRangeBtns();
    void showPopupLvlRangeBtns(bool shown);
    void ShowFrame(bool schedule);
    void tickTime(float);
    void OnClick(int tag) override;

    static inline CCCompetitionDialog* pThis = nullptr;
    Competition::Stage m_stage;
    uint8_t m_lvlRangeType = 0;
    bool m_showsSchedule = false, m_isAcrossServers = false;
    bool m_lacksBracket = false;  // true once the server had no bracket in this stage
    int m_chosenRound = 0;
    CompetitionPairPanel::Rob m_rob;
    CompetitionFrame *m_schedule = nullptr, *m_fights = nullptr;  // `m_fights` exists from the qualifying rounds on
    // The same as `m_fights`, but null once there is a bracket.
    CompetitionPairPanel* m_pair = nullptr;
    CCMenuItem* m_circleExpandBtn = nullptr;
    std::array<CCMenuItem*, 3> m_popupLvlRangeBtns{};
    CCLabel* m_timeLabel = nullptr;
};
