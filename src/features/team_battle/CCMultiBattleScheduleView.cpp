/*
 * Draws one row for each slot of the schedule, and `OnClick` answers a row's button with a replay,
 * the area dialog or a notice. Rows, buttons and `m_slots` are tied together by number: tag 1 is
 * slot 0. The stage, winner and report of a slot decide what its row shows.
 */
#include "features/team_battle/CCMultiBattleScheduleView.h"

#include "features/team_battle/CCMultiBattleAreaDialog.h"
#include "features/team_battle/CCMultiBattleDialog.h"
#include "features/team_battle/TeamBattle.h"
#include "state/CCDataUitls.h"

CCSize CCMultiBattleScheduleView::OnInit() {
    m_menu = add(m_content, make<MyMenu>(), {}, 50);
    m_slots = m_lobby.model().schedule;
    int number = 0;
    for (const ScheduleSlot& slot : m_slots) {
        CCSprite* row = addSprite(m_content, "UI/a/a692.png", {500, -93 * float(number)});
        // `number` is raised only after it has set the row's position, so the first row lies at 0
        // and gets tag 1. Unknown slots have no button but are counted too, which keeps the later
        // tags in step with `m_slots`.
        addNumber(row, ++number);
        if (slot.stage == ScheduleSlot::Unknown)
            addLabel(row, game_str("multibattle.text24"), middle(row), {102, 204, 255});
        else
            addMatch(row, slot, number);
    }
    return {0, 97 * float(number) - 15};
}

void CCMultiBattleScheduleView::addNumber(CCSprite* row, int number) {
    const float y = middle(row).y;
    addSpriteFrame(row, "d898_8.png", {35, y});
    if (number < 10) {
        addSpriteFrame(row, "d873_0" + to_str(number) + ".png", {55, y});
    } else {
        addSpriteFrame(row, "d873_01.png", {48, y});
        addSpriteFrame(row, "d873_10.png", {60, y});
    }
    addSpriteFrame(row, "d898_4.png", {80, y});
}

void CCMultiBattleScheduleView::addMatch(CCSprite* row, const ScheduleSlot& slot, int tag) {
    const float y = middle(row).y;
    const auto addTeam = [&](const std::string& leader, CCPoint at, float width) {
        addMultiLineLabel(row, leader + game_str("multibattle.text14"), {width, 0}, at, Green, AlignCentre, 14);
    };
    const auto addResult = [&](bool isWin, float x) {
        addLabel(row, game_str(isWin ? "multibattle.text41" : "multibattle.text42"), {x, y - 18}, isWin ? Green : Red,
                 14);
    };
    const auto& own = m_lobby.model().signedInfo;
    const std::string leader = own ? own->leaderName.str() : "";
    addSpriteFrame(row, "d942.png", {205, y});
    // Without a winner the row shows the time at which the match begins. Otherwise the own team's
    // result stands on the left and the opposite result on the right.
    if (slot.winner == 0) {
        addLabel(row, slot.beginTime, {210, y + 35}, Yellow);
    } else {
        addResult(slot.isWin, 140);
        addResult(!slot.isWin, 330);
    }
    if (slot.stage == ScheduleSlot::Planned) {
        addTeam(leader, {140, 48}, 90);
        addTeam(slot.opponent, {300, 48}, 110);
        addTextBtn(m_menu,
                   {tag, "c48", "multibattle.text23", row->getPosition() + CCPoint{167, 0}, {250, 157, 47}, 16});
        return;
    }
    addTeam(leader, {140, 55}, 95);
    // With a report, the opponent is named and the button starts the replay. Without one, the
    // button has another text and `OnClick` does nothing.
    if (slot.reportId != 0) addTeam(slot.opponent, {330, 55}, 165);
    addLabelBtn(m_menu, tag, game_str(slot.reportId != 0 ? "multibattle.text22" : "multibattle.text36"),
                row->getPosition() + CCPoint{200, 0}, Green);
}

void CCMultiBattleScheduleView::OnClick(int tag) {
    const ScheduleSlot& slot = m_slots[size_t(tag - 1)];
    if (slot.reportId != 0) return TeamBattle::replay(slot.reportId, true);
    if (slot.stage != ScheduleSlot::Planned) return;
    // Until the countdown has passed, its last second included, the player gets a notice instead
    // of the dialog.
    if (m_lobby.model().countdownTimestamp >= CCDataUitls::serverTime())
        return m_lobby.notice(game_str("multibattle.text38"), "0xff0000");
    make<CCMultiBattleAreaDialog>(slot.matchIndex, slot.beginTimestamp)->open(&m_lobby);
}
