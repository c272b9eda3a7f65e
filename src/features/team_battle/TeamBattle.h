// Functions that the dialogs of the team battle share.
#pragma once
#include <vector>

#include "engine/CCLayer.h"

namespace TeamBattle {

// Makes the backdrop of a dialog darker than usual.
inline void darken(CCNode* backdrop) { static_cast<CCLayerColor*>(backdrop)->setOpacity(150); }

struct RewardTier {
    int32_t rankFrom = 0, rankTo = 0;
    int32_t teamMerit = 0, teamFeats = 0;      // for every member
    int32_t leaderMerit = 0, leaderFeats = 0;  // for the leader in addition
};
// Reads the rewards from the details of the event. The best ranks come first.
std::vector<RewardTier> rewardTiers();
// All amounts are 0 if no tier contains the rank.
RewardTier rewardOf(int32_t rank);

// Replays a fight from its report. The fight is either a group battle of two teams or a duel.
void replay(uint64_t reportId, bool isGroupBattle);

}  // namespace TeamBattle
