// Gives access to the state of one of the two challenge cups, which `GlobelValue` keeps in separate variables.
#pragma once
#include <map>
#include <optional>

#include "net/messages/challenge_cup.h"

struct ChallengeCup {
    static constexpr int Places = 64, Final = 5;
    using Fights = std::vector<Protocol::ChallengeBattleInfo>;

    // Null if the type is neither 0 nor 1.
    static const ChallengeCup* of(int cupType);
    // The known fights of a round. The first round is 0, the last one is `Final`.
    Fights fightsOf(int round) const;
    void forgetField() const;  // removes the players from all places
    void forgetFights() const;

    Protocol::Packet_S2C_RequestTop64& top64;
    std::map<int32_t, CoolDown>& cdTime;
    std::map<int32_t, std::optional<Protocol::ChallengerInfo>>& players;
    std::map<std::string, int32_t>& playerPos;
    std::array<Fights*, Final> rounds;
    Protocol::ChallengeBattleInfo& final;
    uint8_t& loadedRounds;
    std::map<std::string, Protocol::ChipChallengeInfo>& stakes;
    Protocol::Packet_S2C_DareChallenger& dare;
    CoolDown& dareTime;
    uint8_t& darePos;
    Protocol::Packet_S2C_GetChallengeCupReward& reward;
    bool &isOut, &isRunning;
};
