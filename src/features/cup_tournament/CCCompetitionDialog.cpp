/*
 * Shows the current stage of the tournament and follows it as time passes. InitFirst requests the
 * data, and InitUi then works out the stage and rebuilds all children from it. Depending on the
 * stage, the player sees the schedule alone, or can switch between it and either a pair panel or
 * the bracket. tickTime runs once a second and starts the cycle again when the stage ends or the
 * tournament switches between local and cross-server.
 */
#include "features/cup_tournament/CCCompetitionDialog.h"

#include "engine/Notifications.h"
#include "features/cup_tournament/CCCompetitionExpandDialog.h"
#include "features/cup_tournament/CompetitionBracket.h"
#include "features/cup_tournament/CompetitionSchedule.h"
#include "state/CCDataUitls.h"
#include "state/cup_tournament.h"

using namespace Protocol;

static const Opens<CCCompetitionDialog> NAMELESS;

CCCompetitionDialog::CCCompetitionDialog() {
    pThis = this;
    InitFirst(true);
    // Registered once for the dialog's whole life, while InitUi replaces m_pair again and again.
    // So the handler looks at the member when the notice comes, and does nothing if there is no
    // pair panel.
    await(
        {S_2_C_COMPETITION_ROB_ATTACK_SIDE_NOTICE},
        [this] {
            if (m_pair) m_pair->attackSideTaken();
        },
        EachTime);
    schedule(&CCCompetitionDialog::tickTime, 1);
}
CCCompetitionDialog::~CCCompetitionDialog() {
    // A newer dialog may already have put itself into pThis, and its pointer must survive.
    if (pThis == this) pThis = nullptr;
}

void CCCompetitionDialog::InitFirst(bool reset) {
    if (reset) {
        // -1 means that there is no countdown. It keeps tickTime from starting another load each
        // second while the answers are on their way.
        m_stage.refreshTime = -1;
        m_lvlRangeType = Competition::getProperLvlRangeType();
        m_showsSchedule = false;
        m_chosenRound = 0;
    }
    // Remembers for which kind of tournament the data is requested, so that tickTime can notice a
    // switch.
    m_isAcrossServers = Competition::isAcrossServers();
    await({S_2_C_COMPETITION_SERVER_TIME, S_2_C_COMPETITION_SIGNUP_NUM, S_2_C_COMPETITION_CONFIG,
           S_2_C_COMPETITION_BATTLE_RECORD_END},
          &CCCompetitionDialog::InitUi);
    // Loads again without a reset, so the player's level range, view and round are kept.
    whenLost(S_2_C_COMPETITION_CONFIG, [this] { InitFirst(false); });
    Protocol::send(Packet_C2S_CompetitionGetServerTime{});
    Competition::send(Packet_C2S_CompetitionGetConfig{});
    Competition::send(Packet_C2S_CompetitionGetSignupNum{m_lvlRangeType});
    Competition::askForRecords(m_lvlRangeType);
}

void CCCompetitionDialog::InitUi() {
    using Competition::Stage;
    // A reload still pending from bracketIsMissing would needlessly rebuild the new interface.
    unschedule(&CCCompetitionDialog::loadAgain);
    const bool isLocal = !Competition::isAcrossServers();
    m_stage =
        Stage::at(Competition::now(), Competition::status().startTime, G::s_competitionSignupNum.signupNum, isLocal);

    removeAllChildren();
    addMenu();
    addSprite(this, "UI/a/a558.png", {400, 240});
    addSprite(this, "UI/a/a572.png", {400, 455});
    addImgTitle();
    addSpriteFrame(this, isLocal ? "d896_3.png" : "d896_4.png", {225, 455});
    addLabel(this, game_str("dialog.competition.text4"), {950, 465}, {255, 255, 199}, AlignLeft, 12);
    m_timeLabel = addLabel(this, "", {950, 445}, {255, 255, 199}, AlignLeft, 12);
    addTextBtn(m_menu, {Close, "c272", "", {370, 210}});
    m_circleExpandBtn = addTextBtn(m_menu, {Expand, "f49", "", {350, -190}});
    addSpriteFrame(m_circleExpandBtn, "f71.png", {45, 45});

    m_schedule = add(this, make<CompetitionSchedule>(m_stage, m_lvlRangeType));
    // The old panels went with removeAllChildren. Stages before the qualifying rounds create no
    // new ones, so the pointers must be null for the tests here and in showPopupLvlRangeBtns.
    m_fights = m_pair = nullptr;
    // The stages are tested from the latest backwards, as every bracket stage would also pass the
    // second test.
    if (m_stage.number >= Stage::Of32) {
        m_fights = add(this, make<CompetitionBracket>(m_lvlRangeType, m_stage.match == 1, m_chosenRound,
                                                      [this] { bracketIsMissing(); }));
    } else if (m_stage.number >= Stage::Qualifying) {
        m_fights = m_pair = add(
            this, make<CompetitionPairPanel>(CompetitionPairPanel::Setting{m_lvlRangeType, m_stage.match == 1}, m_rob));
        m_pair->load();
    }
    if (m_fights) {
        addSpriteFrame(addTextBtn(m_menu, {Left, "c209", "", {-245, -200}}), "d724.png", {35, 35});
        addSpriteFrame(addTextBtn(m_menu, {Right, "c209", "", {245, -200}}), "d725.png", {35, 35});
        ShowFrame(m_showsSchedule);
        m_fights->whenLost(S_2_C_COMPETITION_FIGHT_PAIR, [this] { InitFirst(false); });
    }
    addLvlRangeBtns();
    // Fills the time label at once instead of after the first second.
    tickTime(0);
}

// The server has sent no bracket. Reloads the data: the first time at once, later after 5 seconds.
void CCCompetitionDialog::bracketIsMissing() {
    // The first call also drops the player's choices, but the delayed reloads keep them. tickTime
    // clears the flag, so a new stage gets its immediate reload again.
    if (!std::exchange(m_lacksBracket, true)) return InitFirst(true);
    scheduleOnce(&CCCompetitionDialog::loadAgain, 5);
}

void CCCompetitionDialog::addImgTitle() {
    if (m_stage.number == Competition::Stage::Over) return;
    if (m_stage.number == Competition::Stage::SignUp) {
        addSpriteFrame(this, "d895.png", {425, 455});
        return;
    }
    const std::vector<int> rounds[] = {{11, 12, 18}, {1, 2, 8, 15}, {6, 4, 15},   {3, 2, 15},
                                       {1, 6, 15},   {8, 15},       {16, 17, 13}, {17, 13}};
    // Two consecutive stage numbers share a row: 1 and 2 use row 0, 3 and 4 use row 1. The eight
    // rows reach up to number 16.
    std::vector<int> codes = rounds[(m_stage.number - 1) / 2];
    const bool isQualifying = m_stage.number <= Competition::Stage::Qualifying;
    // The digits 1 to 9 are their own codes, but 0 has code 10. Round 10 therefore appends 1 and
    // 10.
    if (isQualifying)
        for (char digit : to_str(m_stage.round)) codes.push_back(digit == '0' ? 10 : digit - '0');
    for (int code : {isQualifying ? 14 : 20, 18, m_stage.match, 19}) codes.push_back(code);
    add(this, Competition::JoinSpriteFrame(codes), {425, 470});
}

void CCCompetitionDialog::addLvlRangeBtns() {
    constexpr const char* keys[] = {"dialog.competition.text92", "dialog.competition.text93",
                                    "dialog.competition.text94"};
    addTextBtn(m_menu, {LvlRange, "c291", keys[m_lvlRangeType], {0, 165}, Gold, 16, {0, -5}});
    // The tags run from FirstRange to FirstRange + 2, and OnClick subtracts FirstRange to get the
    // range back. Expand must stay above them.
    for (size_t range = 0; range < 3; ++range)
        m_popupLvlRangeBtns[range] = addTextBtn(
            m_menu, {FirstRange + int(range), "c291", keys[range], {0, 95 - 70 * float(range)}, Gold, 16, {0, -5}});
    showPopupLvlRangeBtns(false);
}
void CCCompetitionDialog::showPopupLvlRangeBtns(bool shown) {
    for (CCMenuItem* button : m_popupLvlRangeBtns) show(button, shown);
    // The pair panel must know when the popup buttons lie over it. The bracket is not told.
    if (m_pair) m_pair->setCovered(shown);
}

// Needs m_fights. That holds because InitUi calls it, and adds the two arrow buttons, only if
// m_fights exists.
void CCCompetitionDialog::ShowFrame(bool schedule) {
    m_showsSchedule = schedule;
    m_schedule->setShown(schedule);
    m_fights->setShown(!schedule);
}

void CCCompetitionDialog::tickTime(float) {
    const bool isOtherEdition = Competition::isAcrossServers() != m_isAcrossServers;
    // A switch between local and cross-server is handled even without a countdown.
    if (m_stage.refreshTime == -1 && !isOtherEdition) return;
    const int left = int(m_stage.refreshTime - Competition::now());
    if (left <= 0 || isOtherEdition) {
        // Cleared before the load, so that a bracket missing in the next stage is again requested
        // at once.
        m_lacksBracket = false;
        InitFirst(true);
        return Notifications::shared().post(Competition::StageEnded);
    }
    m_timeLabel->setString(CCDataUitls::getTimeHourStr(left));
}

void CCCompetitionDialog::OnClick(int tag) {
    switch (tag) {
        case LvlRange: return showPopupLvlRangeBtns(!m_popupLvlRangeBtns[0]->isVisible());
        case Expand: addToScene(make<CCCompetitionExpandDialog>()); break;
        case Close: return menuCloseCallback();
        case Left:
        // There are just two frames, so both arrows do the same.
        case Right: return ShowFrame(!m_showsSchedule);
        // Tag 3, for example, selects range 1. The popup needs no hiding here, since InitUi
        // creates its buttons anew and hidden.
        default: m_lvlRangeType = uint8_t(tag - FirstRange); InitFirst(false);
    }
}
