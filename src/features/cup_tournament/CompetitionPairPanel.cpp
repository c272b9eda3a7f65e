/*
 * Shows two paired players as cards, and lets the player bid for the attack side, inspire, cheer
 * or replay battles. The pair lives in `G::s_competitionFightPair`, which the handlers change in
 * place before they call `createBattleInfo` to draw everything again. Players of an unfinished
 * pair see cards with the bidding and inspiring, and everybody else sees results and the cheer
 * button. A timer updates the countdown of the last bid each second.
 */
#include "features/cup_tournament/CompetitionPairPanel.h"

#include <climits>

#include "features/cup_tournament/CCCompetitionBattleHistoryDialog.h"
#include "features/cup_tournament/CCCompetitionMyBattleDialog.h"
#include "net/messages/character.h"
#include "net/messages/login.h"
#include "state/cup_tournament.h"
#include "state/isPlayer.h"
#include "state/rewards.h"
#include "ui/CCOKDialog.h"
#include "ui/CountryFlag.h"

using namespace Protocol;

namespace {

// Bids are percentages that rise in steps of 5 up to 60. The limit on inspiring holds for each of
// its two kinds.
constexpr int RobStep = 5, MostRobbed = 60, MostInspired = 10;

auto& pairedPlayer(int side) { return G::s_competitionFightPair.players[size_t(side)]; }
bool isPairComplete() { return pairedPlayer(0).name.length && pairedPlayer(1).name.length; }
bool isOwnCard(int side) { return isPlayer(pairedPlayer(side).name); }
int highestRob() { return std::max(pairedPlayer(0).robValue, pairedPlayer(1).robValue); }
float cardX(int side) { return side ? 210 : -210; }  // from the middle of the screen

}  // namespace

CompetitionPairPanel::CompetitionPairPanel(const Setting& setting, Rob& rob) : m_setting(setting), m_rob(rob) {
    // The timer starts before the pair has arrived. Until there is a label, `tickTime` returns
    // early.
    schedule(&CompetitionPairPanel::tickTime, 1);
}

bool CompetitionPairPanel::isOwnPair() { return isOwnCard(0) || isOwnCard(1); }

// Call this before sending a request for a pair, so that the handler is in place when the answer
// comes.
void CompetitionPairPanel::awaitPair() {
    G::s_competitionFightRes.clear();
    await({S_2_C_COMPETITION_FIGHT_PAIR}, &CompetitionPairPanel::createBattleInfo);
}
void CompetitionPairPanel::load() {
    awaitPair();
    Competition::send(Packet_C2S_CompetitionGetFightPair{m_setting.lvlRangeType});
}

void CompetitionPairPanel::createBattleInfo() {
    clear();
    // `clear` has deleted the labels. `tickTime` would otherwise write to them, because spectator
    // cards don't set new ones.
    m_robTimeLabels = {};
    for (Player& player : G::s_competitionFightPair.players)
        if (!player.name.length) {
            // Clears what an empty place may still hold from an earlier player, such as counts or
            // results, but keeps the server id.
            const auto serverId = player.serverId;
            player = Player();
            player.serverId = serverId;
        }
    for (int side : {0, 1}) {
        // In the player's own pair, the opponent's card has this form too, just without buttons.
        if (isOwnPair() && !m_setting.isFinished)
            addOwnPairCard(side);
        else
            addSpectatorCard(side);
    }
    // Fills in the countdown now. Otherwise it would stay blank until the next tick.
    tickTime(0);
    // A set `listRound` means that the pair was picked from the bracket, so there is no button to
    // change it.
    if (m_setting.listRound) return;
    m_changePairBtn =
        addTextBtn(m_menu, {10, "c292", "dialog.competition.text45", {0, 0}, White, 16}, [this](CCObject*) {
            awaitPair();
            Competition::send(Packet_C2S_CompetitionChangeFightPair{m_setting.lvlRangeType});
        });
    // The new button starts enabled, so the stored state has to be applied again.
    setCovered(m_isCovered);
    CCCompetitionBattleHistoryDialog::addOpener(*this, m_menu, m_setting.lvlRangeType);
}
void CompetitionPairPanel::setCovered(bool isCovered) {
    // Stored even if there is no button yet, because `createBattleInfo` needs it later.
    m_isCovered = isCovered;
    if (m_changePairBtn) m_changePairBtn->setEnabled(!isCovered);
}

// Adds what the cards of `addOwnPairCard` and `addSpectatorCard` have in common. The first inspire icon is the card's
// child with the tag 1.
CCSprite* CompetitionPairPanel::addCard(int side, float rowsY, CCPoint iconAt, float nameY) {
    const Player& player = pairedPlayer(side);
    CCSprite* card = addSprite(this, "UI/a/a560.png", {400 + cardX(side), 258});
    if (const CountryFlag* country = CountryFlag::of(player.country)) {
        CCSprite* emblem = addSpriteFrame(card, country->flag, {34, 315}, TopLeft);
        addLabel(emblem, to_str(player.cheerCount), middle(emblem), Sand);
    }
    const std::string serverId = player.serverId.str();
    // The callback holds copies of the name and the server id, because the shared pair may have
    // changed by the time of the click. The name moves down by 8 to leave room for a server id.
    addLabelBtn(m_menu, 20 + side, player.name.str(),
                {cardX(side), nameY - (Competition::isNeedShowServerId(serverId) ? 8 : 0)}, Sand)
        ->setCallback([name = player.name, serverId](CCObject*) {
            addToScene(make<CCCompetitionMyBattleDialog>(serverId, name));
        });

    // Rows are 35 apart: with `rowsY` 190 they lie at 190, 155 and 120.
    const auto addLine = [&](int row, const char* key) {
        CCSprite* plate = addSprite(card, "UI/a/a562.png", {140, rowsY - 35 * float(row)});
        addLabel(plate, game_str(key), {36, 15}, Competition::Ash);
        return plate;
    };
    addLabel(addLine(0, "dialog.competition.text37"), to_str(player.rowValue1), {122, 15}, Competition::Ash);
    addLabel(addLine(1, "dialog.competition.text38"), to_str(player.rowValue2), {122, 15}, Competition::Ash);
    CCSprite* record = addLine(2, "dialog.competition.text39");
    addLabel(record, game_str("dialog.competition.text40", player.greenCount), {-228, 15}, Green, AlignRight);
    addLabel(record, game_str("dialog.competition.text41", player.redCount), {480, 15}, Red, AlignLeft);

    CCSprite* icon = addSpriteFrame(card, "d775.png", iconAt);
    icon->setTag(1);
    addLabel(icon, to_str(player.inspireCounts[0]), {383, 15}, White, AlignLeft);
    addLabel(addSpriteFrame(card, "d776.png", iconAt + CCPoint{82, 0}), to_str(player.inspireCounts[1]), {400, 19},
             White, AlignLeft);
    return card;
}

void CompetitionPairPanel::addOwnPairCard(int side) {
    const Player& player = pairedPlayer(side);
    CCSprite* card = addCard(side, 190, {43, 75}, 94);
    if (player.name.length) addSpriteFrame(card, player.isAttackSide ? "d897_1.png" : "d897_2.png", {143, 290});
    CCSprite* plate = addSprite(card, "UI/a/a561.png", {143, 235});
    if (Competition::isNeedShowServerId(player.serverId.str()))
        addLabel(plate, player.serverId.str(), {middle(plate).x, 35}, Sand);
    CCNode* icon = card->getChildByTag(1);
    addLabel(icon, game_str("dialog.competition.text42"), {-155, 15}, White, AlignRight);
    // A bid lowers the player's strength display: 15 gives a red "-15%", while no bid gives a
    // green "+0%".
    addLabel(icon, (player.robValue ? "-" : "+") + to_str(player.robValue) + "%", {550, 15},
             player.robValue ? Red : Green, AlignLeft);
    // Starts empty. `tickTime` fills in just the label of the side that made the last bid.
    m_robTimeLabels[size_t(side)] = addLabel(icon, "", {-155, -70}, {60, 200, 200}, AlignRight);

    // Bidding and inspiring need an opponent, and are offered on the player's own card alone.
    if (!isOwnCard(side) || !isPairComplete()) return;
    addTextBtn(m_menu, {16 + side, "c48", "dialog.competition.text43", {cardX(side) - 65, -110}, White, 16},
               [this, side](CCObject*) { inspire(side); });
    const char* key = player.isAttackSide ? "dialog.competition.text79" : "dialog.competition.text44";
    // Whoever holds the attack side can't bid again, so the button is disabled and has another
    // text.
    addTextBtn(m_menu, {14 + side, {"c47", 3}, key, {cardX(side) + 65, -110}, White, 16}, [this, side](CCObject*) {
        rob(side);
    })->setEnabled(!player.isAttackSide);
}

void CompetitionPairPanel::addSpectatorCard(int side) {
    const auto& pair = G::s_competitionFightPair;
    const Player& player = pairedPlayer(side);
    const std::string name = player.name.str(), serverId = player.serverId.str();
    CCSprite* card = addCard(side, 235, {93, 120}, 151);
    if (Competition::isNeedShowServerId(serverId)) addLabel(card, serverId, {middle(card).x, 302}, Sand);

    const bool isPicked = m_setting.listRound;
    // Four or more results need more width, so the row moves 60 to the left.
    const float shift = isPicked && player.resultCount >= 4 ? -60 : 0;
    // A list round counts as one of 8 rounds: list round 4 gives order 3, the same as round 6 of
    // 10.
    const std::string roundName = isPicked ? Competition::getCurrrentRoundName(m_setting.listRound, 8)
                                           : Competition::getCurrrentRoundName(pair.round, pair.roundCount);
    addLabel(card, roundName, {-230 + shift, 80}, Competition::Ash, AlignRight);
    // Records use the tournament's numbering, not the list round.
    const int round = m_setting.isFinished ? m_setting.finishedRound : pair.round;
    for (int game = 0; game < std::min<int>(player.resultCount, isPicked ? 5 : 3); ++game) {
        // The latest game is in the lowest bit. With three results and the bits 101, game 1 reads
        // bit 2 and is won, game 2 reads bit 1 and is lost, and game 3 reads bit 0 and is won.
        const int bit = player.resultCount - 1 - game;
        const bool isWon = bit < 5 && (player.resultBits >> bit & 1);
        addLabelBtn(m_menu, 22 + 2 * game + side,
                    game_str(isWon ? "dialog.competition.text64" : "dialog.competition.text66"),
                    {cardX(side) + shift + 45 * float(game), -60}, isWon ? Green : Red)
            ->setCallback([=, this](CCObject*) {
                // Passes the search itself instead of its result, so that `replay` can repeat it
                // after loading new records. Records count games from 1, the loop from 0.
                replay([=] { return Competition::getReportIdBy(serverId, name, round, game + 1); });
            });
    }
    // One cheer per pair: `cheered` removes the button from both cards. Cheering also ends with
    // the first match.
    if (!pair.cheered && isPairComplete() && m_setting.isBeforeFirstMatch && !m_setting.isFinished)
        addTextBtn(m_menu, {18 + side, "c47", "dialog.competition.text51", {cardX(side), -110}, White, 16},
                   [this, side](CCObject*) { cheer(side); });
}

// If the battle's report is unknown, loads the records again: the battle may have ended since they were loaded.
void CompetitionPairPanel::replay(const std::function<uint64_t()>& reportId) {
    if (const uint64_t known = reportId()) return Competition::replay(known);
    // The wait comes first, then the request, which also empties the old records. The search runs
    // again once all parts have arrived.
    await({S_2_C_COMPETITION_BATTLE_RECORD_END}, [reportId] { Competition::replay(reportId()); });
    Competition::askForRecords(m_setting.lvlRangeType);
}

void CompetitionPairPanel::tickTime(float) {
    CCLabel* label = m_robTimeLabels[size_t(m_rob.side)];
    if (!label) return;
    const int64_t left = m_rob.endTime - Competition::now();
    label->setVisible(left >= 0);
    // At 0 the label still shows "00:00", and it disappears a second later. A bid sets at most 30
    // seconds, so the minutes can stay fixed; below 10 a zero is added.
    if (left >= 0) label->setString((left < 10 ? "00:0" : "00:") + to_str(left));
}

void CompetitionPairPanel::rob(int side) {
    m_rob.side = side;
    // A new bid has to wait until the countdown of the last one is over.
    if (m_rob.endTime > Competition::now()) return refuse("dialog.competition.error9");
    if (highestRob() >= MostRobbed) return refuse("dialog.competition.error10");
    // If the higher of the two bids is 15, the next one costs 20.
    const auto bid = [] { return highestRob() + RobStep; };  // rises if the opponent bids meanwhile
    ask([this] {
        // The countdown starts when the player confirms, without waiting for the answer.
        m_rob.endTime = Competition::now() + 30;
        // Nothing to do here: `attackSideTaken` is what applies the notice to the pair.
        await({S_2_C_COMPETITION_ROB_ATTACK_SIDE_NOTICE}, [] {});
        Competition::send(Packet_C2S_CompetitionRobAttackSide{m_setting.lvlRangeType});
    })
        ->setStr(game_str("dialog.competition.dlg1", bid()))
        ->whilePriced(bid, [this, side] { rob(side); });
}
void CompetitionPairPanel::attackSideTaken() {
    for (int side : {0, 1}) {
        Player &winner = pairedPlayer(side), &other = pairedPlayer(1 - side);
        // The notice names the winner, who can be on either side. If the name fits neither player,
        // nothing changes.
        if (winner.name != G::s_competitionRobAttackSideNotice.name) continue;
        // `highestRob` looks at both players, so it must be read before the loser's bid is reset
        // below. From 55 the bid rises to 60 and stays there.
        winner.robValue = uint8_t(std::min(highestRob() + RobStep, MostRobbed));
        winner.isAttackSide = 1;
        // The loser gives up both the attack side and the price paid for it.
        other.robValue = other.isAttackSide = 0;
        return createBattleInfo();
    }
}

void CompetitionPairPanel::inspire(int side) {
    const auto& counts = pairedPlayer(side).inspireCounts;
    if (G::charInfo.gold <= 1) return refuse("dialog.competition.error4");
    // One kind at its limit doesn't stop the player, because the answer decides which kind is
    // raised.
    if (counts[0] == MostInspired && counts[1] == MostInspired) return refuse("dialog.competition.error6");
    const auto answered = [this, side] {
        const uint8_t result = G::s_competitionInspireRes.result;
        // 0 and 1 are successes and tell which count to raise. Anything higher is a failure.
        if (result > 1) return refuse("dialog.competition.error5");
        toast(game_str("dialog.competition.text80"));
        ++pairedPlayer(side).inspireCounts[result];
        createBattleInfo();
    };
    Competition::request(*this, Packet_C2S_CompetitionInspire{m_setting.lvlRangeType}, S_2_C_COMPETITION_INSPIRE_RES,
                         answered);
}

void CompetitionPairPanel::cheer(int side) {
    const auto& pair = G::s_competitionFightPair;
    // Built before the question appears, so the cheer goes to the player who was on the card at
    // that time, even if another pair is loaded meanwhile.
    const Packet_C2S_CompetitionCheer message{m_setting.lvlRangeType, pairedPlayer(side).serverId,
                                              pairedPlayer(side).name};
    ask([this, side, message] {
        sendCheer(side, message);
    })->setStr1(game_str("dialog.competition.dlg2", Competition::cheerCostText(pair.round, pair.roundCount)));
}
void CompetitionPairPanel::sendCheer(int side, const Packet_C2S_CompetitionCheer& message) {
    const auto& pair = G::s_competitionFightPair;
    // Checks each cost after the player has confirmed. The first one that can't be paid stops the
    // cheer before anything is sent.
    for (const auto& cost : Competition::getCheerCost(pair.round, pair.roundCount)) {
        // The total is 64 bits wide but the function takes an int, so 3000000000 is passed as
        // `INT_MAX` instead of wrapping around to a negative number.
        const std::string lacking =
            CCDataTools::getCostInfoEnough(cost.type, int(std::min<int64_t>(cost.total(), INT_MAX)), -1);
        if (!lacking.empty()) return refuse("dialog.competition.error11", lacking);
    }
    Competition::request(*this, message, S_2_C_COMPETITION_CHEER_RES, [this, side] {
        if (G::s_competitionCheerRes.result != 1) return refuse("dialog.competition.error8");
        toast(game_str("dialog.competition.text81"));
        ++pairedPlayer(side).cheerCount;
        // Updates the shared pair without loading it again. The redraw then shows the new count
        // and leaves out both cheer buttons.
        G::s_competitionFightPair.cheered = 1;
        createBattleInfo();
    });
}
