/*
 * Finds the player's own reward in either kind of group battle record, and writes its amounts as
 * text. Both searches compare the player's name at the start of a team name, and return a pointer
 * into the record, so the record has to outlive it.
 */
#include "ui/GroupReward.h"

#include "config/game_str.h"
#include "net/BattleRecords.h"
#include "net/messages/character.h"
#include "state/isPlayer.h"
#include "state/rewards.h"

static bool isOwnTeam(const std::string& team) { return isPlayer(playerOfTeam(team)); }

const BattleReward* ownReward(const GroupBattleData& battle) {
    const size_t attackers = battle.attackerTeams.size();
    // Rewards are matched by position, attackers first: with 2 attackers, reward 3 belongs to
    // defenderTeams[1]. The loop ends at the shorter of the two lists.
    for (size_t i = 0; i < battle.rewards.size() && i < attackers + battle.defenderTeams.size(); ++i)
        if (isOwnTeam((i < attackers ? battle.attackerTeams[i] : battle.defenderTeams[i - attackers]).name))
            return &battle.rewards[i];
    return nullptr;
}
const BattleReward* ownReward(const GroupBattleDataNew& battle) {
    for (const BattleReward& reward : battle.rewards) {
        // Here reward.first is the key of the team, and only attacker teams are searched.
        const auto team = battle.attackerTeams.find(int8_t(reward.first));
        if (team != battle.attackerTeams.end() && isOwnTeam(team->second.name)) return &reward;
    }
    return nullptr;
}

std::string rewardLine(const BattleReward& reward) {
    std::string won = game_str("battle.group.text12");
    auto count = [&](const std::string& name, int amount) { won += " " + name + "*" + to_str(amount) + " "; };
    // Gains of a type without reward info are left out.
    for (const BattleReward::Gain& gain : reward.gains)
        if (const CCXMLData kind = CCDataTools::getRewardInfo(gain.type)) count(kind.text("name"), gain.amount);
    if (reward.extraAmount) count(game_str("battle.group.text14"), reward.extraAmount);
    return won;
}
