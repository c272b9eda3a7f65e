// The casino: the banker throws three dice, and the player may try to beat them.
#include "features/travel_board/CTravelButtonLayer.h"
#include "features/travel_board/CTravelLayer.h"
#include "net/Mark.h"
#include "state/travel_board.h"
#include "ui/CCComfirmDialog.h"
#include "ui/CCOKDialog.h"

using namespace Protocol;

// One byte holds one die, and the highest byte is ignored: 0x030506 becomes 3, 5, 6.
static std::array<uint8_t, 3> unpackDice(uint32_t dice) {
    return {uint8_t(dice >> 16), uint8_t(dice >> 8), uint8_t(dice)};
}
static int sumOfDice(std::array<uint8_t, 3> dice) { return dice[0] + dice[1] + dice[2]; }

void CTravelLayer::openCasino() {
    // Clearing the last gain matters for `offerThrow` and `declineThrow`, which take any amount
    // other than 0 as money to collect.
    m_gambleDoubleCount = m_playerDiceSum = 0;
    G::s_winGamble = {};
    askOutcome(Packet_C2S_Gamble{BankerThrows}, S_2_C_GAMBLE, &CTravelLayer::ProcessGambling);
}
void CTravelLayer::resumeCasino() {
    const auto& world = G::s_enterTravelWorld;
    // Three dice give 3 to 18. A sum of 0 means that this side hasn't thrown yet.
    const auto isThrow = [](int sum) { return sum >= 3 && sum <= 18; };
    m_pcDiceSum = sumOfDice(unpackDice(world.bankerDice));
    m_playerDiceSum = sumOfDice(unpackDice(world.playerDice));
    G::s_winGamble = {0, world.gambleCash};  // replaces the result of the last game
    if (world.isGambling != 1) return sendGetRewardCmd();
    m_isFirstEnter = false;
    if (isThrow(m_pcDiceSum) && m_playerDiceSum == 0) {
        // Fills in the message that `ProcessGambling` reads, as if the banker's throw had just
        // arrived. The player then gets the offer again.
        G::s_gamble = {BankerThrows, unpackDice(world.bankerDice)};
        runAction(Do::call(this, &CTravelLayer::ProcessGambling));
    } else if (isThrow(m_pcDiceSum) && isThrow(m_playerDiceSum)) {
        // Both sides have thrown, so only the result is left to show. If `gambleCash` is 0, the
        // amount is calculated from the two sums.
        runAction(Do::call(this, &CTravelLayer::processGambleResult));
    } else {
        enablePanel();
    }
}

// Handles the throws of both sides. It stores the sum before the dice are shown, because the
// callbacks use it: the banker's throw leads to the offer, the player's to the wait for the
// result.
void CTravelLayer::ProcessGambling() {
    const Packet_S2C_Gamble& thrown = G::s_gamble;
    if (thrown.thrower > PlayerThrows) return enablePanel();
    const bool isBanker = thrown.thrower == BankerThrows;
    (isBanker ? m_pcDiceSum : m_playerDiceSum) = sumOfDice(thrown.dice);
    panel().showCasinoDice(isBanker, thrown.dice,
                           {this, isBanker ? &CTravelLayer::offerThrow : &CTravelLayer::playerDiceShown});
}
void CTravelLayer::offerThrow() {
    auto* box = make<CCOKDialog>(CCOKDialog::Agreed(this, &CTravelLayer::acceptThrow), game_str("rich.label.casino"),
                                 game_str("rich.label.ok"),
                                 game_str(G::s_winGamble.gambleAmount ? "rich.label.getcash" : "rich.label.cancel"));
    box->setStr2(game_str("rich.alert.gamble1", m_pcDiceSum, Board::doubled(100000, m_gambleDoubleCount)));
    addToScene(box->setOnCancel({this, &CTravelLayer::declineThrow}), 100);
}
void CTravelLayer::acceptThrow() {
    ++m_gambleDoubleCount;
    // A timer left from an earlier `declineThrow` would take the mark that `awaitGambleResult`
    // needs for this throw.
    unschedule(&CTravelLayer::getGambleCash);
    // Cleared before sending, so that an older result doesn't count as the result of this throw.
    G::s2c_msg[S_2_C_WIN_GAMBLE] = false;
    askOutcome(Packet_C2S_Gamble{PlayerThrows}, S_2_C_GAMBLE, &CTravelLayer::ProcessGambling);
}
void CTravelLayer::declineThrow() {
    enablePanel();
    // Without a gain there is nothing to collect, and the game simply ends.
    if (!G::s_winGamble.gambleAmount) return;
    G::s2c_msg[S_2_C_WIN_GAMBLE] = false;
    send(Packet_C2S_GetCambleCash());
    schedule(&CTravelLayer::getGambleCash);
}
// Runs each frame until the reply arrives or the player accepts another throw.
void CTravelLayer::getGambleCash(float) {
    if (!takeMark(S_2_C_WIN_GAMBLE)) return;
    unschedule(&CTravelLayer::getGambleCash);
    const std::string text = game_str("rich.alert.getGambleMoney", std::abs(int64_t(G::s_winGamble.gambleAmount)));
    addToScene(make<CCComfirmDialog>(nullptr, game_str("rich.label.casino"))->setStr2(text), 100);
}

// The three seconds begin only when the dice have been shown. Don't clear the mark here: the
// result may have arrived during the animation.
void CTravelLayer::playerDiceShown() {
    m_resultTime = 0;
    schedule(&CTravelLayer::awaitGambleResult);
}
// Waits up to three seconds for the server's result. If none arrives, the gain or loss is calculated from the dice.
void CTravelLayer::awaitGambleResult(float elapsed) {
    constexpr float patience = 3;
    // Checked before the time, so a result that arrives in the last frame still counts.
    const bool isTold = takeMark(S_2_C_WIN_GAMBLE);
    if (!isTold && (m_resultTime += elapsed) < patience) return;
    unschedule(&CTravelLayer::awaitGambleResult);
    // An amount of 0 makes `processGambleResult` calculate it, and the kind 0 leads to the normal
    // message about winning or losing.
    if (!isTold) G::s_winGamble = {};
    processGambleResult();
}
// A tie counts as lost. For banker 10, player 12 and level 50: (2 * 50000 + 10 * 100000) * 50 /
// 200 + 300000 = 575000. The division comes last, because 50 / 200 alone would be 0 in integers.
static int64_t reckonGamble(int banker, int player) {
    if (player <= banker) return 100000;
    // With a banker's sum below 6, the difference can be negative: 5 against 4 gives (-50000 +
    // 600000) before the level is applied.
    const int64_t base = std::max(banker, 6);
    return ((player - base) * 50000 + base * 100000) * G::mainLevel() / 200 + 300000;
}
// Each way out must lead to `enablePanel`, either at once or when the player closes the box.
// Otherwise the buttons would stay disabled.
void CTravelLayer::processGambleResult() {
    constexpr int64_t highestStake = 3200000;
    const auto [kind, told] = G::s_winGamble;
    const int64_t amount = told ? std::abs(int64_t(told)) : reckonGamble(m_pcDiceSum, m_playerDiceSum);
    const Callback<> over{this, &CTravelLayer::enablePanel};
    if (kind > 1) return over();
    // This kind has its own message and asks for no cash here, whatever the dice say.
    if (kind == 1) {
        ask(over)->setStr2(game_str("rich.alert.wingamble1", amount))->setOnCancel({this, &CTravelLayer::enablePanel});
        return;
    }
    const bool isWon = m_playerDiceSum > m_pcDiceSum;
    if (isWon) send(Packet_C2S_GetCambleCash());
    // At the highest stake, this message is sent even after a lost game, and a second time after a won one.
    if (amount == highestStake) send(Packet_C2S_GetCambleCash());
    auto* box =
        make<CCComfirmDialog>(CCComfirmDialog::Read(this, &CTravelLayer::enablePanel), game_str("rich.label.casino"));
    box->setStr2(
        game_str(isWon ? "rich.alert.wingamble" : "rich.alert.failgamble", m_pcDiceSum, m_playerDiceSum, amount));
    addToScene(box, 100);
}
