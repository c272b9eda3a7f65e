// What the dialogs of the team battle share.
#pragma once
#include <vector>

#include "engine/CCLayer.h"

namespace TeamBattle {

// They dim the screen more than others do.
inline void darken(CCNode* backdrop) { static_cast<CCLayerColor*>(backdrop)->setOpacity(150); }

struct RewardTier {
    int32_t rankFrom = 0, rankTo = 0;
    int32_t teamMerit = 0, teamFeats = 0;      // for every member
    int32_t leaderMerit = 0, leaderFeats = 0;  // on top of these
};
// From the details of the event, the best ranks first.
std::vector<RewardTier> rewardTiers();
// All amounts are 0 where no tier holds the rank.
RewardTier rewardOf(int32_t rank);

// From the server that keeps the reports of the team battle. What is no battle of groups is a duel.
void replay(uint64_t reportId, bool isGroupBattle);

}  // namespace TeamBattle
