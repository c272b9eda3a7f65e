// The part of CTravelLayer for the square where the traveller stops, and for the end of a lap.
#include <utility>

#include "config/lookups/city.h"
#include "features/city/BeforeBattle.h"
#include "features/travel_board/CTravelButtonLayer.h"
#include "features/travel_board/CTravelLayer.h"
#include "features/travel_board/TravelWindows.h"
#include "net/Mark.h"
#include "state/battles.h"
#include "state/presentation.h"
#include "state/rewards.h"
#include "state/travel_board.h"

using namespace Protocol;
using Board::showResultGreenMsg;

void CTravelLayer::sendGetRewardCmd() {
    const Packet_C2S_GetTravelResult result;
    if (!CCDataTools::getTravelInfoById(square().squareId)) return enablePanel();
    switch (square().squareKind) {
        case CCPathInfo::Inn:
        case CCPathInfo::BlackInn:
            if (Board::isOwnInn(uint32_t(square().squareId))) return enablePanel();
            return askOutcome(result, S_2_C_PAY_TAXES, &CTravelLayer::ProcessInn);
        case CCPathInfo::Robber: return askBattle(&CTravelLayer::ProcessBattlePirate);
        case CCPathInfo::Treasure: return askOutcome(result, S_2_C_MEET_TREASURE, &CTravelLayer::ProcessTreasure);
        case CCPathInfo::Adventure: return askOutcome(result, S_2_C_MEET_ADVENTURE, &CTravelLayer::ProcessRandomRes);
        case CCPathInfo::Animal: return askBattle(&CTravelLayer::ProcessBattleAnimal);
        case CCPathInfo::Casino: return openCasino();
        case CCPathInfo::Relay: return askOutcome(result, S_2_C_ARRIVE_STAGE, &CTravelLayer::ProcessMove);
        case CCPathInfo::Buff:
            m_stepsBeforeBuff = m_hero.stepsDone();
            return askOutcome(result, S_2_C_MEET_BUFF, &CTravelLayer::ProcessBuffer);
        case CCPathInfo::KaoShang: return askOutcome(result, S_2_C_MEET_REWARD_ORDER, &CTravelLayer::ProcessToken);
        default: return enablePanel();
    }
}

void CTravelLayer::awaitOutcome(uint32_t reply, void (CTravelLayer::*outcome)()) {
    G::s2c_msg[reply] = false;
    if (reply == m_lateReply) unschedule(&CTravelLayer::pollLateOutcome);
    m_awaitedReply = reply;
    m_outcome = outcome;
    m_outcomeHoldsPanel = true;
    panel().setAwaitsReply(true);
    schedule(&CTravelLayer::pollOutcome);
}
// True if the server has refused the battle. Then `takeMark(S_2_C_BATTLE_RES)` stays false.
static bool isBoardBattleRefused() { return G::s_battleRes.result > 1 || G::s2c_msg[S_2_C_BATTLE_FAILED]; }

// True if the reply contains the toll of another inn. It may arrive late, when the traveller is already on the next
// one.
static bool isTollOfAnotherInn(uint32_t reply, int squareId) {
    const uint32_t tolled = G::s_payTaxes.squareId;
    return reply == S_2_C_PAY_TAXES && tolled != uint32_t(squareId) && Board::houseOf(tolled);
}

void CTravelLayer::pollOutcome(float elapsed) {
    // Don't handle a late reply about the casino while the player makes his next throw. Otherwise the casino's game
    // would open during the throw.
    if (m_awaitedReply == S_2_C_GAMBLE && !m_outcomeHoldsPanel && !panel().panelEnabled) return;
    const bool hasArrived = takeMark(m_awaitedReply) && !isTollOfAnotherInn(m_awaitedReply, square().squareId);
    const bool isRefused = m_awaitedReply == S_2_C_BATTLE_RES && isBoardBattleRefused();
    if (!hasArrived && !isRefused) {
        if (m_isFirstEnter && (m_firstEnterTime += elapsed) >= 3) endFirstEnter();
        return;
    }
    unschedule(&CTravelLayer::pollOutcome);
    const bool isResumed = std::exchange(m_isFirstEnter, false);
    const bool isHeld = std::exchange(m_outcomeHoldsPanel, false);
    if (hasArrived && m_awaitedReply == S_2_C_GAMBLE) {
        // The game in the casino enables the buttons again when it is over.
        panel().panelEnabled = false;
        panel().setAwaitsReply(false);
    } else if (isHeld) {
        enablePanel();
    }
    const auto outcome = std::exchange(m_outcome, nullptr);
    if (hasArrived) return (this->*outcome)();
    if (!isResumed && takeMark(S_2_C_BATTLE_FAILED)) BeforeBattle::tellRefusal(this);
}
void CTravelLayer::pollLateOutcome(float) {
    if (!takeMark(m_lateReply)) return;
    unschedule(&CTravelLayer::pollLateOutcome);
    (this->*m_lateOutcome)();
}
// The server hasn't answered the first request of this visit, probably because the last turn was complete. So let the
// player throw the dice.
void CTravelLayer::endFirstEnter() {
    m_isFirstEnter = false;
    if (std::exchange(m_outcomeHoldsPanel, false)) enablePanel();
}

// Rewards

static std::string travelRewardText(const TravelRewardInfo& reward) {
    const int amount = reward.rewardAmount;
    switch (reward.rewardKind) {
        case Reward::Silver: return game_str("rich.label.get", amount);
        case Reward::Merit: return game_str("rich.label.get5", CCDataTools::getBuildRewardValue(Reward::Merit, amount));
        case Reward::Food: return game_str("rich.label.get1", amount);
        case Reward::Souls: return game_str("rich.label.get3", amount);
        case Reward::DefencePoints: return game_str("rich.label.get2", amount);
        case Reward::RewardOrders: return game_str("rich.label.get4", amount);
        default: return "";
    }
}
void CTravelLayer::ProcessTreasure() { showResultGreenMsg(travelRewardText(G::s_meetTreasure.reward)); }
void CTravelLayer::ProcessToken() {
    showResultGreenMsg(game_str("rich.label.get4", G::s_meetRewardOrder.rewardAmount));
}
void CTravelLayer::ProcessMove() {
    int16_t& left = G::s_enterTravelWorld.leftTimes;
    left = int16_t(left + int16_t(G::s_arriveStage.extraThrows));
    showResultGreenMsg(game_str("rich.label.crosspostage", G::s_arriveStage.extraThrows));
}
void CTravelLayer::ProcessBuffer() {
    G::s_enterTravelWorld.buffState = G::s_meetBuff.buffKind;
    m_hero.meetBuff(G::s_meetBuff.buffKind, m_hero.stepsDone() - m_stepsBeforeBuff);
}

void CTravelLayer::sendMoveOverCmd() {
    // While the reply about the previous lap is expected, `request` wouldn't send this message again. So wait until the
    // reply has arrived or counts as lost.
    const auto isFree = [this] { return !isAsking(S_2_C_ARRIVE_TERMINAL); };
    if (!isFree())
        return when(
            isFree, [this] { sendMoveOverCmd(); }, Quietly);
    request(Packet_C2S_GetTerminalReward(), {S_2_C_ARRIVE_TERMINAL}, &CTravelLayer::ProcessEmpty, Quietly);
}
void CTravelLayer::ProcessEmpty() {
    std::vector<std::string> lines;
    for (const TravelRewardInfo& reward : G::s_arriveTerminal.rewards)
        if (std::string line = travelRewardText(reward); !line.empty()) lines.push_back(std::move(line));
    if (!lines.empty()) addToScene(make<CTravelOverResult>(lines), 57);
    // When the board opens, the game requests the outcome of the square, and then any rewards that are still due for
    // the last lap. If only the rewards arrive, the turn on that square was already complete.
    if (m_isFirstEnter && m_awaitedReply != S_2_C_GAMBLE) endFirstEnter();
}

// Returns nothing if the tables lack this item, etching or famous person.
static std::optional<std::string> adventureGiftText(const CCXMLData& gift) {
    using CCDataTools::getRewardIconPathAndNameAndCount;
    const int type = gift.number("costType"), value = gift.number("value");
    const int64_t amount = value * CCDataTools::growthOfReward(gift);
    const bool isNamed = type == Reward::Item || type == Reward::FamousPerson || Reward::isEtching(type);
    const Reward given = type == Reward::Item ? getRewardIconPathAndNameAndCount(type, value)
                         : type == Reward::FamousPerson
                             ? getRewardIconPathAndNameAndCount(type, value, gift.number("rate"))
                         : Reward::isEtching(type) ? getRewardIconPathAndNameAndCount(type, gift.number("rank"), amount)
                                                   : Reward::ofType(type, amount);
    if (given.name.empty()) return isNamed ? std::nullopt : std::optional<std::string>("");
    if (type == Reward::Item) return game_str("rich.label.get6", given.name);
    return game_str("rich.label.get11", given.name, given.count);
}
void CTravelLayer::ProcessRandomRes() {
    const CCXMLData person = CCDataTools::getTravelNPCInfoById(G::s_meetAdventrue.npcId);
    const auto gift = adventureGiftText(person.childAt("", 1));
    if (!person || !gift) return;
    addToScene(make<showLayer2>("Image/" + person.text("icon"), person.text("name"), person.child().text("TextValue")),
               56);
    showResultGreenMsg(*gift);
}

// Robbers and animals

void CTravelLayer::askBattle(void (CTravelLayer::*outcome)()) {
    unschedule(&CTravelLayer::battleScrupulousCallback);
    G::s_battleRes.result = 0;
    G::s2c_msg[S_2_C_BATTLE_FAILED] = G::s2c_msg[S_2_C_GET_ANIMAL_REWARD] = false;
    askOutcome(Packet_C2S_TravelBattle{uint8_t(square().squareKind)}, S_2_C_BATTLE_RES, outcome);
}
static void showAnimalRewards() {
    static constexpr const char* keys[]{"rich.label.get12", "rich.label.get13", "rich.label.get14"};
    for (const auto& [kind, amount] : G::s_getAnimalReward.rewards)
        if (kind >= Reward::Bun && kind <= Reward::Wine) showResultGreenMsg(game_str(keys[kind - Reward::Bun], amount));
}
void CTravelLayer::ProcessBattleAnimal() {
    G::s_BattleResult = -1;  // -1 until the download of the report has ended
    Board::beginBattle();
    const auto awaitRewards = [this] {
        if (G::s_BattleResult != 1) return;
        const auto take = [] {
            takeMark(S_2_C_GET_ANIMAL_REWARD);
            showAnimalRewards();
        };
        when([] { return G::s2c_msg[S_2_C_GET_ANIMAL_REWARD]; }, take, Quietly);
    };
    when([] { return G::s_BattleResult != -1; }, awaitRewards, Quietly);
}
void CTravelLayer::getRobberBattleReward() {
    if (const int amount = Board::robberReward()) showResultGreenMsg(game_str("rich.label.get18", amount));
}
