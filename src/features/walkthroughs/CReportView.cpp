/*
 * Draws a row for each downloaded report, with buttons for the replay, the forum thread and the
 * formation. OnInit joins the fields in s_report_data with the generals in s_report_gen into a
 * ClearReport, and createItem builds the row from it. The button handlers work on their own copy
 * of the report, so they don't depend on the global containers, which the dialog may clear.
 */
#include "features/walkthroughs/CReportView.h"

#include "app/CCGameSysTools.h"
#include "app/Settings.h"
#include "config/lookups/entries.h"
#include "engine/CCDirector.h"
#include "features/profile/Portraits.h"
#include "features/walkthroughs/FormationLayer.h"
#include "scenes/battle/CCPersonerBattleScene.h"
#include "scenes/battle/ReportLink.h"
#include "state/chooseReport.h"
#include "state/GameUserData.h"

// Rows are 100 units apart and go downwards: the first is placed at y -60, the second at -160.
// Without reports the height stays 0, and a label takes the place of the rows.
CCSize CReportView::OnInit() {
    float height = 0;
    for (const auto& fields : GameUserData::s_report_data) {
        ClearReport report{fields, {}};
        // A report without an entry for its generals is still listed; its formation then opens
        // with empty slots.
        if (const auto found = GameUserData::s_report_gen.find(report.number("id"));
            found != GameUserData::s_report_gen.end())
            report.generals = found->second;
        createItem(report, {380, -height - 60});
        height += 100;
    }
    if (height == 0) addLabel(m_content, game_str("report.nodata"), {380, -115}, Ink, 25);
    return {0, height};
}

void CReportView::createItem(const ClearReport& report, CCPoint at) {
    CCSprite* row = addSprite(m_content, "UI/a/share_bar.png", at);
    // An unknown portrait is left out, and so is an unknown formation below, but the rest of the
    // row is still drawn.
    if (const CCXMLData head = portraitEntry(report.number("headImgType"), report.number("headImgId")))
        addPicture(row, "Image/" + head.text("icon"), {.size = {44, 44}, .at = CCPoint{36, 44}, .z = 1});
    addLabel(row, report.text("username"), {38, 15}, Ink, 14);
    if (const int formation = report.number("formation"); CCDataTools::getGameFormation(formation))
        addSprite(row, "UI/a/a211_" + to_str(formation) + ".png", {105, 38});
    addRightLabel(row, report.text("serverName"), {195, 52}, Ink);
    addRightLabel(row, report.text("sword"), {195, 29}, Ink);
    addRightLabel(row, report.text("level"), {330, 52}, Ink);
    addRightLabel(row, report.text("score"), {363, 29}, Ink);

    CCMenu* menu = add(row, make<MyMenu>(), {}, 50);
    const auto addButton = [&](const char* key, float x, void (CReportView::*pressed)(const ClearReport&)) {
        // The report must be captured by value, because the caller's object lives only for one
        // pass of its loop. The touch check ignores buttons that are scrolled out of the visible
        // part.
        addTextBtn(menu, {report.number("id"), "c208", key, {x, 40}, Ink, 20}, [this, report, pressed] {
            if (isTouchInView()) (this->*pressed)(report);
        });
    };
    addButton("report.menu.report", 485, &CReportView::replay);
    addButton("report.menu.tucao", 590, &CReportView::openComments);
    addButton("report.menu.xiangqing", 695, &CReportView::showFormation);
}

void CReportView::replay(const ClearReport& report) {
    const std::string address = report.text("reporturl");
    const ReportLink link((address.empty() ? "http://" : address) + "/BattleReport/" + report.text("warid"));
    // The address comes from the forum's data, so nothing is chosen or opened unless it parses as
    // a report link.
    if (!link.isValid) return;
    chooseReport(link.id, link.host);
    auto* viewer = make<CCPersonerBattleScene>();
    viewer->fromSharedList = to_str(report.number("id"));
    CCDirector::shared().pushScene(viewer);
}
void CReportView::openComments(const ClearReport& report) {
    const std::string thread = report.text("tid");
    // Only digits may get into the page address. An id of "123" opens thread 123, while an empty
    // id or "12a" does nothing.
    if (thread.empty() || thread.find_first_not_of("0123456789") != std::string::npos) return;
    CCGameSysTools::toPay(Settings::get("forum_address") + "/thread-" + thread + "-1-1.html");
}
void CReportView::showFormation(const ClearReport& report) {
    // The layer hangs on the parent of this list, so removing the list alone would leave it open.
    // That is why OnUninit discards it through m_formation.
    m_formation = Weak<CCNode>(add(getParent(), make<FormationLayer>(report), {}, 1000));
}
void CReportView::OnUninit() { discard(m_formation); }
