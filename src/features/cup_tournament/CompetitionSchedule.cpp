/*
 * Draws one plate for each day of the tournament, highlights the current one, and lets the player
 * sign up. The constructor lays out four days for a local tournament or seven across servers, then
 * showSignup adjusts the texts and the button to the global signup state. A tap goes through
 * OnClick, which sends the request, to signedUp, which handles the reply and calls showSignup
 * again.
 */
#include "features/cup_tournament/CompetitionSchedule.h"

#include "config/numberedKey.h"
#include "state/cup_tournament.h"

using namespace Protocol;

static constexpr ccColor3B ScheduleInk{231, 231, 207};

// `stage` indexes the tables directly, so it must be from 0 to 17. Stage 7, for example, is column
// 2 locally and column 3 across servers. The final -1 equals no column, so no plate is highlighted
// then.
static int columnOfStage(int stage, bool isLocal) {
    constexpr int local[] = {0, 0, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3, -1};
    constexpr int across[] = {0, 0, 1, 2, 2, 2, 2, 3, 3, 3, 3, 4, 4, 5, 5, 6, 6, -1};
    return (isLocal ? local : across)[stage];
}
// Levels 81 to 150 get text95 and 151 to 180 get text96. Levels outside 81 to 180 get a different
// sentence.
static std::string competitionLevelRule(int level) {
    if (level < 81 || level > 180)
        return game_str("dialog.competition.text90", level, game_str("dialog.competition.text97"));
    return game_str("dialog.competition.text31", level,
                    game_str(level <= 150 ? "dialog.competition.text95" : "dialog.competition.text96"));
}

CompetitionSchedule::CompetitionSchedule(const Competition::Stage& stage, uint8_t lvlRangeType)
    : m_stage(stage.number), m_lvlRangeType(lvlRangeType) {
    addLabel(this, game_str("dialog.competition.text5"), {400, 360}, Sand);
    m_signupNumLabel = addLabel(this, "", {400, 342}, Sand);
    for (int column = 0; column < (m_isLocal ? 4 : 7); ++column)
        addDay(column, stage.days[size_t(column)], column == columnOfStage(m_stage, m_isLocal));
    m_lvlRuleLabel = addLabel(this, competitionLevelRule(G::mainLevel()), {400, 70}, ScheduleInk);
    m_signupBtn = addTextBtn(m_menu, {5, "c48", "dialog.competition.text32", {0, -210}, Sand});
    // This must come last, because it changes the labels and the button made above.
    showSignup();
}

void CompetitionSchedule::addDay(int column, const tm& day, bool isToday) {
    // What the schedule shows for one day. 19 stands for the text "dialog.competition.text19", and 0 for no text.
    struct Programme {
        int first;
        const char* hours = "";
        int later = 0, last = 0;
    };
    static constexpr Programme local[] = {
        {32}, {19, "18:00 19:00", 20, 21}, {22, "18:00 19:00", 23, 24}, {25, "20:00", 26}};
    static constexpr Programme across[] = {{32}, {19}, {20, "(18:00)", 21}, {22, "(18:00)", 23}, {24}, {25}, {26}};
    const Programme& programme = m_isLocal ? local[column] : across[column];
    const auto text = [](int number) { return game_str(numberedKey("dialog.competition.text%d", number)); };
    const std::string date = to_str(day.tm_mon + 1) + "-" + to_str(day.tm_mday);

    // Four plates fill a row, so column 5 lands at x = 167 + 155 = 322 and y = 270 - 125 = 145.
    CCSprite* plate =
        addSprite(this, "UI/a/a559_1.png", {float(167 + 155 * (column % 4)), float(270 - 125 * (column / 4))});
    if (isToday) addSprite(plate, "UI/a/a559_2.png", middle(plate));
    // tm_wday is 0 on Sunday, so the weekdays take text10 to text16.
    addLabel(plate, text(10 + day.tm_wday), {67, 95}, Sand, 14);
    addLabel(plate, date + "(" + to_str(day.tm_hour) + ":" + (column ? "00" : to_str(day.tm_min)) + ")", {365, 70},
             ScheduleInk, AlignLeft, 14);
    addLabel(plate, text(programme.first), {365, 53}, Yellow, AlignLeft, 14);
    if (!programme.later) return;
    addLabel(plate, (m_isLocal ? "" : date) + programme.hours, {365, 36}, ScheduleInk, AlignLeft, 14);
    addLabel(plate, text(programme.later), {365, 19}, Green, AlignLeft, 14);
    if (programme.last) addLabel(plate, text(programme.last), {425, 19}, Green, AlignLeft, 14);
}

void CompetitionSchedule::showSignup() {
    m_signupNumLabel->setString(game_str("dialog.competition.text30", G::s_competitionSignupNum.signupNum));
    if (m_stage == Competition::Stage::Over) return;
    const bool isSignedUp = Competition::status().signedUp;
    // Across servers, a player who hasn't signed up sees his level range and no button. The range
    // type is used as an index here, so it must be 0, 1 or 2.
    if (!isSignedUp && !m_isLocal) {
        constexpr const char* levels[] = {"81-150", "151-180", "181-210"};
        m_lvlRuleLabel->setString(game_str("dialog.competition.text88", levels[Competition::getProperLvlRangeType()]));
        show(m_signupBtn, false);
    } else if (isSignedUp || m_stage != Competition::Stage::SignUp) {
        getTextBtnLabel(m_signupBtn)
            ->setString(game_str(isSignedUp ? "dialog.competition.text33" : "dialog.competition.text17"));
        m_signupBtn->setEnabled(false);
    }
}

void CompetitionSchedule::OnClick(int) {
    if (m_lvlRangeType != Competition::getProperLvlRangeType()) return refuse("dialog.competition.error2");
    // Register for the reply before sending, so that it can't arrive unnoticed.
    await({S_2_C_COMPETITION_SIGNUP_RES}, &CompetitionSchedule::signedUp);
    Competition::send(Packet_C2S_CompetitionSignup{});
}
void CompetitionSchedule::signedUp() {
    if (G::s_competitionSignupRes.result != 1) return refuse("dialog.competition.error1");
    toast(game_str("dialog.competition.text18"));
    // Count this player locally, so that showSignup displays the new total without loading it
    // again.
    ++G::s_competitionSignupNum.signupNum;
    showSignup();
}
