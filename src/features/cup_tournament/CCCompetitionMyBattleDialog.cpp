/*
 * Shows a player's way through the tournament, one row per round with the score and a mark for
 * each game. The dialog requests the history of the player himself or of a named one, and both
 * answers arrive in G::s_competitionFightHistory. InitUi then works out the round in progress and
 * hands it to the view. The view decides whether the player is still in, fills in missing rounds
 * and draws the rows, leaving out the current round.
 */
#include "features/cup_tournament/CCCompetitionMyBattleDialog.h"

#include "config/numberedKey.h"
#include "state/cup_tournament.h"
#include "ui/CCDialogViewUiExt.h"

using namespace Protocol;

namespace {

class CCCompetitionMyBattleView : public CCDialogViewUiExt {
public:
    // m_isPromoted is worked out before the body adds rows, so it judges only the fights that the
    // server has sent.
    CCCompetitionMyBattleView(const Packet_S2C_CompetitionFightHistory& history, int current)
        : m_records(history.records),
          m_roundCount(history.roundCount),
          m_current(current),
          m_isPromoted(IsPromotion()) {
        // The history may lack the first or the last rounds, because the player had no opponent in them. Add these
        // rounds.
        const int first = m_records.empty() ? current : m_records.front().round;
        // A history that starts with round 3 gets round 2 and then round 1 put in front. An empty
        // one gets every round before the current one.
        for (int round = first - 1; round >= 1; --round)
            m_records.insert(m_records.begin(), Record())->round = uint8_t(round);
        // A player who is out gets no later rounds. If the last record is of round 4 and round 7
        // is in progress, rounds 5 and 6 are added. The test looks at the received history,
        // because the loop above has already completed an empty one, and back() needs at least one
        // record.
        if (m_isPromoted && !history.records.empty())
            for (int round = m_records.back().round + 1; round < current; ++round)
                m_records.emplace_back().round = uint8_t(round);
    }
    bool isPromoted() const { return m_isPromoted; }

private:
    using Record = Packet_S2C_CompetitionFightHistory::FightRecord;
    using Battle = Packet_S2C_CompetitionFightHistory::Battle;

    // Games without a positive report number do not count, whatever their result says.
    static int countOf(const Record& record, int result) {
        return int(std::ranges::count_if(record.battles,
                                         [=](const Battle& one) { return one.reportId > 0 && one.result == result; }));
    }
    // A round without an opponent has no name, no server and -1 as every report number. The rows
    // added by the constructor are shown as such only if a new Record starts with these values.
    static bool isBye(const Record& record) {
        return !record.name.length && !record.serverId.length &&
               std::ranges::all_of(record.battles, [](const Battle& one) { return one.reportId == -1; });
    }
    // The last two rounds have five games, the others three. With 7 rounds, rounds 6 and 7 have
    // five.
    int gamesOf(const Record& record) const { return record.round >= m_roundCount - 1 ? 5 : 3; }
    // Judges the last round before the current one, which may be undecided. A player is out once
    // he has lost more than half: 2 of 3 games (3 / 2 = 1 is allowed) or 3 of 5. Without an
    // earlier round he is still in.
    bool IsPromotion() const {
        auto last = m_records.rbegin();
        if (last != m_records.rend() && last->round == m_current) ++last;
        return last == m_records.rend() || countOf(*last, Battle::Lost) <= gamesOf(*last) / 2;
    }

    CCSize OnInit() override {
        m_buttons = add(m_content, make<MyMenu>(), {}, 50);
        float height = 0;
        // Rows are 64 apart, and the height is taken from the last row drawn. The index is that in
        // m_records, since OnClick looks the record up by it.
        for (size_t i = 0; i < m_records.size(); ++i)
            if (m_records[i].round != m_current) height = 64 * float(i) + addFight(m_records[i], int(i));
        return {0, height};
    }
    // Returns the height of the row.
    float addFight(const Record& record, int index) {
        CCSprite* row = addCompetitionRow(m_content, index);
        const auto [x, y] = middle(row);
        addLabel(row, Competition::getCurrrentRoundName(record.round, m_roundCount), {x - 300, y}, Competition::Ash);
        addLabel(row, to_str(countOf(record, Battle::Won)) + ":" + to_str(countOf(record, Battle::Lost)), {x, y},
                 Competition::Ash);
        const bool hasServer = Competition::isNeedShowServerId(record.serverId.str());
        if (hasServer) addLabel(row, "[" + record.serverId.str() + "]", {x - 145, y + 10}, Competition::Ash);
        addLabel(row, record.name.str(), {x - 145, y - (hasServer ? 10 : 2)}, Competition::Ash);

        for (int game = 0; game < 5; ++game) {
            const Battle& battle = record.battles[size_t(game)];
            // A round without an opponent gets a mark for each game it would have had, so 3 or 5.
            // Otherwise only games with a report get one.
            if (isBye(record) ? game >= gamesOf(record) : battle.reportId <= 0) continue;
            const Piece mark = isBye(record)                   ? Piece{"dialog.competition.text60", Green}
                               : battle.result == Battle::Won  ? Piece{"dialog.competition.text64", Green}
                               : battle.result == Battle::Lost ? Piece{"dialog.competition.text66", Red}
                                                               : Piece{"dialog.competition.text65", Yellow};
            // The tag holds both row and game: row 2, game 3 gives 13, and OnClick gets 13 / 5 = 2
            // and 13 % 5 = 3 back.
            addLabelBtn(m_buttons, 5 * index + game, game_str(mark.first),
                        {450 + 65 * float(game), row->getPosition().y - y}, mark.second, 25);
        }
        return 2 * y;
    }
    void OnClick(int tag) override {
        const int64_t reportId = m_records[size_t(tag / 5)].battles[size_t(tag % 5)].reportId;
        // The marks of a round without an opponent are buttons too, but their -1 stops here.
        if (reportId > 0) Competition::replay(uint64_t(reportId));
    }

    // These four members must stay in this order, because IsPromotion reads the first three while
    // the last is being initialised.
    std::vector<Record> m_records;
    const int m_roundCount, m_current;
    const bool m_isPromoted;
    CCMenu* m_buttons = nullptr;
};

// The main dialog may show the tournament for players of another level, which can have more or fewer qualifying rounds.
// So calculate the round from the number of rounds in this player's tournament.
int roundInProgress(int roundCount) {
    // Makes up a number of players that fits the rounds: 7 rounds or fewer give 128, 9 give 512.
    // The limit of 24 keeps the shift within 32 bits, as 128 << 24 is 2^31.
    const uint32_t signupNum = 128u << std::clamp(roundCount - 7, 0, 24);
    return Competition::Stage::at(Competition::now(), Competition::status().startTime, signupNum,
                                  !Competition::isAcrossServers())
        .roundInProgress(roundCount);
}

}  // namespace

CCCompetitionMyBattleDialog::CCCompetitionMyBattleDialog(const std::string& serverId, const PlayerName& name) {
    const bool isOwn = serverId.empty() && name.length == 0;
    const std::string title =
        isOwn ? game_str("dialog.competition.text7") : game_str("dialog.competition.text59", name.str());
    // Captures the title by value, as the constructor has ended when the answer comes.
    const auto answered = [this, title] { InitUi(title); };
    if (isOwn)
        Competition::request(*this, Packet_C2S_CompetitionGetSelfFightHistory{}, S_2_C_COMPETITION_FIGHT_HISTORY,
                             answered);
    else
        Competition::request(*this, Packet_C2S_CompetitionGetFightHistory{serverId, name},
                             S_2_C_COMPETITION_FIGHT_HISTORY, answered);
}

void CCCompetitionMyBattleDialog::InitUi(const std::string& title) {
    const auto& history = G::s_competitionFightHistory;
    // The view is made before the frame, because the frame's red note depends on isPromoted().
    auto* view = make<CCCompetitionMyBattleView>(history, roundInProgress(history.roundCount));
    addTableFrame(title, view->isPromoted() ? "" : game_str("dialog.competition.text61"), Red);
    addColumnHead("dialog.competition.text56", 250);
    addColumnHead("dialog.competition.text57", 400);
    // The step of 65 must match that of the marks in addFight, or the columns drift apart.
    for (int game = 0; game < 5; ++game)
        addColumnHead(numberedKey("dialog.competition.text%d", 70 + game), 470 + 65 * float(game));
    addList(view, {16, 112}, {768, 280}, 50);
}
