/*
 * Shows a match between two teams on a slanted field and lets the player start challenges while
 * some are left. Entering clears the old data and requests it anew; the answers arrive as separate
 * messages, which OnCmdIdObserver copies into members before it refreshes the window. Nothing of
 * the match is drawn until the title is there, so the other messages may come before it. The clock
 * divides the match into phases, and when one runs out, OnTick enters again for fresh data or
 * closes the window after the last.
 */
#include "features/team_battle/CCMultiBattleAreaDialog.h"

#include <cstdio>

#include "app/CCGameSysTools.h"
#include "app/DebugLog.h"
#include "features/campaign_battles/CChallengeBattleSence.h"
#include "features/team_battle/LobbyModel.h"
#include "features/team_battle/TeamBattle.h"
#include "state/CCDataUitls.h"
#include "state/team_battle.h"
#include "ui/Captions.h"
#include "ui/CCNoticeLayer.h"
#include "ui/CountryFlag.h"
#include "ui/Numbers.h"

using namespace Protocol;

static const Opens<CCMultiBattleAreaDialog> NAMELESS{
    [] { make<CCMultiBattleAreaDialog>(4, CCDataUitls::serverTime())->open(); }};

CCMultiBattleAreaDialog::CCMultiBattleAreaDialog(int32_t matchIndex, int64_t beginTimestamp)
    : m_matchIndex(matchIndex), m_beginTimestamp(beginTimestamp) {
    enter();
}

void CCMultiBattleAreaDialog::OnInit() {
    PauseOpener();
    AddCmdIdObserver({S_2_C_CROSS_SERVER_CORPS_BATTLE_TITLE, S_2_C_CROSS_SERVER_CORPS_BATTLE_PlAYER_INFO,
                      S_2_C_CROSS_SERVER_CORPS_BATTLE_CHALLENGER, S_2_C_CROSS_SERVER_CORPS_BATTLE_RESULT,
                      S_2_C_CROSS_SERVER_CORPS_CD_INFO});
    TeamBattle::darken(m_backdrop);
    m_backdrop->setVisible(m_title || m_phaseEnd != 0);  // also visible while the next phase of the match is loading
    auto* menu = add(this, make<MyMenu>(), {}, 50);
    addTextBtn(menu, {CloseButton, "c48", "multibattle.text2", {740, 25}, Sand, 16});
    CCSprite* field = addSpriteFrame(this, "TDZBS.png", {400, 240});
    CCSprite* header = addSprite(field, "UI/a/a697.png", {400, 440}, Middle, 10);
    if (!m_title) return;

    // Sets the number of challenges left, which decides below between the panel of the challenger
    // and a plain text.
    updatePhase();
    m_countdownLabel = addLabel(header, "", {322, -50}, White, 13);
    if (m_challengesLeft > 0)
        addChallenger(field, menu);
    else
        addLabel(header, game_str("multibattle.area.text8"), {322, -150}, White, 18);
    for (const bool isSecond : {false, true}) {
        addBanner(header, isSecond);
        addTeam(field, isSecond);
    }
}

void CCMultiBattleAreaDialog::addBanner(CCNode* header, bool isSecond) {
    const auto& title = *m_title;
    // The two banners share one height and differ in x, so each label gives a position for the
    // first and one for the second team.
    const auto at = [&](float first, float second) { return CCPoint{isSecond ? second : first, 48}; };
    const ccColor3B color = isOwn(isSecond) ? Green : Red;
    const std::string name = "[" + (isSecond ? title.secondServer : title.firstServer).str() + "]" +
                             (isSecond ? title.secondLeader : title.firstLeader).str() + game_str("multibattle.text14");
    if (const CountryFlag* country = CountryFlag::of(isSecond ? title.secondCountry : title.firstCountry))
        addLabel(header, game_str(country->key), at(40, 600), Yellow);
    addLabel(header, game_str(isOwn(isSecond) ? "multibattle.area.text1" : "multibattle.area.text2"), at(70, 570),
             color, 13);
    addLabel(header, shortened(name, 27, 8), at(160, 480), color, 13);
    addLabel(header, outOf(isSecond ? title.secondNumber : title.firstNumber, CorpsInfo::MostMembers), at(260, 385),
             color, 13);
}

void CCMultiBattleAreaDialog::addChallenger(CCNode* field, CCMenu* menu) {
    CCSprite* panel = addSprite(field, "UI/a/a694.png", {400, 240});
    addLabel(panel, game_str("multibattle.area.text3"), {175, 135}, Sand);
    addLabel(panel, challengerName(), {305, 135}, Yellow);
    // The name can be known before the challenger's data or without a power, and then the power is
    // left out.
    if (m_challenger && m_challenger->power > 0)
        addLabel(panel, game_str("multibattle.area.text4", m_challenger->power), {445, 135});
    addLabel(panel, game_str("multibattle.area.text6", m_challengesLeft), {305, 40}, Green, 13);
    addTextBtn(menu, {Challenge, {"c232", 3}, "multibattle.area.text5", {400, 230}, Sand, 16});
}

// The front rows of the two teams face each other. So on the screen, the front row of the first team is above its other
// rows, and the front row of the second team is below its other rows.
void CCMultiBattleAreaDialog::addTeam(CCNode* field, bool isSecond) {
    CCNode* team = add(field, make<CCNode>(), isSecond ? CCPoint{588, 462} : CCPoint{-156, -20});
    const int32_t bonus = isSecond ? m_title->secondAdd : m_title->firstAdd;
    for (int cell = 0; cell < Columns * Rows; ++cell) {
        // Cells are drawn from the top of the screen downwards, so that lower squads cover the
        // ones behind them. Cell 0 has the height Rows - 1 for both teams. There the first team
        // shows its row 0, and the second team its row Rows - 1.
        const int column = cell % Columns, height = Rows - 1 - cell / Columns;
        const auto& player = m_teamPlayers[isSecond][size_t(isSecond ? height * Columns + column : cell)];
        // A place without a player or with an empty name stays free, and the others don't move up.
        if (!player || player->name.str().empty()) continue;
        CCNode* squad = add(team, getBattleTeam(isSecond), getAxesPos({float(column) * 45, float(height) * 45}));
        addLabel(squad, shortened(player->name.str(), 12, 3), {20, 8}, White, 13);
        // The bonus belongs to the whole team, so each squad shows the same two markers or none.
        if (bonus <= 0) continue;
        for (const auto& [picture, x] : {std::pair{"d666.png", 0.f}, {"d392.png", 25}}) {
            CCSprite* marker = addSpriteFrame(squad, picture, {x, -8});
            addLabel(marker, to_str(bonus), {25, middle(marker).y});
            marker->setScale(0.7f);
        }
    }
}

// Converts a point of the grid to an offset on the screen. Both axes run to the right at an angle of 35 degrees: x
// downwards, y upwards.
CCPoint CCMultiBattleAreaDialog::getAxesPos(CCPoint onGrid) {
    constexpr double Angle = 0.61086524f;
    // One column, (45, 0), becomes about (36.9, -25.8), and one step of height, (0, 45), about
    // (36.9, 25.8).
    return {float((onGrid.x + onGrid.y) * std::cos(Angle)), float((onGrid.y - onGrid.x) * std::sin(Angle))};
}

CCNode* CCMultiBattleAreaDialog::getBattleTeam(bool isSecond) {
    auto* squad = make<CCNode>();
    // Sixteen soldiers stand in a square of 4 by 4, 8 apart. Counting down draws the upper rows
    // first, so that the lower ones cover them.
    for (int soldier = 15; soldier >= 0; --soldier)
        addSpriteFrame(squad, isSecond ? "TZBB_2.png" : "TZBH_1.png",
                       getAxesPos({float(soldier % 4 * 8), float(soldier / 4 * 8)}));
    return squad;
}

void CCMultiBattleAreaDialog::enter() {
    m_title.reset();
    m_challenger.reset();
    m_teamPlayers = {};
    // The players arrive in parts that are collected here. Old parts would mix with the new ones
    // and could make the set look complete too early.
    G::s_crossServerCorpsBattlePlayerInfo.clear();
    request(Packet_C2S_CrossServerCorpsBattleEnter{m_matchIndex}, {S_2_C_CROSS_SERVER_CORPS_BATTLE_TITLE});
    // If the answer is lost, everything is cleared and requested again. m_phaseEnd isn't cleared,
    // and this keeps the backdrop visible meanwhile.
    whenLost(S_2_C_CROSS_SERVER_CORPS_BATTLE_TITLE, &CCMultiBattleAreaDialog::enter);
}

bool CCMultiBattleAreaDialog::OnCmdIdObserver(int id) {
    switch (id) {
        case S_2_C_CROSS_SERVER_CORPS_CD_INFO:
            // Only this kind gets a message. The data of the match stays the same, so the window
            // isn't refreshed.
            if (G::s_crossServerCorpsCdInfo.kind == 3)
                m_notices->showMsg("multibattle.area.text7", "0xff0000", {400, 240});
            return true;
        case S_2_C_CROSS_SERVER_CORPS_BATTLE_TITLE: m_title = G::s_crossServerCorpsBattleTitle; break;
        case S_2_C_CROSS_SERVER_CORPS_BATTLE_CHALLENGER: m_challenger = G::s_crossServerCorpsBattleChallenger; break;
        case S_2_C_CROSS_SERVER_CORPS_BATTLE_PlAYER_INFO:
            // The grids are built from the full set only, because a missing part would shift
            // players into wrong rows.
            if (isComplete(G::s_crossServerCorpsBattlePlayerInfo)) m_teamPlayers = {gridOf(1), gridOf(2)};
            break;
        case S_2_C_CROSS_SERVER_CORPS_BATTLE_RESULT:
            // Keep this result until the player has closed the current replay.
            if (CChallengeBattleSence::challengeBattleLayer) return false;
            if (const auto& result = G::s_crossServerCorpsBattleResult;
                std::exchange(m_replayed, result.reportId) != result.reportId)
                TeamBattle::replay(result.reportId, result.battleKind == result.GroupBattle);
    }
    // Without a title there is nothing to draw yet. The values stored above appear when it comes.
    if (m_title) Refresh();
    return true;
}

// Fills each column from the front, in the order of the slots. A record without a player also takes a place, which
// stays empty.
CCMultiBattleAreaDialog::Grid CCMultiBattleAreaDialog::gridOf(int32_t teamKey) {
    std::vector<Player> players;
    for (const auto& part : G::s_crossServerCorpsBattlePlayerInfo)
        for (const Player& player : part.records) {
            // The same record can occur in more than one part. The slot is compared too, because
            // records without a player share the id -1 and each has to keep its place.
            const auto isHe = [&](const Player& other) {
                return other.playerId == player.playerId && other.slot == player.slot;
            };
            if (part.teamKey == teamKey && std::ranges::none_of(players, isHe)) players.push_back(player);
        }
    // The parts can come in any order, but the rows are filled by slot. Records with equal slots
    // keep the order in which they were found.
    std::ranges::stable_sort(players, {}, &Player::slot);
    Grid grid;
    int filled[Columns]{};
    for (const Player& player : players) {
        const int column = player.slot % Columns;
        // A negative slot gives a negative remainder in C++ and would index outside the array.
        // Players beyond the last row of a column are left out.
        if (column < 0 || filled[column] == Rows) continue;
        // The row depends on how many came before and not on the slot itself: if a column has just
        // the slots 1 and 1 + 2 * Columns, the second goes to row 1, not row 2.
        const int row = filled[column]++;
        if (player.playerId != -1) grid[size_t(row * Columns + column)] = player;
    }
    return grid;
}

std::string CCMultiBattleAreaDialog::challengerName() const {
    // isOwn(true) tells whether the second team is the player's own, so as an index it selects the
    // own team. The challenger is known by his slot there, and the name stays empty until both
    // messages have come.
    for (const auto& player : m_teamPlayers[isOwn(true)])
        if (m_challenger && player && player->slot == m_challenger->slot) return player->name.str();
    return "";
}

void CCMultiBattleAreaDialog::updatePhase() {
    // The end of each phase in seconds after the match has begun. The index is the number of challenges that are left.
    static constexpr int ends[] = {LobbyModel::MatchSeconds, 2160, 1980, 1800};
    const int64_t passed = CCDataUitls::serverTime() - m_beginTimestamp;
    // Starts with all three and drops one for each end that has passed. After 1900 seconds 1800 is
    // over but 1980 isn't, so 2 are left and the phase has 80 seconds to go. At exactly 1800 the
    // next phase has already begun.
    m_challengesLeft = 3;
    while (m_challengesLeft > 0 && passed >= ends[m_challengesLeft]) --m_challengesLeft;
    m_phaseEnd = m_beginTimestamp + ends[m_challengesLeft];
}

void CCMultiBattleAreaDialog::OnTick() {
    if (!m_title || !m_countdownLabel) return;
    const int64_t left = m_phaseEnd - CCDataUitls::serverTime();
    // Whole hours are dropped: 3700 seconds are shown as 100. The phase counts as over one second
    // after zero, when updatePhase is sure to choose the next one.
    if (left >= 0) return m_countdownLabel->setString(CCDataUitls::getTimeMiniteStr(int32_t(left % 3600)));
    if (m_challengesLeft == 0) return Close();
    debugLog("CCMultiBattleAreaDialog time countdown end,refreshing all....");
    // Clears the title, so OnTick does nothing until the new one arrives and the request isn't
    // repeated on each tick. It has to come before the refresh, which would otherwise draw the old
    // phase.
    enter();
    Refresh(false);
}

void CCMultiBattleAreaDialog::OnClick(int tag) {
    if (tag == CloseButton) return Close();
    m_replayed.reset();
    // The answer is either the result of the fight or the cooldown, and both end the wait.
    request(Packet_C2S_CrossServerCorpsBattleFight{m_matchIndex},
            oneOf({S_2_C_CROSS_SERVER_CORPS_BATTLE_RESULT, S_2_C_CROSS_SERVER_CORPS_CD_INFO}));
}
