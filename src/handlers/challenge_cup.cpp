/*
 * Runs the client's side of two tournaments, the challenge cup (type 0) and the king's cup. State
 * that belongs to one cup lives in its `ChallengeCup`, which is found by the type in the message,
 * while `G::challengeCupInfo` describes only the cup whose dialog was opened last. Many functions
 * therefore update the two separately, the second only after `isEntered`. A registration clears
 * the field and the fights, then names fill the places, and fights remove the losers again. Stakes
 * are counted for each round beside this.
 */
#include "state/challenge_cup.h"

#include "app/DebugLog.h"
#include "config/ReportKind.h"
#include "net/Handlers.h"
#include "net/messages/character.h"
#include "net/messages/generals.h"
#include "state/CCDataUitls.h"
#include "state/ChallengeCup.h"
#include "state/chat.h"
#include "state/GlobelValue.h"

using namespace Protocol;

namespace {

using CupInfo = Packet_S2C_EnterChallengeCup;

// True if `challengeCupInfo` is about this cup. It only describes the cup whose dialog the player has opened last.
bool isEntered(uint8_t cupType) { return cupType == G::challengeCupInfo.cupType; }

// Stores the number of stakes on a player in the round `status`. The later rounds begin with the same number.
void countStakesFrom(int status, uint32_t count, ChipChallengeInfo& stakes) {
    // `LastEight` fills from index 0 and the status after it from index 1, so the numbers of
    // earlier rounds stay. The check also keeps the index in range, and any other status changes
    // nothing.
    if (status >= CupInfo::LastEight && status <= CupInfo::LastTwo)
        std::fill(stakes.counts.begin() + (status - CupInfo::LastEight), stakes.counts.end(), count);
}

void enter_challenge_cup(const CupInfo& message) {
    const ChallengeCup* cup = ChallengeCup::of(message.cupType);
    // An unknown type has no cup. The other functions here check this in the same way before they
    // touch a cup's state.
    if (!cup) return;
    cup->forgetField();
    // The message lists the stakes anew, so names that it leaves out must go.
    cup->stakes.clear();
    for (ChipChallengeInfo stakes : message.stakes) {
        // Picks the number for the current round: status 4 gives index 1, while anything below 3
        // gives 0 and anything above 5 gives 2. The number is passed by value, so filling the
        // array can't change it halfway. The loop works on a copy of each entry, which leaves the
        // message as it was.
        countStakesFrom(message.status, stakes.counts[size_t(std::clamp(message.status - 3, 0, 2))], stakes);
        cup->stakes[stakes.name.str()] = stakes;
    }
}

// Stores whether the player has joined the cup, and resets his stage.
void setJoined(bool joined) {
    G::challengeCupInfo.joined = joined;
    G::challengeCupInfo.myStage = joined ? 0 : NoCupPlace;
}

void challenge_cup_result(const Packet_S2C_ChallengeCupResult& message) {
    CupInfo& info = G::challengeCupInfo;
    if (isEntered(message.cupType)) {
        info.status = message.status;
        info.closedTime = message.closedTime;
        info.roundTime = message.roundTime;
        info.applyTime = message.applyTime;
        info.spareTime = message.spareTime;
        // A registration opens a new cup, so the stake and the entry from the last one no longer
        // count.
        if (message.status == CupInfo::Registration) {
            forget(info.stakeSettled, info.staked, info.stakedName);
            setJoined(false);
        }
    }
    const ChallengeCup* cup = ChallengeCup::of(message.cupType);
    if (!cup) return;
    // From here on the cup's own state changes, even if its dialog isn't the one opened last.
    // Statuses between `Registration` and `Closed` leave `isRunning` as it is.
    if (message.status == CupInfo::Closed) cup->isRunning = false;
    if (message.status != CupInfo::Registration) return;
    cup->forgetField();
    cup->forgetFights();
    cup->isRunning = true;
}

void join_challenge_cup(const Packet_S2C_JoinChallengeCup& message) {
    // Only result 0 means that the player is in. After any other result, his place and stage stay
    // untouched.
    if (message.result != 0) return;
    if (isEntered(message.cupType)) setJoined(true);
    if (const ChallengeCup* cup = ChallengeCup::of(message.cupType)) cup->top64.myPos = message.place;
}

void request_top64(const Packet_S2C_RequestTop64& message) {
    debugLog("My Pos %d", message.myPos);
    const ChallengeCup* cup = ChallengeCup::of(message.cupType);
    if (!cup) return;
    // A shorter list would otherwise leave old cooldowns at the higher places.
    cup->cdTime.clear();
    cup->top64 = message;
    // The cooldowns move to `cdTime`, with their position in the message as the key: three of them
    // get 0, 1 and 2. The copy in `top64` is emptied.
    cup->top64.coolDowns.clear();
    for (int32_t place = 0; const CoolDown& coolDown : message.coolDowns) cup->cdTime[place++] = coolDown;
}

void challenge_count(const Packet_S2C_ChallengeCount& message) {
    // Changes only the number. The cooldowns themselves are in `cdTime`.
    if (const ChallengeCup* cup = ChallengeCup::of(message.cupType)) cup->top64.coolDowns.count = message.count;
}

void dare_challenger(const Packet_S2C_DareChallenger& message) {
    // Only two outcomes change the player's place: side 1 with result 1 costs him his place, and
    // side 0 with result 0 wins him one. After the other combinations, he stays where he is.
    const bool isOusted = message.side == 1 && message.result == 1, hasTaken = message.side == 0 && message.result == 0;
    if (isEntered(message.cupType)) {
        if (isOusted || hasTaken) setJoined(hasTaken);
        // The table registers this message as unmarked, so the flag is set here, and only for the
        // cup that the player has open.
        G::s2c_msg[S_2_C_DARE_CHALLENGER] = true;
    }
    const ChallengeCup* cup = ChallengeCup::of(message.cupType);
    if (!cup) return;
    cup->dare = message;
    cup->dareTime = message.coolDown;
    // Must come before the next line, which copies `darePos`. A player who is ousted thus gets
    // `NoCupPlace`, and one who has won gets the place he dared.
    if (isOusted) cup->darePos = NoCupPlace;
    if (isOusted || hasTaken) cup->top64.myPos = cup->darePos;
}

void challenge_name(const Packet_S2C_ChallengeName& message) {
    const ChallengeCup* cup = ChallengeCup::of(message.cupType);
    if (!cup) return;
    for (const ChallengerInfo& holder : message.holders) {
        // The two maps mirror each other, one from place to player and one from name to place.
        // `cup_battle_info` finds the place of a loser through the second, so fill both together.
        cup->players[holder.pos] = holder;
        cup->playerPos[holder.name.str()] = holder.pos;
    }
}

void announceOwnCupFight(uint8_t cupType, const ChallengeBattleInfo& fight) {
    G::hasKingReport = true;
    G::kingReportCup = cupType;
    G::kingreportId = int64_t(fight.reportId);
    G::kingReportType = fight.round;
    // Single generals fight in the challenge cup, whole armies in the king's cup.
    CCDataUitls::addSelfBattleReport(cupType == 0 ? ReportKind::Duel : ReportKind::Battle,
                                     CCDataUitls::convertReportIdToStr(fight.reportId), fight.winnerName.str(),
                                     fight.loserName.str());
}

void cup_battle_info(const Packet_S2C_CupBattleInfo& message) {
    const ChallengeCup* cup = ChallengeCup::of(message.cupType);
    if (!cup) return;
    const std::string own = G::accinfo.roleName.str();
    for (const ChallengeBattleInfo& fight : message.fights) {
        // The round becomes a bit number and an index below, so rounds after the final must be
        // left out first.
        if (fight.round > ChallengeCup::Final) continue;
        const std::string winner = fight.winnerName.str(), loser = fight.loserName.str();
        // One bit for each round: round 2 sets the value 4.
        cup->loadedRounds |= uint8_t(1 << fight.round);
        if (loser == own) cup->isOut = true;
        // Winning round 2 leads to stage 3. The maximum keeps the stage from falling when an
        // earlier fight arrives later.
        if (uint8_t& stage = G::challengeCupInfo.myStage; winner == own && isEntered(message.cupType))
            stage = std::max(stage, uint8_t(fight.round + 1));
        if (!G::isFirstInKingReport && !loser.empty() && (loser == own || winner == own))
            announceOwnCupFight(message.cupType, fight);
        // Taking the name out of the map gives the place to clear. If the same fight arrives
        // again, the name is gone and nothing happens.
        if (const auto place = cup->playerPos.extract(loser)) cup->players[place.mapped()].reset();
        if (fight.round == ChallengeCup::Final) {
            // The final is a single fight with its own field, so it mustn't go on to the lists of
            // the rounds.
            cup->final = fight;
            continue;
        }
        // The same fight can arrive again, so replace a known one.
        ChallengeCup::Fights& round = *cup->rounds[fight.round];
        // A player wins at most one fight in a round, so the winner identifies the fight. Fights
        // without a winner can't be told apart in this way and are only added.
        if (!winner.empty()) std::erase_if(round, [&](auto& one) { return one.winnerName == fight.winnerName; });
        round.push_back(fight);
    }
}
// Ends a batch of fights. Until the first batch is complete, the flag keeps old fights from being
// announced as news.
void cup_battle_info_end(uint32_t, Rorize::Buffer&) { G::isFirstInKingReport = false; }

void chip_money(const Packet_S2C_ChipMoney& message) {
    if (message.result == 0)
        G::challengeCupInfo.staked = 1;
    else
        G::challengeCupInfo.stakedName = {};
}

void chip_in_count(const Packet_S2C_ChipInCount& message) {
    const ChallengeCup* cup = ChallengeCup::of(message.cupType);
    if (!cup) return;
    // The first stake on a player creates his entry, so the name is stored along with the number.
    ChipChallengeInfo& stakes = cup->stakes[message.name.str()];
    stakes.name = message.name;
    countStakesFrom(message.status, message.count, stakes);
}

void chip_in_stat(const Packet_S2C_ChipInStat& message) {
    G::challengeCupInfo.stakeSettled = message.settled != 0;
    // Only a settled stake goes on to the statistics and sets the message flag. The table leaves
    // this message unmarked for that reason.
    if (!message.settled) return;
    G::challengeChipStat = G::challengeCupInfo.status;
    G::s2c_msg[S_2_C_CHIP_IN_STAT] = true;
}

void get_challengecup_reward(const Packet_S2C_GetChallengeCupReward& message) {
    if (const ChallengeCup* cup = ChallengeCup::of(message.cupType)) cup->reward = message;
    if (isEntered(message.cupType)) G::challengeCupInfo.stakeSettled = 1;
}

void set_main_general(const Packet_S2C_SetMainGeneral& message) {
    if (message.result == 0) G::allGeneralInfo.mainGeneralId = message.generalId;
}

}  // namespace

// The names and the fights can arrive in many parts. The parts are unmarked, and the message that
// ends them is marked, so a waiting screen reacts once the list is complete.
static const Handlers NAMELESS{
    keep<&G::challengeCupInfo, enter_challenge_cup>(S_2_C_ENTER_CHALLENGE_CUP),
    take<challenge_cup_result>(S_2_C_CHALLENGE_CUP_RESULT),
    keep<&G::challengeJoin, join_challenge_cup>(S_2_C_JOIN_CHALLENGE_CUP),
    take<request_top64>(S_2_C_REQUEST_TOP64),
    take<challenge_count>(S_2_C_CHALLENGE_COUNT),
    unmarked(take<dare_challenger>(S_2_C_DARE_CHALLENGER)),
    mark(S_2_C_CHALLENGE_NAME_BEGIN),
    unmarked(take<challenge_name>(S_2_C_CHALLENGE_NAME)),
    mark(S_2_C_CHALLENGE_NAME_END),
    unmarked(take<cup_battle_info>(S_2_C_CUP_BATTLE_INFO)),
    takeBytes<cup_battle_info_end>(S_2_C_CUP_BATTLE_INFO_END),
    keep<&G::chipMoney, chip_money>(S_2_C_CHIP_MONEY),
    unmarked(take<chip_in_count>(S_2_C_CHIP_IN_COUNT)),
    unmarked(take<chip_in_stat>(S_2_C_CHIP_IN_STAT)),
    keep<&G::g_autoChipMoneyState>(S_2_C_AUTO_CHIP_MONEY_STATE),
    take<get_challengecup_reward>(S_2_C_GET_CHALLENGECUP_REWARD),
    take<set_main_general>(S_2_C_SET_MAIN_GENERAL),
};
static const Until NAMELESS(AnotherRole, G::s_isChallenge, G::s_isKingFight);

static const Until NAMELESS(EachLogin, [] {
    // Uses both cups without a check, so `ChallengeCup::of` must know the types 0 and 1.
    for (const ChallengeCup* cup : {ChallengeCup::of(0), ChallengeCup::of(1)}) {
        cup->forgetField();
        cup->forgetFights();
        forget(cup->top64, cup->stakes);
    }
});
static const Until NAMELESS(EachLogin, G::challengeCupInfo, G::nativeCupBattle, G::nativeKingCupBattle,
                            G::challengeCdTime, G::challengeKingCdTime);
static const Until NAMELESS(AnotherRole, G::challengeDareTime, G::challengeKingDareTime, G::challengeDarePos,
                            G::challengeKingDarePos, G::hasKingReport, G::isFirstInKingReport);
