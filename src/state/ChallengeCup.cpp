#include "state/ChallengeCup.h"

#include "net/Until.h"
#include "state/challenge_cup.h"
#include "state/GlobelValue.h"

const ChallengeCup* ChallengeCup::of(int cupType) {
    // clang-format off
    static const ChallengeCup cups[] = {
        {G::challengeTop64, G::challengeCdTime, G::challengePlayers, G::challengePlayerPos,
         {&G::challengeBattles32, &G::challengeBattles16, &G::challengeBattles8, &G::challengeBattles4,
          &G::challengeBattles2},
         G::challengeBattles1, G::nativeCupBattle, G::challengeChipPlayers, G::challengeDareChallenger,
         G::challengeDareTime, G::challengeDarePos, G::challengeCupReward, G::isOutChallenge, G::s_isChallenge},
        {G::challengeKingTop64, G::challengeKingCdTime, G::challengeKingPlayers, G::challengeKingPlayerPos,
         {&G::challengeKingBattles32, &G::challengeKingBattles16, &G::challengeKingBattles8, &G::challengeKingBattles4,
          &G::challengeKingBattles2},
         G::challengeKingBattles1, G::nativeKingCupBattle, G::challengeKingChipPlayers, G::challengeDareKingChallenger,
         G::challengeKingDareTime, G::challengeKingDarePos, G::challengeCupKingReward, G::isOutKingChallenge,
         G::s_isKingFight}};
    // clang-format on
    return cupType == 0 || cupType == 1 ? &cups[cupType] : nullptr;
}

ChallengeCup::Fights ChallengeCup::fightsOf(int round) const {
    if (round < Final) return *rounds[size_t(round)];
    return final.round ? Fights{final} : Fights{};
}
void ChallengeCup::forgetField() const { forget(players, playerPos); }
void ChallengeCup::forgetFights() const {
    for (Fights* round : rounds) round->clear();
    forget(final, loadedRounds, isOut);
}
