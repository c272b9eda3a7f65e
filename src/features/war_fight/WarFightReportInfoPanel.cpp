/*
 * Turns the battle reports received so far into rows of a scroll list, one row per frame, which
 * spreads the work of a long list. Each packet of reports restarts the list from the beginning. A
 * tap on a link inside a row is parsed here and, if it names a replay, plays that battle.
 */
#include "features/war_fight/WarFightReportInfoPanel.h"

#include "config/numberedKey.h"
#include "engine/liesOn.h"
#include "features/war_fight/WarFightPage.h"
#include "scenes/battle/ReportLink.h"
#include "state/PlayerQueries.h"
#include "state/war_fight.h"
#include "ui/ChatSprite.h"
#include "ui/FetchedPictures.h"
#include "ui/NumberTexts.h"

using namespace Protocol;
using namespace WarFight;

WarFightReportInfoPanel::WarFightReportInfoPanel(CCPoint corner)
    : m_back(addSized(this, "UI/a/a547_5.png", {640, 349}, corner, BottomLeft)) {
    setTouchEnabled(true);
    G::s_isHasBattle = false;
    showReports();
    await({S_2_C_WORLD_CITY_BATTLE_REPORT}, &WarFightReportInfoPanel::showReports, EachTime);
    await({S_2_C_WORLD_CITY_BATTLE_REPORT_LIST}, &WarFightReportInfoPanel::showReports, EachTime);
}
bool WarFightReportInfoPanel::ccTouchBegan(CCTouch* touch) { return liesOn(m_back, touch->getLocation()); }
void WarFightReportInfoPanel::showReports() {
    // The copy must be made before the list, whose height is counted from it: 3 reports give 177.
    m_waiting = G::s_worldCityBattleReports;
    m_rows = 0;
    discard(m_list);
    m_list =
        ScrollList::addTo(this, {m_back->getPosition() + CCPoint{0, 9}, {640, 330}}, [this](ScrollList&, CCNode* top) {
            m_top = top;
            return CCSize{640, 59 * float(m_waiting.size())};
        });
    schedule(&WarFightReportInfoPanel::loadMsg);
    when([this] { return m_waiting.empty(); }, [this] { unschedule(&WarFightReportInfoPanel::loadMsg); });
}
// Takes the reports from the back, so the last one received stands at the top. The first row lies
// at -32, the second at -91.
void WarFightReportInfoPanel::loadMsg(float) {
    if (m_waiting.empty()) return;
    const WorldCityBattleReport report = m_waiting.back();
    m_waiting.pop_back();
    CCSprite* row = add(m_top, makeStripe(m_waiting.size(), false), {320, -32 - 59 * float(m_rows++)});
    // Divides seconds without a time zone: 93784 gives hour 26 % 24 = 2, minute 3 and second 4.
    const int64_t time = report.reportTime;
    const std::string date = to_str(report.gameYear) +
                             game_str(numberedKey("playerinfo.year.season%d", report.gameSeason)) + " " +
                             twoDigits(time / 3600 % 24) + ":" + twoDigits(time / 60 % 60) + ":" + twoDigits(time % 60);
    // The date replaces the placeholder only after parsing, so it keeps the colour of that first
    // run.
    std::vector<ChatCont> runs = CCDataTools::getChatXmlData("<font color='#FF9933'>{0}</font>" + report.reportText);
    if (!runs.empty()) runs[0].text = date;
    add(row, CCDataTools::getChatSprite(runs, 18, {this, &WarFightReportInfoPanel::onHrefClick}, 630, 3), {8, 29.5f})
        ->setAnchorPoint(LeftMiddle);
}
// Accepts links such as "a:21, 57, 3", where 57 identifies the report and 3 the server. Other
// kinds and incomplete links do nothing.
void WarFightReportInfoPanel::onHrefClick(const std::string& link) {
    constexpr int replayKind = 21;
    const auto trimmed = [](const std::string& text) { return text.substr(text.starts_with(' ')); };
    const std::vector<std::string> parts = CCDataTools::mySplit(link, ':');
    if (parts.size() < 2) return;
    const std::vector<std::string> items = CCDataTools::mySplit(trimmed(parts[1]), ',');
    if (items.size() < 3 || std::atoi(items[0].c_str()) != replayKind) return;
    ReportLink report(trimmed(items[1]));
    if (!report.isValid) return;
    report.host = hostOfServer(trimmed(items[2]));
    report.play(ReportKind::Battle);
}
