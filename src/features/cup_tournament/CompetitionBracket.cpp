/*
 * Loads the last 32 players and shows the pairs of one round as a scrolling list, with a tab for
 * each round. The constructor sends the request, and `arrived` builds the tabs once the whole
 * answer is there. Each change of round goes through `showRound`, which replaces the list, and a
 * click on a pair's button opens that pair in its own dialog. Rounds exist in two numberings: the
 * tournament's own, and the list rounds, in which the final is 8.
 */
#include "features/cup_tournament/CompetitionBracket.h"

#include <utility>

#include "features/cup_tournament/CCCompetitionBattleHistoryDialog.h"
#include "features/cup_tournament/CCCompetitionBattleViewDialog.h"
#include "net/Mark.h"
#include "state/cup_tournament.h"
#include "ui/CCDialogViewUiExt.h"

namespace {

class CCBattle32InfoView : public CCDialogViewUiExt {
public:
    using Pair = CompetitionBracket::Pair;
    CCBattle32InfoView(std::vector<Pair> pairs, std::function<void(const Pair&)> open)
        : m_pairs(std::move(pairs)), m_open(std::move(open)) {}

private:
    CCSize OnInit() override {
        auto* menu = add(m_content, make<MyMenu>(), {}, 50);
        float height = 0;
        for (size_t i = 0; i < m_pairs.size(); ++i) {
            const auto& [a, b] = m_pairs[i];
            // The menu shares the origin of the rows, so a button has to be placed by the row's
            // `y` as well.
            const float y = 63 - 75 * float(i);
            CCSprite* row = addSprite(m_content, i % 2 ? "UI/a/a564_2.png" : "UI/a/a564_1.png", {105, y}, TopLeft);
            const CCPoint centre = middle(row);
            addName(row, a, centre + CCPoint{-220, 0});
            addName(row, b, centre + CCPoint{75, 0});
            addSprite(row, "UI/a/a565.png", {240, centre.y});
            // A pair can be opened once both players are known. The tag is the index plus 1, which
            // `OnClick` takes off again.
            if (a.name.length && b.name.length)
                addTextBtn(menu, {int(i) + 1, "c48", "dialog.competition.text47", {680, y - centre.y}, Sand});
            height = 75 * float(i) + 2 * centre.y + 10;
        }
        return {0, height};
    }
    void addName(CCNode* row, const CompetitionBracket::Player& player, CCPoint at) {
        const bool hasServer = Competition::isNeedShowServerId(player.serverId.str());
        if (hasServer) addLabel(row, player.serverId.str(), {at.x, at.y + 10}, Sand);
        // With a server id above it, the name moves down to make two lines. A place without a
        // player shows a fixed text.
        addLabel(row, player.name.length ? player.name.str() : game_str("dialog.competition.text60"),
                 {at.x, at.y - (hasServer ? 10 : 2)}, Sand);
    }
    void OnClick(int tag) override { m_open(m_pairs[size_t(tag - 1)]); }

    const std::vector<Pair> m_pairs;
    const std::function<void(const Pair&)> m_open;
};

}  // namespace

// `chosenRound` is kept as a reference, so the caller's variable must outlive the bracket.
CompetitionBracket::CompetitionBracket(uint8_t lvlRangeType, bool isBeforeFirstMatch, int& chosenRound,
                                       Callback<> outdated)
    : m_lvlRangeType(lvlRangeType),
      m_isBeforeFirstMatch(isBeforeFirstMatch),
      m_chosenRound(chosenRound),
      m_outdated(std::move(outdated)) {
    G::s_competitionFightPlayers.clear();
    // The server answers with either a single pair or the bracket, so wait for whichever comes.
    await(oneOf({S_2_C_COMPETITION_FIGHT_PAIR, S_2_C_COMPETITION_FIGHT_PLAYERS_END}), &CompetitionBracket::arrived);
    Competition::send(Protocol::Packet_C2S_CompetitionGetFightPair{lvlRangeType});
}

void CompetitionBracket::arrived() {
    if (takeMark(S_2_C_COMPETITION_FIGHT_PAIR)) m_outdated();
    if (!takeMark(S_2_C_COMPETITION_FIGHT_PLAYERS_END)) return;
    const int reached = InitAllBattle32Players();
    // Converts to a list round. With 10 rounds, round 7 becomes 5 and the final 8. `m_finalRound`
    // is set by the call above, so the order matters.
    const int current = reached - m_finalRound + 8;
    // The titles go from the final down to the round of 32, in step with the tags 8 to 4.
    const std::vector<int> titles[] = {{17, 20, 13}, {16, 17, 13}, {8, 15, 13}, {1, 6, 15, 13}, {3, 2, 15, 13}};
    for (int i = 0; i < 5; ++i) {
        auto* tab = m_roundTabs.emplace_back(addTextBtn(m_menu, {8 - i, {"c293", 3}, "", {-333, 105 - 56 * float(i)}}));
        // Rounds that haven't been reached can't be chosen.
        tab->setEnabled(current >= 8 - i);
        add(tab, Competition::JoinSpriteFrame(titles[i]), {75, 35});
    }
    addSprite(this, "UI/a/a563.png", {446.5f, 232.5f});
    CCCompetitionBattleHistoryDialog::addOpener(*this, m_menu, m_lvlRangeType);
    // Stores the current round if the caller has none yet. A stored round is kept, but capped
    // below at the round reached.
    if (!m_chosenRound && current >= 4 && current <= 8) m_chosenRound = current;
    showRound(m_chosenRound ? std::min(m_chosenRound, current) : current);
}

// Fills `m_players`, and returns the round that the tournament has reached.
int CompetitionBracket::InitAllBattle32Players() {
    int reached = 0, told = 0;
    for (const auto& part : G::s_competitionFightPlayers) {
        m_finalRound = part.roundCount;
        told = part.round;
        for (const Player& player : part.players)
            reached = std::max<int>(reached, m_players.emplace_back(player).round);
    }
    // The furthest player tells how far the tournament is. If no player has a round, use the one
    // named by the message.
    return reached ? reached : told;
}

// Returns the pairs of a round. Each pair comes from a group of neighbouring places: 2 places in the round of 32, 4 in
// the next round, and all 32 in the final. The pair contains the players of this group who have reached the round.
std::vector<CompetitionBracket::Pair> CompetitionBracket::getBattle32PlayersByRound(int listRound) const {
    std::vector<Pair> pairs;
    // List round 3 is allowed: its groups have one place, so each player stands alone, with the
    // opponent still open.
    if (listRound < 3 || listRound > 8) return pairs;
    const int places = 1 << (listRound - 3);
    for (int first = 1; first <= 32; first += places) {
        Pair pair;
        size_t found = 0;
        for (int place = first; place < first + places && found < 2; ++place) {
            const auto player = std::ranges::find_if(m_players, [&](const Player& one) {
                // Players stay in the lists of the rounds they have already passed. With 10
                // rounds, a player in round 8 appears in the list rounds up to 6.
                return one.serialNo == place && one.round + 8 - m_finalRound >= listRound;
            });
            if (player == m_players.end()) continue;
            // In the round of 32, the place decides the side: if only place 6 of the group 5 and 6
            // is taken, the player goes to the right and the left stays empty. In later rounds,
            // the players fill the sides in the order found.
            pair[listRound == 4 ? size_t(place - first) : found] = *player;
            ++found;
        }
        if (found) pairs.push_back(pair);
    }
    return pairs;
}

void CompetitionBracket::showRound(int listRound) {
    discard(m_view);
    // The callback keeps the round of this list, because `m_chosenRound` can be higher than the
    // round shown.
    auto* view = make<CCBattle32InfoView>(getBattle32PlayersByRound(listRound),
                                          [this, listRound](const Pair& pair) { openPair(pair, listRound); });
    view->setInitInfo(true, {}, {122, 108}, {650, 250});
    view->InitUi();
    addChild(m_view = view, 50);
    for (CCMenuItemSprite* tab : m_roundTabs)
        for (auto look : {CCMenuItemSprite::Normal, CCMenuItemSprite::Selected})
            tab->getLook(look)->setColor(tab->getTag() == listRound ? Yellow : White);
}

// The server finds a pair by one of its players. If the pair is decided, send the loser, because the winner may already
// belong to another pair.
void CompetitionBracket::openPair(const Pair& pair, int listRound) const {
    const auto& [a, b] = pair;
    // The player with the lower round is the loser. If the rounds are equal, `b` is sent if its
    // `pairFlag` is set, otherwise `a`.
    const Player& asked = b.round < a.round || (b.round == a.round && b.pairFlag) ? b : a;
    // The fourth value turns the list round back into the tournament's numbering: with 10 rounds,
    // list round 5 is round 7.
    const CompetitionPairPanel::Setting setting{m_lvlRangeType, m_isBeforeFirstMatch, listRound,
                                                listRound + m_finalRound - 8, a.pairFlag || b.pairFlag};
    addToScene(make<CCCompetitionBattleViewDialog>(setting, asked.serialNo));
}
