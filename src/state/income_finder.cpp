#include "state/income_finder.h"

#include "state/ancient_city.h"
#include "state/character.h"
#include "state/city.h"
#include "state/city_battle.h"
#include "state/daily_tasks.h"
#include "state/economy.h"
#include "state/elite_campaign.h"
#include "state/family.h"
#include "state/GlobelValue.h"
#include "state/hub_events.h"
#include "state/mini_games.h"
#include "state/sea_trade.h"
#include "state/war_fight.h"

// The income finder sells extra uses of activities with a daily limit, like the harvest. It offers each activity once a
// day. `entry` is the activity's number. `getInComeFindState` returns true if the finder is on, and the player hasn't
// used this offer today.
bool G::getInComeFindState(int32_t entry) {
    return entry >= 0 && entry < 32 && s_incomeFind.seen & 1 && !(s_incomeFind.seen >> entry & 1);
}
void G::setInComeFindState(int32_t entry) {
    if (entry >= 0 && entry < 32) s_incomeFind.seen |= 1u << entry;
}

bool G::getInComeFindNeedShow() {
    const bool secondEliteMapCounts = mainLevel() >= 175;
    // in the order of `Findable`
    const bool usedUp[] = {
        collectionInfo.leviesAllowed == collectionInfo.leviesUsed,
        charInfo.harvestCount == 0,
        workShopInfo.productionsLeft == 0,
        charInfo.tavernCount > 5,
        jarInfo.freeHits == 0,
        tradeLoadSelfInfo.voyagesLeft == 0,
        bosomFriendInfo.talkCount > 9,
        s_enterAncientCity.used > 2,
        s_cityBattleChallengeNum.count != 0,
        s_worldCityPlayerInfo.plotUses == 3,
        dayTask.remainingTimes == 0,
        s_eliteInstaceInfo_id1.attackLeft == 0 &&
            (!secondEliteMapCounts ||
             (s_findInfoState[Findable::SecondEliteMap] == 1 && s_eliteInstaceInfo_id2.attackLeft == 0)),
    };
    static_assert(std::size(usedUp) == std::size(s_findInfoShowState));
    bool any = false;
    for (size_t entry = 0; entry < std::size(usedUp); ++entry) {
        s_findInfoShowState[entry] =
            s_findInfoState[entry] == 1 && usedUp[entry] && getInComeFindState(int32_t(entry) + 1);
        any |= s_findInfoShowState[entry];
    }
    return any;
}
